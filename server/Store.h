// The server's memory: records of state.txt by owner, held in memory and kept in one SQLite file.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "net/Codec.h"

struct sqlite3;

class Store {
 public:
    /// An empty path keeps nothing. Check ok() before use.
    explicit Store(const std::string& path);
    ~Store();
    bool ok() const { return db_ != nullptr; }

    /// To read and to change, until the next save or revert: then ask anew.
    template <class R>
    R& get(int owner);

    bool save();    // what has changed since the last time: all of it or, with a log line, nothing
    void revert();  // back to what was saved last

 private:
    struct Entry {
        virtual ~Entry() = default;
        virtual bool write(WireWriter& out) const = 0;
        virtual void read(std::string_view bytes) = 0;
        std::string saved;
        bool used = true;  // since the last save
    };
    template <class R>
    struct EntryOf : Entry {
        R record;
        bool write(WireWriter& out) const override { return writeRecord(out, record); }
        void read(std::string_view bytes) override {
            record = {};
            readRecord(WireReader(bytes), record);
        }
    };
    using Key = std::pair<int, std::string_view>;

    std::string load(const Key& key);
    bool store(const Key& key, std::string_view bytes);
    bool run(const char* sql);

    sqlite3* db_ = nullptr;
    std::map<Key, std::unique_ptr<Entry>> entries_;
};

template <class R>
R& Store::get(int owner) {
    auto& entry = entries_[{owner, R::kName}];
    if (!entry) {
        entry = std::make_unique<EntryOf<R>>();
        entry->saved = load({owner, R::kName});
        if (!entry->saved.empty()) entry->read(entry->saved);
    }
    entry->used = true;
    return static_cast<EntryOf<R>&>(*entry).record;
}
