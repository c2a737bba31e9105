// The server's memory: records of state.txt by owner, held in memory and kept in the world's file.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "net/Codec.h"
#include "server/WorldFile.h"

/// What the names of all records begin with that belong to a player.
inline constexpr std::string_view kOfPlayers = "Player";

class Store {
 public:
    /// An empty path keeps nothing. Check ok() before use.
    explicit Store(const std::string& path, bool newGame = false);
    bool ok() const { return file_.ok(); }
    std::vector<WorldNews> takeNews() { return file_.takeNews(); }

    /// To read and to change, until the next save or revert: then ask anew.
    template <class R>
    R& get(int owner) {
        Entry& entry = entryOf<R>(owner);
        if (!std::exchange(entry.used, true)) used_.push_back(&entry);
        return static_cast<Decoded<R>&>(*entry.decoded).record;
    }
    template <class R>
    const R& peek(int owner) {
        return static_cast<Decoded<R>&>(*entryOf<R>(owner).decoded).record;
    }
    /// Who has a saved record of this kind.
    template <class R>
    std::vector<int> owners() {
        std::vector<int> all;
        for (const auto& [owner, entry] : kinds_[R::kName])
            if (!entry.saved.empty()) all.push_back(owner);
        return all;
    }

    /// All records of a player go, whatever their kind. After the next save nothing of them is in the file,
    /// and soon not in its copy.
    void forget(int player);

    /// What has changed since the last time: all of it or, with a log line, nothing. If there is anything,
    /// `stamp` may add to it.
    bool save(const std::function<void()>& stamp = {});
    void revert();  // back to what was saved last

 private:
    struct AnyDecoded {
        virtual ~AnyDecoded() = default;
        virtual bool write(WireWriter& out) const = 0;
        virtual void read(std::string_view bytes) = 0;
    };
    template <class R>
    struct Decoded : AnyDecoded {
        R record;
        bool write(WireWriter& out) const override { return writeRecord(out, record); }
        void read(std::string_view bytes) override {
            record = {};
            readRecord(WireReader(bytes), record);  // the file has tried that
        }
    };
    struct Entry {
        std::string saved;
        std::unique_ptr<AnyDecoded> decoded;  // once it is asked for
        int owner = 0;
        const char* kind = nullptr;
        bool used = false, forgotten = false;  // since the last save
    };
    using Kind = std::map<int, Entry>;

    template <class R>
    Entry& entryOf(int owner) {
        static const size_t number = kindsInUse_++;
        if (number >= byNumber_.size()) byNumber_.resize(number + 1);
        if (!byNumber_[number]) byNumber_[number] = &kinds_[R::kName];
        Entry& entry = (*byNumber_[number])[owner];
        if (!entry.decoded) {
            entry.decoded = std::make_unique<Decoded<R>>();
            if (!entry.forgotten) entry.decoded->read(entry.saved);
            entry.owner = owner;
            entry.kind = R::kName;
        }
        return entry;
    }

    WorldFile file_;
    std::map<std::string, Kind> kinds_;
    std::vector<Kind*> byNumber_;  // spares the rules a comparison of names at every look
    static inline size_t kindsInUse_ = 0;
    std::vector<Entry*> used_;
};
