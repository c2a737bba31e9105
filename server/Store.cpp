#include "server/Store.h"

#include <sqlite3.h>

#include <vector>

#include "base/Log.h"

namespace {
struct Statement {
    sqlite3_stmt* handle = nullptr;

    Statement(sqlite3* db, const char* sql, int owner, std::string_view kind) {
        sqlite3_prepare_v2(db, sql, -1, &handle, nullptr);
        sqlite3_bind_int(handle, 1, owner);
        sqlite3_bind_text(handle, 2, kind.data(), static_cast<int>(kind.size()), SQLITE_STATIC);
    }
    ~Statement() { sqlite3_finalize(handle); }
};
}  // namespace

Store::Store(const std::string& path) {
    // A commit in the write-ahead log survives the end of this process without waiting for the disk. The file
    // is ours alone: two servers on one world would overwrite each other.
    if (sqlite3_open(path.empty() ? ":memory:" : path.c_str(), &db_) == SQLITE_OK &&
        run("PRAGMA locking_mode = EXCLUSIVE") && run("PRAGMA journal_mode = WAL") &&
        run("PRAGMA synchronous = NORMAL") &&
        run("CREATE TABLE IF NOT EXISTS state (owner INTEGER, kind TEXT, record BLOB, PRIMARY KEY (owner, "
            "kind))")) {
        return;
    }
    log("The world file " + path + " can't be used: " + sqlite3_errmsg(db_));
    sqlite3_close(db_);
    db_ = nullptr;
}

Store::~Store() { sqlite3_close(db_); }

bool Store::run(const char* sql) { return sqlite3_exec(db_, sql, nullptr, nullptr, nullptr) == SQLITE_OK; }

std::string Store::load(const Key& key) {
    Statement query(db_, "SELECT record FROM state WHERE owner = ? AND kind = ?", key.first, key.second);
    if (sqlite3_step(query.handle) != SQLITE_ROW) return {};
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(query.handle, 0));
    return std::string(bytes ? bytes : "", static_cast<size_t>(sqlite3_column_bytes(query.handle, 0)));
}

bool Store::store(const Key& key, std::string_view bytes) {
    Statement insert(db_, "REPLACE INTO state VALUES (?, ?, ?)", key.first, key.second);
    sqlite3_bind_blob(insert.handle, 3, bytes.data(), static_cast<int>(bytes.size()), SQLITE_STATIC);
    return sqlite3_step(insert.handle) == SQLITE_DONE;
}

std::vector<int> Store::owners(std::string_view kind) {
    Statement query(db_, "SELECT owner FROM state WHERE kind = ?2", 0, kind);
    std::vector<int> all;
    while (sqlite3_step(query.handle) == SQLITE_ROW) all.push_back(sqlite3_column_int(query.handle, 0));
    return all;
}

bool Store::save(const std::function<void()>& stamp) {
    std::vector<std::pair<Entry*, std::string>> changed;
    WireWriter out;
    bool good = true;
    for (size_t i = 0; good && i < used_.size(); ++i) {  // the stamp lengthens the list
        Entry* entry = used_[i];
        out.clear();
        if (!entry->write(out)) {
            log(std::string(entry->key.second) + " holds more than 65535 elements and can't be saved");
            good = false;
        } else if (out.bytes() != entry->saved) {
            if (changed.empty()) good = run("BEGIN");
            if (changed.empty() && stamp) stamp();
            good = good && store(entry->key, out.bytes());
            changed.emplace_back(entry, out.bytes());
        }
    }
    if (good && (changed.empty() || run("COMMIT"))) {
        for (auto& [entry, bytes] : changed) entry->saved = std::move(bytes);
        for (Entry* entry : used_) entry->used = false;
        used_.clear();
        return true;
    }
    if (sqlite3_errcode(db_) != SQLITE_OK)
        log(std::string("The world could not be saved: ") + sqlite3_errmsg(db_));
    run("ROLLBACK");
    return false;
}

void Store::revert() {
    for (Entry* entry : std::exchange(used_, {})) {
        entry->read(entry->saved);
        entry->used = false;
    }
}
