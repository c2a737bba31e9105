// The server's memory: records of state.txt by owner, held in memory and kept in one SQLite file.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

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
    R& get(int owner) {
        EntryOf<R>& entry = entryOf<R>(owner);
        if (!std::exchange(entry.used, true)) used_.push_back(&entry);
        return entry.record;
    }
    template <class R>
    const R& peek(int owner) {
        return entryOf<R>(owner).record;
    }
    /// Who has a saved record of this kind.
    template <class R>
    std::vector<int> owners() {
        return owners(R::kName);
    }

    /// What has changed since the last time: all of it or, with a log line, nothing. If there is anything,
    /// `stamp` may add to it.
    bool save(const std::function<void()>& stamp = {});
    void revert();  // back to what was saved last

 private:
    using Key = std::pair<int, std::string_view>;
    struct Entry {
        virtual ~Entry() = default;
        virtual bool write(WireWriter& out) const = 0;
        virtual void read(std::string_view bytes) = 0;
        Key key;
        std::string saved;
        bool used = false;  // since the last save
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

    template <class R>
    EntryOf<R>& entryOf(int owner);
    std::vector<int> owners(std::string_view kind);
    std::string load(const Key& key);
    bool store(const Key& key, std::string_view bytes);
    bool run(const char* sql);

    sqlite3* db_ = nullptr;
    std::map<Key, std::unique_ptr<Entry>> entries_;
    std::vector<Entry*> used_;
};

template <class R>
Store::EntryOf<R>& Store::entryOf(int owner) {
    auto& entry = entries_[{owner, R::kName}];
    if (!entry) {
        entry = std::make_unique<EntryOf<R>>();
        entry->key = {owner, R::kName};
        entry->saved = load(entry->key);
        if (!entry->saved.empty()) entry->read(entry->saved);
    }
    return static_cast<EntryOf<R>&>(*entry);
}
