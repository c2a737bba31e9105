#include "server/WorldFile.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <optional>
#include <random>

#include "base/Clock.h"
#include "base/Log.h"
#include "foundation/Func.h"
#include "server/WorldFormats.h"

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

/// FNV-1a.
uint64_t checkSum(const WorldFile::Row& row, std::string_view bytes) {
    if (bytes.empty()) return 0;
    uint32_t sum = 2166136261u ^ static_cast<uint32_t>(row.owner);
    for (const std::string_view text : {std::string_view(row.kind), bytes})
        for (const char byte : text) sum = (sum ^ static_cast<uint8_t>(byte)) * 16777619u;
    return sum;
}

WorldNews::Kind reasonOf(int systemError) {
    if (systemError == ENOSPC || systemError == EDQUOT || systemError == EFBIG) return WorldNews::DiskFull;
    const bool forbidden = systemError == EACCES || systemError == EROFS || systemError == EPERM ||
                           systemError == ENOENT || systemError == ENOTDIR;
    return forbidden ? WorldNews::ReadOnly : WorldNews::Failed;
}

constexpr const char* kJournals[] = {"-journal", "-wal"};  // SQLite's: they belong to the file

bool isThere(const std::string& file) {
    std::error_code ignored;
    return fs::exists(file, ignored);
}

/// A world holds what only its players know. Whoever may write it is one of them.
void hideFromOthers(const std::string& file) {
    constexpr fs::perms kAll = fs::perms::group_all | fs::perms::others_all,
                        kPlay = fs::perms::group_write | fs::perms::others_write;
    std::error_code ignored;
    if ((fs::status(file, ignored).permissions() & kPlay) == fs::perms::none)
        fs::permissions(file, kAll, fs::perm_options::remove, ignored);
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
            return "The world was damaged or older than its copy and is kept as " + file +
                   "; play goes on from the copy of " + Func::FmtDtDm2(goesOnFrom);
        case Missing:
            return file + " was missing; play goes on from the copy of " + Func::FmtDtDm2(goesOnFrom);
        case Lost:
            return "The world was damaged and is kept as " + file +
                   "; there is no good copy, so a new one begins";
        case Replaced:
            return "A new world begins; the old one is kept as " + file;
    }
    return {};
}

/// One file with a world in it. Its seal, the sum of all records, tells a whole state from a mixture of two,
/// which is what a lost journal leaves, and a world from its older self.
class WorldFile::Database {
 public:
    enum State { Sound, Nothing, Damaged, Refused };
    struct Found {
        State state;
        WorldNews::Kind why;  // it is refused
        Found(State state, WorldNews::Kind why = WorldNews::Failed) : state(state), why(why) {}
        bool operator==(State other) const { return state == other; }
    };

    explicit Database(std::string path) : path_(std::move(path)) {}
    ~Database() { sqlite3_close(db_); }
    Database(const Database&) = delete;

    /// Changes nothing, save that it takes back an unfinished write.
    Found read();
    Found prepare();
    Found write(const std::vector<Row>& changed);
    void sweep();
    std::string bytes();

    std::vector<Row> rows;
    int64_t world = 0;  // which one; 0 before there were seals
    int64_t saved = 0;  // when. Grows with every write, whatever the clock does

 private:
    bool open();
    Found readRows();
    Found trouble();
    int64_t seal(uint64_t sum, int64_t time) const {
        return static_cast<int64_t>(sum + static_cast<uint64_t>(world) + static_cast<uint64_t>(time));
    }
    bool run(const std::string& sql) {
        return sqlite3_exec(db_, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
    }
    std::optional<int> number(const char* sql) {
        Statement query(db_, sql);
        if (query.step() != SQLITE_ROW) return {};
        return sqlite3_column_int(query.handle, 0);
    }

    const std::string path_;
    sqlite3* db_ = nullptr;
    uint64_t sum_ = 0;
};

/// What is written survives the end of this process without waiting for the disk. What a power cut leaves in
/// part is seen by its seal.
bool WorldFile::Database::open() {
    if (db_) return true;
    if (sqlite3_open(path_.c_str(), &db_) != SQLITE_OK) return false;
    sqlite3_db_config(db_, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // formats 0 and 1 had a log
    return run("PRAGMA locking_mode = EXCLUSIVE; PRAGMA synchronous = OFF");
}

WorldFile::Database::Found WorldFile::Database::read() {
    struct stat file;
    if (stat(path_.c_str(), &file) != 0) return Nothing;
    if (!open()) return trouble();
    const std::optional<int> format = number("PRAGMA user_version");
    if (!format) return trouble();
    // The seal says it again: a harmed number must not pass for another format's.
    const std::optional<int> sealed = number("SELECT format FROM seal");
    if (sealed ? sealed != format : *format < 0 || *format > 1)
        return log(path_ + ": its format can't be " + std::to_string(*format)), Damaged;
    if (!std::ranges::count(kFormats, *format)) return {Refused, WorldNews::Newer};
    if (number("PRAGMA page_count") <= 1) return Nothing;  // emptied, or its first start failed
    Statement check(db_, "PRAGMA integrity_check(1)");
    if (check.step() != SQLITE_ROW) return trouble();
    if (check.bytes(0) != "ok") return log(path_ + ": " + check.bytes(0)), Damaged;
    saved = int64_t{file.st_mtime} * 1000;
    if (const Found found = readRows(); found != Sound || !sealed) return found;
    Statement query(db_, "SELECT world, saved, sum FROM seal");
    if (query.step() != SQLITE_ROW) return Damaged;
    world = sqlite3_column_int64(query.handle, 0);
    saved = sqlite3_column_int64(query.handle, 1);
    if (sqlite3_column_int64(query.handle, 2) == seal(sum_, saved)) return Sound;
    return log(path_ + ": its records don't belong together"), Damaged;
}

WorldFile::Database::Found WorldFile::Database::readRows() {
    Statement query(db_, "SELECT owner, kind, record FROM state");
    int result;
    while ((result = query.step()) == SQLITE_ROW) {
        Row row{sqlite3_column_int(query.handle, 0), query.bytes(1), query.bytes(2)};
        if (!isReadable(row.kind, row.bytes)) {
            log(path_ + ": " + row.kind + " of " + std::to_string(row.owner) + " can't be read");
            return Damaged;
        }
        sum_ += checkSum(row, row.bytes);
        rows.push_back(std::move(row));
    }
    return result == SQLITE_DONE ? Sound : trouble();
}

/// Why SQLite has failed. Only what is wrong inside the file is damage.
WorldFile::Database::Found WorldFile::Database::trouble() {
    const int last = errno;  // SQLite forgets it for a commit
    const int error = sqlite3_errcode(db_),
              system = sqlite3_system_errno(db_) ? sqlite3_system_errno(db_) : last;
    log(path_ + ": " + sqlite3_errmsg(db_));
    const bool damaged = error == SQLITE_CORRUPT || error == SQLITE_NOTADB || error == SQLITE_ERROR;
    return {damaged ? Damaged : Refused, error == SQLITE_BUSY       ? WorldNews::InUse
                                         : error == SQLITE_FULL     ? WorldNews::DiskFull
                                         : error == SQLITE_READONLY ? WorldNews::ReadOnly
                                                                    : reasonOf(system)};
}

/// Saves at once: it shows whether that is possible, and the copy of this start is newer than any before.
WorldFile::Database::Found WorldFile::Database::prepare() {
    if (!open() || !run("PRAGMA journal_mode = DELETE")) return trouble();
    hideFromOthers(path_);  // a new one is still empty
    if (number("PRAGMA user_version") != kFormat) {
        if (!world) world = int64_t{std::random_device()()} + 1;
        const std::string sealed = std::to_string(world) + ", " + std::to_string(saved) + ", " +
                                   std::to_string(seal(sum_, saved)) + ", " + std::to_string(kFormat);
        if (!run("BEGIN; CREATE TABLE IF NOT EXISTS state (owner INTEGER, kind TEXT, record BLOB, "
                 "PRIMARY KEY (owner, kind)); DROP TABLE IF EXISTS seal; "
                 "CREATE TABLE seal (world INTEGER, saved INTEGER, sum INTEGER, format INTEGER); "
                 "INSERT INTO seal VALUES (" +
                 sealed + "); PRAGMA user_version = " + std::to_string(kFormat) + "; COMMIT"))
            return trouble();
    }
    return write({});
}

WorldFile::Database::Found WorldFile::Database::write(const std::vector<Row>& changed) {
    Statement insert(db_, "REPLACE INTO state (owner, kind, record) VALUES (?, ?, ?)");
    Statement remove(db_, "DELETE FROM state WHERE owner = ? AND kind = ?");
    Statement mark(db_, "UPDATE seal SET saved = ?, sum = ?");
    const int64_t time = std::max(saved + 1, Clock::wallMs());
    uint64_t sum = sum_;
    bool good = run("BEGIN");
    for (auto row = changed.begin(); good && row != changed.end(); ++row) {
        Statement& change = row->bytes.empty() ? remove : insert;
        sqlite3_reset(change.handle);
        sqlite3_bind_int(change.handle, 1, row->owner);
        sqlite3_bind_text(change.handle, 2, row->kind.c_str(), -1, SQLITE_STATIC);
        if (!row->bytes.empty())
            sqlite3_bind_blob(change.handle, 3, row->bytes.data(), static_cast<int>(row->bytes.size()),
                              SQLITE_STATIC);
        good = change.step() == SQLITE_DONE;
        sum += checkSum(*row, row->bytes) - checkSum(*row, row->before);
    }
    if (good) {  // else a binding would hide the error
        sqlite3_bind_int64(mark.handle, 1, time);
        sqlite3_bind_int64(mark.handle, 2, seal(sum, time));
        if (mark.step() == SQLITE_DONE && run("COMMIT")) return saved = time, sum_ = sum, Sound;
    }
    const Found found = trouble();
    run("ROLLBACK");
    return found;
}

/// SQLite leaves the bytes of what was deleted or replaced in the file until it needs their place.
void WorldFile::Database::sweep() {
    if (!run("VACUUM")) trouble();
}

std::string WorldFile::Database::bytes() {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, void (*)(void*)> all(sqlite3_serialize(db_, "main", &size, 0),
                                                              sqlite3_free);
    return all ? std::string(reinterpret_cast<const char*>(all.get()), static_cast<size_t>(size)) : "";
}

WorldFile::WorldFile(std::string path, bool newGame) : path_(std::move(path)), copy_(beside(path_, "good")) {
    if (path_.empty()) world_ = std::make_unique<Database>(":memory:");
    if (path_.empty() ? world_->prepare() != Database::Sound : !lock() || !open(newGame)) world_.reset();
}

WorldFile::~WorldFile() {
    waitForCopy();
    if (world_) keepCopy();
    waitForCopy();
    world_.reset();
    if (lock_ >= 0) ::close(lock_);
}

std::vector<WorldFile::Row> WorldFile::takeRows() {
    return world_ ? std::exchange(world_->rows, {}) : std::vector<Row>();
}

/// False, for who can't go on.
bool WorldFile::report(WorldNews::Kind kind, const std::string& file, int64_t goesOnFrom) {
    news_.push_back({kind, file, goesOnFrom});
    log(news_.back().forLog());
    return false;
}

/// A file of its own, because the world's may be renamed.
bool WorldFile::lock() {
    std::error_code ignored;
    // A device would take the first save, and be set aside as damaged at the next start.
    if (isThere(path_) && !fs::is_regular_file(path_, ignored))
        return log(path_ + ": not a file"), report(WorldNews::Failed, path_);
    fs::create_directories(fs::path(path_).parent_path(), ignored);
    lock_ = ::open((path_ + ".lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (lock_ >= 0 && flock(lock_, LOCK_EX | LOCK_NB) == 0) return true;
    return report(errno == EWOULDBLOCK ? WorldNews::InUse : reasonOf(errno), path_);
}

/// For a new game both files are set aside, also those of a newer game. Otherwise the first line decides that
/// fits the world and its copy:
///
///     refused           any                            nothing is touched, and the player is told why
///     damaged, missing  refused                        the same
///     damaged, missing  sound                          the copy goes on
///     sound             newer, and of the same world   the copy goes on
///     damaged           damaged, missing               both are set aside, and a new world begins
///     missing           damaged                        the same
///     sound             refused, or of another world   the copy is set aside, and the world goes on
///     sound             any                            the world goes on
///     missing           missing                        a new world begins
bool WorldFile::open(bool newGame) {
    if (isThere(path_) && access(path_.c_str(), R_OK | W_OK) != 0) return report(reasonOf(errno), path_);
    world_ = std::make_unique<Database>(path_);
    Database good(copy_);
    const Database::Found found = world_->read(), copy = good.read();
    const bool hasCopy = copy == Database::Sound;
    const bool isOfAnother = hasCopy && good.world && good.world != world_->world;
    const bool isNewer = hasCopy && good.world && !isOfAnother && good.saved > world_->saved;

    if (newGame && (found != Database::Refused || found.why == WorldNews::Newer)) {
        if (!beginAnew(WorldNews::Replaced)) return false;
    } else if (found == Database::Refused) {
        return report(found.why, path_);
    } else if (found != Database::Sound && copy == Database::Refused) {
        return report(copy.why, copy_);
    } else if (hasCopy && (found != Database::Sound || isNewer)) {
        if (!restore(good.saved)) return false;
    } else if (found == Database::Damaged || (found == Database::Nothing && copy == Database::Damaged)) {
        if (!beginAnew(WorldNews::Lost)) return false;
    } else if (copy == Database::Refused || isOfAnother) {
        if (setAside(copy_, "old").empty()) return false;
    }
    if (const auto ready = world_->prepare(); ready != Database::Sound) return report(ready.why, path_);
    keepCopy();
    waitForCopy();
    return true;
}

/// The copy is set aside too: it may be all that is left of another world.
bool WorldFile::beginAnew(WorldNews::Kind why) {
    world_.reset();
    std::string kept;
    for (const std::string& file : {copy_, path_}) {
        if (!isThere(file)) continue;
        kept = setAside(file, why == WorldNews::Lost ? "damaged" : "old");
        if (kept.empty()) return false;
    }
    if (!kept.empty()) report(why, kept);
    world_ = std::make_unique<Database>(path_);
    return true;
}

/// The copy is copied before anything is moved: a full disk must not leave the folder without a world.
bool WorldFile::restore(int64_t saved) {
    world_.reset();
    const std::string draft = path_ + ".new";
    std::error_code error;
    if (!fs::copy_file(copy_, draft, fs::copy_options::overwrite_existing, error)) {
        report(reasonOf(error.value()), path_);
        return fs::remove(draft, error), false;
    }
    const bool isMissing = !isThere(path_);
    const std::string place = isMissing ? path_ : setAside(path_, "damaged");
    if (place.empty()) return false;
    for (const char* end : kJournals) fs::remove(path_ + end, error);  // or SQLite takes them for the copy's
    fs::rename(draft, path_, error);
    if (error) return report(reasonOf(error.value()), path_);
    world_ = std::make_unique<Database>(path_);
    if (const auto found = world_->read(); found != Database::Sound) return report(found.why, path_);
    report(isMissing ? WorldNews::Missing : WorldNews::Restored, place, saved);
    return true;
}

/// The disk is waited for elsewhere, and the older copy stays until the new one is whole.
void WorldFile::keepCopy() {
    using namespace std::chrono_literals;
    if (path_.empty() || (copying_.valid() && copying_.wait_for(0s) != std::future_status::ready)) return;
    constexpr int64_t kCopyMs = 4 * 60'000;
    nextCopy_ = Clock::steadyMs() + kCopyMs;
    struct stat world{};
    stat(path_.c_str(), &world);
    const mode_t rights = 0600 | (world.st_mode & 0066);  // who plays the world may need its copy
    copying_ = std::async(
        std::launch::async, [rights, copy = copy_, draft = copy_ + ".new", bytes = world_->bytes()] {
            const int file = ::open(draft.c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0600);
            fchmod(file, rights);  // whatever the umask: a world goes on from it
            std::ofstream(draft, std::ios::binary) << bytes;
            const bool whole = file >= 0 && fsync(file) == 0 && Database(draft).read() == Database::Sound;
            if (file >= 0) ::close(file);
            std::error_code error;
            if (whole) fs::rename(draft, copy, error);
            if (whole && !error) return;
            log("No copy of the world could be made as " + copy + ": is the disk full?");
            fs::remove(draft, error);
        });
}

void WorldFile::waitForCopy() {
    if (copying_.valid()) copying_.wait();
}

/// With its journal. The new name; empty, with news, if it stays where it is.
std::string WorldFile::setAside(const std::string& file, std::string_view why) {
    const std::string name = std::string(why) + Func::FmtDDm(Clock::wallMs(), "-%Y%m%d-%H%M%S");
    std::string place = beside(file, name);
    for (int again = 2; isThere(place); ++again) place = beside(file, name + "-" + std::to_string(again));
    std::error_code error;
    fs::rename(file, place, error);
    for (const char* end : kJournals) {
        if (!error && isThere(file + end)) fs::rename(file + end, place + end, error);
    }
    if (!error) return hideFromOthers(place), place;
    report(reasonOf(error.value()), file);
    return {};
}

bool WorldFile::write(const std::vector<Row>& rows) {
    const Database::Found written = world_->write(rows);
    if (written == Database::Sound) {
        quietUntil_ = 0;
        const bool deletes = std::ranges::any_of(rows, [](const Row& row) { return row.bytes.empty(); });
        if (deletes) {
            world_->sweep();
            nextCopy_ = 0;  // with this save, or the first one after the copy that is being made
        }
        if (Clock::steadyMs() >= nextCopy_) keepCopy();
        return true;
    }
    if (Clock::steadyMs() >= quietUntil_) {
        constexpr int64_t kRemindMs = 60'000;
        quietUntil_ = Clock::steadyMs() + kRemindMs;
        report(written.why, path_);
    }
    return false;
}
