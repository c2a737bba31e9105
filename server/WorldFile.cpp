#include "server/WorldFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "base/Clock.h"
#include "base/Log.h"
#include "foundation/Func.h"

namespace fs = std::filesystem;

namespace {
struct Statement {
    sqlite3_stmt* handle = nullptr;

    Statement(sqlite3* db, const char* sql) { sqlite3_prepare_v2(db, sql, -1, &handle, nullptr); }
    ~Statement() { sqlite3_finalize(handle); }
    int step() { return handle ? sqlite3_step(handle) : SQLITE_ERROR; }
    std::string bytes(int column) {
        const auto* first = static_cast<const char*>(sqlite3_column_blob(handle, column));
        return std::string(first ? first : "", static_cast<size_t>(sqlite3_column_bytes(handle, column)));
    }
};

/// FNV-1a. SQLite checks the shape of its pages, not what they hold.
int64_t checkSum(const WorldFile::Row& row) {
    uint32_t sum = 2166136261u ^ static_cast<uint32_t>(row.owner);
    for (const std::string* text : {&row.kind, &row.bytes})
        for (const char byte : *text) sum = (sum ^ static_cast<uint8_t>(byte)) * 16777619u;
    return sum;
}

WorldNews::Kind reasonOf(int systemError) {
    if (systemError == ENOSPC || systemError == EDQUOT || systemError == EFBIG) return WorldNews::DiskFull;
    const bool forbidden = systemError == EACCES || systemError == EROFS || systemError == EPERM ||
                           systemError == ENOENT || systemError == ENOTDIR;
    return forbidden ? WorldNews::ReadOnly : WorldNews::Failed;
}

bool isThere(const std::string& file) {
    std::error_code ignored;
    return fs::exists(file, ignored);
}

/// world.db becomes world-good.db.
std::string beside(const std::string& file, const std::string& addition) {
    fs::path path(file);
    return path.replace_filename(path.stem().string() + "-" + addition + path.extension().string());
}
}  // namespace

std::string WorldNews::forLog() const {
    switch (kind) {
        case InUse:
            return "Another copy of the game is playing " + file + ": close it, or choose another folder";
        case ReadOnly:
            return file + " can't be written: allow writing to it and its folder, or choose another folder";
        case DiskFull:
            return "The disk of " + file + " is full: make room. Nothing that was saved is lost";
        case Newer:
            return file + " was saved by a newer game and is left as it is: play it with that one";
        case Failed:
            return file + " can't be used: check its disk, and start the game again";
        case Restored:
            return "The world was damaged and is kept as " + file + "; play goes on from the last good copy";
        case Lost:
            return "The world was damaged and is kept as " + file +
                   "; there is no good copy, so a new one begins";
        case Replaced:
            return "A new world begins; the old one is kept as " + file;
    }
    return {};
}

WorldFile::WorldFile(std::string path, bool newGame) : path_(std::move(path)), copy_(beside(path_, "good")) {
    if (path_.empty()) {
        if (sqlite3_open(":memory:", &db_) != SQLITE_OK || !prepare()) close();
    } else if (lock()) {
        open(newGame);
    }
}

WorldFile::~WorldFile() {
    if (db_ && !path_.empty() && !isThere(copy_)) keepCopy();  // a world's first start had nothing to copy
    close();
    if (lock_ >= 0) ::close(lock_);
}

void WorldFile::close() {
    sqlite3_close(db_);
    db_ = nullptr;
}

void WorldFile::report(WorldNews::Kind kind, const std::string& file) {
    news_.push_back({kind, file});
    log(news_.back().forLog());
}

/// A file of its own, because the world's may be renamed.
bool WorldFile::lock() {
    std::error_code ignored;
    fs::create_directories(fs::path(path_).parent_path(), ignored);
    lock_ = ::open((path_ + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) == 0) return true;
    report(errno == EWOULDBLOCK ? WorldNews::InUse : reasonOf(errno), path_);
    return false;
}

void WorldFile::open(bool newGame) {
    const bool exists = isThere(path_);
    if (exists && access(path_.c_str(), R_OK | W_OK) != 0) return report(reasonOf(errno), path_);
    Found found = exists ? read() : Found::Sound;
    if (newGame && !news_.empty() && news_.back().kind == WorldNews::Newer) {
        news_.pop_back();
        found = Found::Sound;
    }
    if (found == Found::Refused) return close();
    if (newGame || !exists) {
        close();
        const std::string old = exists ? setAside(path_, "old") : "";
        if (exists && old.empty()) return;
        if (exists) report(WorldNews::Replaced, old);
        // The copy is of another world than the one that begins, and may be all that is left of it.
        if (isThere(copy_) && setAside(copy_, "old").empty()) return;
        if (read() != Found::Sound) return close();
    } else if (found == Found::Damaged) {
        recover();
        if (!db_) return;
    }
    if (!prepare()) {
        if (trouble() == Found::Damaged) report(WorldNews::Failed, path_);
        return close();
    }
    if (!rows_.empty()) keepCopy();
}

/// Changes nothing in a file that is there.
WorldFile::Found WorldFile::read() {
    rows_.clear();
    const bool isNew = !isThere(path_);
    if (sqlite3_open(path_.c_str(), &db_) != SQLITE_OK) return trouble();
    sqlite3_db_config(db_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    run("PRAGMA locking_mode = EXCLUSIVE");
    if (isNew) return Found::Sound;
    const int format = number("PRAGMA user_version");
    if (format < 0) return trouble();
    if (format > kFormat) return report(WorldNews::Newer, path_), Found::Refused;
    // An empty file is a world whose first start failed, unless there has been a sound one.
    if (number("PRAGMA page_count") <= 1 && !isThere(copy_)) return Found::Sound;
    Statement check(db_, "PRAGMA integrity_check(1)");
    if (check.step() != SQLITE_ROW) return trouble();
    if (check.bytes(0) != "ok") return log(path_ + ": " + check.bytes(0)), Found::Damaged;
    return readRows(format);
}

WorldFile::Found WorldFile::readRows(int format) {
    Statement query(db_, format ? "SELECT owner, kind, record, sum FROM state"
                                : "SELECT owner, kind, record, NULL FROM state");
    int result;
    while ((result = query.step()) == SQLITE_ROW) {
        Row row{sqlite3_column_int(query.handle, 0), query.bytes(1), query.bytes(2)};
        const bool summed = sqlite3_column_type(query.handle, 3) != SQLITE_NULL;
        if ((summed && sqlite3_column_int64(query.handle, 3) != checkSum(row)) ||
            !isReadable(row.kind, row.bytes)) {
            log(path_ + ": " + row.kind + " of " + std::to_string(row.owner) + " can't be read");
            return Found::Damaged;
        }
        rows_.push_back(std::move(row));
    }
    return result == SQLITE_DONE ? Found::Sound : trouble();
}

/// Why SQLite has failed. Only what is wrong inside the file is damage; the rest is news.
WorldFile::Found WorldFile::trouble() {
    const int last = errno;  // SQLite forgets it for a commit
    const int error = sqlite3_errcode(db_),
              system = sqlite3_system_errno(db_) ? sqlite3_system_errno(db_) : last;
    log(path_ + ": " + sqlite3_errmsg(db_));
    if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB || error == SQLITE_ERROR) return Found::Damaged;
    report(error == SQLITE_BUSY       ? WorldNews::InUse
           : error == SQLITE_FULL     ? WorldNews::DiskFull
           : error == SQLITE_READONLY ? WorldNews::ReadOnly
                                      : reasonOf(system),
           path_);
    return Found::Refused;
}

/// A commit in the write-ahead log survives the end of this process without waiting for the disk.
bool WorldFile::prepare() {
    sqlite3_db_config(db_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
    if (!run("PRAGMA journal_mode = WAL") || !run("PRAGMA synchronous = NORMAL")) return false;
    return number("PRAGMA user_version") == kFormat ||
           run("BEGIN; CREATE TABLE IF NOT EXISTS state (owner INTEGER, kind TEXT, record BLOB, PRIMARY KEY "
               "(owner, kind)); ALTER TABLE state ADD COLUMN sum INTEGER; PRAGMA user_version = " +
               std::to_string(kFormat) + "; COMMIT");
}

/// The older copy stays until the new one is whole.
void WorldFile::keepCopy() {
    const std::string draft = copy_ + ".new";
    std::error_code error;
    fs::remove(draft, error);
    Statement copy(db_, "VACUUM INTO ?");
    sqlite3_bind_text(copy.handle, 1, draft.c_str(), -1, SQLITE_STATIC);
    const int file = copy.step() == SQLITE_DONE ? ::open(draft.c_str(), O_RDONLY | O_CLOEXEC) : -1;
    const bool whole = file >= 0 && fsync(file) == 0;
    if (file >= 0) ::close(file);
    if (whole) fs::rename(draft, copy_, error);
    if (whole && !error) return;
    log("No copy of the world could be made as " + copy_ + ": is the disk full?");
    fs::remove(draft, error);
}

/// The copy is made before anything is moved: a full disk must not leave the folder without a world.
void WorldFile::recover() {
    close();
    const std::string draft = path_ + ".new";
    const bool hasCopy = isThere(copy_);
    std::error_code error;
    if (hasCopy && !fs::copy_file(copy_, draft, fs::copy_options::overwrite_existing, error)) {
        report(reasonOf(error.value()), path_);
        fs::remove(draft, error);
        return;
    }
    const std::string damaged = setAside(path_, "damaged");
    if (damaged.empty()) return;
    if (hasCopy) {
        fs::rename(draft, path_, error);
        const Found found = error ? Found::Refused : read();
        if (error) report(reasonOf(error.value()), path_);
        if (found == Found::Sound) return report(WorldNews::Restored, damaged);
        close();
        if (found == Found::Refused || setAside(copy_, "damaged").empty()) return;
        for (const char* end : {"", "-wal"}) fs::remove(path_ + end, error);  // only the copy's copy
    }
    if (read() != Found::Sound) return close();
    report(WorldNews::Lost, damaged);
}

/// With its log of the last changes. The new name; empty, with news, if it stays where it is.
std::string WorldFile::setAside(const std::string& file, std::string_view why) {
    const std::string name = std::string(why) + Func::FmtDDm(Clock::wallMs(), "-%Y%m%d-%H%M%S");
    std::string place = beside(file, name);
    for (int again = 2; isThere(place); ++again) place = beside(file, name + "-" + std::to_string(again));
    std::error_code error;
    fs::rename(file, place, error);
    if (!error && isThere(file + "-wal")) fs::rename(file + "-wal", place + "-wal", error);
    if (!error) return place;
    report(reasonOf(error.value()), file);
    return {};
}

bool WorldFile::run(const std::string& sql) {
    return sqlite3_exec(db_, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
}

/// Below 0: no answer.
int WorldFile::number(const char* sql) {
    Statement query(db_, sql);
    return query.step() == SQLITE_ROW ? sqlite3_column_int(query.handle, 0) : -1;
}

bool WorldFile::write(const std::vector<Row>& rows) {
    Statement insert(db_, "REPLACE INTO state VALUES (?, ?, ?, ?)");
    bool good = insert.handle && run("BEGIN");
    for (auto row = rows.begin(); good && row != rows.end(); ++row) {
        sqlite3_reset(insert.handle);
        sqlite3_bind_int(insert.handle, 1, row->owner);
        sqlite3_bind_text(insert.handle, 2, row->kind.c_str(), -1, SQLITE_STATIC);
        sqlite3_bind_blob(insert.handle, 3, row->bytes.data(), static_cast<int>(row->bytes.size()),
                          SQLITE_STATIC);
        sqlite3_bind_int64(insert.handle, 4, checkSum(*row));
        good = insert.step() == SQLITE_DONE;
    }
    if (good && run("COMMIT")) return quietUntil_ = 0, true;
    if (Clock::steadyMs() >= quietUntil_) {
        constexpr int64_t kRemindMs = 60'000;
        quietUntil_ = Clock::steadyMs() + kRemindMs;
        if (trouble() == Found::Damaged) report(WorldNews::Failed, path_);
    }
    run("ROLLBACK");
    return false;
}
