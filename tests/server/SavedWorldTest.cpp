// A world's file in trouble: nothing that can't be read is lost, and the player is told.
#include <gmock/gmock.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <random>
#include <sstream>

#include "server/StateFields.h"
#include "server/WorldFormats.h"
#include "tests/server/PlayedGame.h"

namespace fs = std::filesystem;

namespace {

struct SavedWorld : testing::Test {
    static void SetUpTestSuite() {
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    SavedWorld() { fs::create_directories(folder); }
    ~SavedWorld() override {
        fs::remove_all(folder);
        Clock::setReal();
    }

    /// One start of the game, which leaves this much gold.
    void play(int gold) {
        Store store(file);
        ASSERT_TRUE(store.ok());
        store.get<PlayerProfile>(1).Info.Gold = gold;
        store.get<PlayerTrains>(1).List.resize(7);
        ASSERT_TRUE(store.save());
    }
    void sql(const char* command) {
        sqlite3* db = nullptr;
        sqlite3_open(file.c_str(), &db);
        EXPECT_EQ(sqlite3_exec(db, command, nullptr, nullptr, nullptr), SQLITE_OK) << sqlite3_errmsg(db);
        sqlite3_close(db);
    }
    void zeroPage(int page) {
        std::fstream out(file, std::ios::in | std::ios::out | std::ios::binary);
        out.seekp(page * 4096) << std::string(4096, '\0');
    }
    static std::string bytesOf(const std::string& path) {
        std::ostringstream bytes;
        bytes << std::ifstream(path, std::ios::binary).rdbuf();
        return bytes.str();
    }
    auto countOf(const std::string& beginning) const {
        return std::ranges::count_if(fs::directory_iterator(folder), [&](const auto& entry) {
            return entry.path().filename().string().starts_with(beginning);
        });
    }
    static BigNum gold(Store& store) { return store.peek<PlayerProfile>(1).Info.Gold; }
    static WorldNews theNews(Store& store) {
        const auto news = store.takeNews();
        EXPECT_EQ(news.size(), 1u);
        return news.at(0);
    }

    const std::string folder = testing::TempDir() + "railway-saved-" + std::to_string(getpid());
    const std::string file = folder + "/world.db";
};

TEST_F(SavedWorld, ADamagedOneIsSetAsideAndItsCopyGoesOn) {
    const std::pair<const char*, std::function<void()>> damages[] = {
        {"a record cut short",
         [&] {
             sql("UPDATE state SET record = substr(record, 1, length(record) - 9) WHERE kind = "
                 "'PlayerTrains'");
         }},
        {"a record missing", [&] { sql("DELETE FROM state WHERE kind = 'PlayerTrains'"); }},
        {"the number of an older format", [&] { sql("PRAGMA user_version = 1"); }},
        {"no seal", [&] { sql("DELETE FROM seal"); }},
        {"the first page", [&] { zeroPage(0); }},
        {"the table's page", [&] { zeroPage(1); }},
        {"the index's page", [&] { zeroPage(2); }},
        {"cut", [&] { fs::resize_file(file, 5000); }},
        {"empty", [&] { fs::resize_file(file, 0); }},
    };
    for (const auto& [name, damage] : damages) {
        SCOPED_TRACE(name);
        play(1);
        damage();
        const std::string damaged = bytesOf(file);
        Store store(file);
        ASSERT_TRUE(store.ok());
        const WorldNews news = theNews(store);
        EXPECT_EQ(news.kind, WorldNews::Restored);
        EXPECT_TRUE(fs::exists(news.file) && bytesOf(news.file) == damaged);
        EXPECT_EQ(gold(store), 1);
        EXPECT_EQ(store.peek<PlayerTrains>(1).List.size(), 7u);
    }
}

/// Some of them say how the file is to be read.
TEST_F(SavedWorld, AnyByteOfItsHeadMayBeHarmed) {
    play(1);
    const std::string whole = bytesOf(file);
    for (size_t at = 0; at < 100; ++at) {
        SCOPED_TRACE(at);
        std::string harmed = whole;
        harmed[at] = static_cast<char>(~harmed[at]);
        std::ofstream(file, std::ios::binary) << harmed;
        Store store(file);
        ASSERT_TRUE(store.ok());
        EXPECT_EQ(gold(store), 1);
    }
}

/// Every 20 s all players earn one gold. The game is killed at any moment, and then one of its files is
/// harmed.
class KilledGame : public SavedWorld {
 protected:
    static constexpr int kPlayers = 40, kMovesInFiveMinutes = 15, kMovesInACopy = 12;

    ~KilledGame() override {
        for (const std::string& other : {asKilled, before}) fs::remove_all(other);
    }
    ino_t copy() const {
        struct stat found = {};
        stat((folder + "/world-good.db").c_str(), &found);
        return found.st_ino;
    }
    /// Tells of each save that is done.
    [[noreturn]] void playOn(int tell) {
        Clock::setManual(begins);
        Store store(file);
        for (int moves = 1;; ++moves) {
            const ino_t last = copy();
            Clock::advance(20'000);
            for (int id = 1; id <= kPlayers; ++id) store.get<PlayerProfile>(id).Info.Gold += 1;
            if (!store.save()) std::_Exit(1);
            const int64_t all = gold(store).toI64();
            if (write(tell, &all, sizeof all) < 0) std::_Exit(1);
            while (moves % kMovesInACopy == 0 && copy() == last) {  // slower than this clock
            }
        }
    }
    /// The last move that was saved for sure.
    int64_t playUntilKilled(unsigned us) {
        int ends[2];
        int64_t moves = 0;
        begins += 86'400'000;  // the clock goes on between sittings
        EXPECT_EQ(pipe(ends), 0);
        const pid_t game = fork();
        if (game == 0) playOn(ends[1]);
        close(ends[1]);
        EXPECT_GT(read(ends[0], &moves, sizeof moves), 0);
        usleep(us);
        kill(game, SIGKILL);
        waitpid(game, nullptr, 0);
        while (read(ends[0], &moves, sizeof moves) > 0) {
        }
        close(ends[0]);
        return moves;
    }
    static void become(const std::string& place, const std::string& other) {
        fs::remove_all(place);
        if (fs::exists(other)) fs::copy(other, place);
    }
    void expectProgress(int64_t moves, bool isHarmed) {
        Store store(file);
        ASSERT_TRUE(store.ok());
        const int64_t kept = gold(store).toI64();
        for (int id = 1; id <= kPlayers; ++id)
            ASSERT_EQ(store.peek<PlayerProfile>(id).Info.Gold, kept) << "a mixture of two states";
        EXPECT_GE(kept, moves - (isHarmed ? kMovesInFiveMinutes : 0));
        const auto news = store.takeNews();
        EXPECT_LE(news.size(), isHarmed ? 1u : 0u);
        EXPECT_TRUE(kept >= moves || (!news.empty() && news[0].goesOnFrom)) << moves - kept << " untold";
    }
    const std::string asKilled = folder + "-as-killed", before = folder + "-before";
    int64_t begins = 1'800'000'000'000;
};

TEST_F(KilledGame, GoesOnOrTellsWhatItWentBackTo) {
    const int seed = testing::UnitTest::GetInstance()->random_seed();
    SCOPED_TRACE("--gtest_random_seed=" + std::to_string(seed));
    std::mt19937 random(static_cast<unsigned>(seed));
    const std::pair<const char*, std::function<void(const fs::path&)>> harms[] = {
        {"removed", [](const fs::path& harmed) { fs::remove(harmed); }},
        {"emptied", [](const fs::path& harmed) { fs::resize_file(harmed, 0); }},
        {"cut",
         [&](const fs::path& harmed) { fs::resize_file(harmed, random() % (fs::file_size(harmed) + 1)); }},
        {"changed",
         [&](const fs::path& harmed) {
             std::fstream out(harmed, std::ios::in | std::ios::out | std::ios::binary);
             out.seekp(random() % (fs::file_size(harmed) + 1)) << "other bytes";
         }},
        {"as it was at the last kill",
         [&](const fs::path& harmed) { become(harmed, before + "/" + harmed.filename().string()); }},
    };
    for (int sitting = 0; sitting < 6; ++sitting) {
        if (sitting % 3 == 0) become(folder, ""), become(before, "");
        const int64_t moves = playUntilKilled(random() % 60'000);
        become(asKilled, folder);
        expectProgress(moves, false);
        for (const auto& entry : fs::directory_iterator(asKilled)) {
            for (const auto& [name, harm] : harms) {
                const std::string harmed = entry.path().filename();
                SCOPED_TRACE(harmed + " " + name + ", sitting " + std::to_string(sitting));
                become(folder, asKilled);
                harm(folder + "/" + harmed);
                expectProgress(moves, true);
            }
        }
        become(folder, asKilled);
        become(before, asKilled);
    }
}

TEST_F(SavedWorld, WithoutAGoodCopyANewOneBeginsAndBothAreKept) {
    play(1);
    play(2);
    zeroPage(0);
    std::ofstream(folder + "/world-good.db") << "no world";
    Store store(file);
    ASSERT_TRUE(store.ok());
    EXPECT_EQ(theNews(store).kind, WorldNews::Lost);
    EXPECT_EQ(gold(store), 0);
    EXPECT_EQ(countOf("world-damaged-") + countOf("world-good-damaged-"), 2);
}

TEST_F(SavedWorld, OneOfANewerGameIsRefusedUntouched) {
    play(1);
    sql("PRAGMA user_version = 999; UPDATE seal SET format = 999");
    const std::string before = bytesOf(file);
    {
        Store store(file);
        EXPECT_FALSE(store.ok());
        EXPECT_EQ(theNews(store).kind, WorldNews::Newer);
    }
    EXPECT_EQ(bytesOf(file), before);
}

/// Or an older game would take it for damaged.
TEST_F(SavedWorld, OneOfAnOlderGameTakesOnTheFormatAtItsFirstStart) {
    play(1);
    sql("PRAGMA user_version = 2; UPDATE seal SET format = 2");
    for (int start = 0; start < 2; ++start) {
        Store store(file);
        EXPECT_TRUE(store.takeNews().empty());
        EXPECT_EQ(gold(store), 1);
        constexpr size_t kVersion = 63;  // of SQLite's head, the last byte
        EXPECT_EQ(bytesOf(file).at(kVersion), static_cast<char>(kFormat));
    }
}

TEST_F(SavedWorld, ANewGameKeepsTheOldOneAndLeavesAPlayedOneAlone) {
    play(1);
    {
        Store playing(file), second(file, true);
        EXPECT_FALSE(second.ok());
        EXPECT_EQ(theNews(second).kind, WorldNews::InUse);
        playing.get<PlayerProfile>(1).Info.Gold = 2;
        EXPECT_TRUE(playing.save());
    }
    std::string old;
    {
        Store fresh(file, true);
        EXPECT_EQ(gold(fresh), 0);
        const WorldNews news = theNews(fresh);
        EXPECT_EQ(news.kind, WorldNews::Replaced);
        old = news.file;
    }
    fs::rename(old, file);  // the way back, past the copy of the world that is left
    Store back(file);
    EXPECT_EQ(gold(back), 2);
    EXPECT_TRUE(back.takeNews().empty());
    EXPECT_EQ(countOf("world-good-old-"), 2);
}

TEST_F(SavedWorld, AFolderThatCannotBeWrittenIsTold) {
    play(1);
    fs::permissions(folder, fs::perms::all &
                                ~(fs::perms::owner_write | fs::perms::group_write | fs::perms::others_write));
    constexpr uid_t kNobody = 65534;
    const bool wasRoot = geteuid() == 0 && seteuid(kNobody) == 0;  // who may write anywhere
    Store store(file);
    EXPECT_TRUE(!wasRoot || seteuid(0) == 0);
    fs::permissions(folder, fs::perms::owner_all);
    EXPECT_FALSE(store.ok());
    EXPECT_EQ(theNews(store).kind, WorldNews::ReadOnly);
}

TEST_F(SavedWorld, AFullDiskIsToldOnceAndPlayGoesOnWhenThereIsRoom) {
    play(1);
    Store store(file);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full{0, usual.rlim_max};
    const auto handler = std::signal(SIGXFSZ, SIG_IGN);
    store.get<PlayerProfile>(1).Info.Gold = 2;
    setrlimit(RLIMIT_FSIZE, &full);
    const bool saved = store.save() || store.save();
    setrlimit(RLIMIT_FSIZE, &usual);
    std::signal(SIGXFSZ, handler);
    EXPECT_FALSE(saved);
    EXPECT_EQ(theNews(store).kind, WorldNews::DiskFull);
    EXPECT_TRUE(store.save());
}

TEST_F(SavedWorld, IsReadByItsOwnerAloneAndByWhomHeLetsPlay) {
    umask(022);
    const auto rights = [](const fs::path& of) { return fs::status(of).permissions(); };
    play(1);
    fs::permissions(file, fs::perms(0644));  // as older games left it
    play(2);
    fs::permissions(file, fs::perms(0644));
    Store(file, true);
    for (const auto& entry : fs::directory_iterator(folder))
        EXPECT_EQ(rights(entry) & fs::perms(0077), fs::perms::none) << entry.path();
    EXPECT_EQ(umask(022), mode_t{022});  // what else the game writes, or the browser that it opens

    fs::permissions(file, fs::perms(0660));
    play(3);
    EXPECT_EQ(rights(file), fs::perms(0660));
    EXPECT_EQ(rights(folder + "/world-good.db"), fs::perms(0660));
    const fs::perms before = rights(folder);
    EXPECT_FALSE(Store(folder + "/").ok());
    EXPECT_EQ(rights(folder), before);
}

TEST_F(SavedWorld, OnlyAFileIsTakenForAWorld) {
    fs::create_symlink("/dev/null", file);
    fs::create_directory(folder + "/maps");
    for (const std::string& place : {file, folder + "/maps"}) EXPECT_FALSE(Store(place).ok()) << place;
    EXPECT_EQ(std::distance(fs::directory_iterator(folder), {}), 2);
}

TEST_F(SavedWorld, ItsTimeNeverRunsBackwards) {
    Clock::setManual(1'800'000'000'000);
    double left = 0;
    {
        Store store(file);
        PlayedGame game(store);
        game.pass(95 * 60'000);
        game.pass(5000);
        left = now();
    }
    Clock::setManual(1'700'000'000'000);
    Store store(file);
    World world(store, 1);
    EXPECT_EQ(now(), left) << "a client asks before it logs in";
    PlayedGame game(world, 1);
    EXPECT_EQ(now(), left);
    game.pass(1000);
    Clock::setManual(1'600'000'000'000);
    game.pass(0);
    game.pass(1000);
    EXPECT_EQ(now(), left + 2000);
}

/// How long it has been nobody can tell when the clock is put right: that evening belongs to the last one's
/// day. Nor when it was behind for an evening; then no more than two days may pass.
TEST_F(SavedWorld, ItsDaysGoOnAfterAnEveningWithAClockThatWasWrong) {
    constexpr int64_t kDay = 86'400'000;
    int64_t evening = 1'800'000'000'000;
    std::vector<int> days;
    for (const int64_t ahead : {0, 4, 0, 0, 0, -900, 0, 0}) {
        Clock::setManual(evening + ahead * kDay);
        evening += kDay;
        Store store(file);
        PlayedGame game(store);
        days.push_back(today() - static_cast<int>(1'800'000'000'000 / kDay));
        game.pass(kDay / 12);
    }
    EXPECT_THAT(days, testing::ElementsAre(0, 5, 5, 6, 7, 7, 9, 10));
}

/// A week of the robot's, saved by the last game without a format's version. When this fails, a record has
/// been changed in another way than at its end.
TEST_F(SavedWorld, OneOfTheFirstFormatGoesOn) {
    Clock::setDate("2027-02-01T12:00");
    fs::copy_file(TEST_DATA "/format-0.db", file);
    for (int start = 0; start < 2; ++start) {
        Store store(file);
        ASSERT_TRUE(store.ok());
        EXPECT_TRUE(store.takeNews().empty());
        PlayedGame game(store, 1001);
        EXPECT_GE(game.player->level(), 34);
        EXPECT_GE(game.player->my<PlayerTrains>().List.size(), 14u);
        EXPECT_EQ(game.player->my<PlayerStations>().Stations.StationList.size(), 7u);
        EXPECT_TRUE(game.player->other(kFirstResident));
    }
}

/// Gives each field its number in the record, and each list one element.
struct Numbering {
    int last = 0;
    void u8(const char*, int& field) { field = ++last; }
    void u16(const char*, int& field) { field = ++last; }
    void i32(const char*, int& field) { field = ++last; }
    void f64(const char*, double& field) { field = ++last; }
    void big(const char*, BigNum& field) { field = ++last; }
    void str(const char*, std::string& field) { field = std::to_string(++last); }
    template <class R>
    void one(const char*, R& record) {
        Fields<R>::each(*this, record);
    }
    template <class R>
    void list(const char* name, std::vector<R>& records) {
        one(name, records.emplace_back());
    }
};

template <class R>
std::string shown(const R& record) {
    std::string text;
    FieldPrinter io{text};
    Fields<R>::each(io, record);
    return text;
}

/// A record of some kind as a game has saved it, and what it says.
struct SavedLine {
    std::string kind, bytes, text;
};

/// Returns today's line if it isn't there yet.
template <class R>
std::string readAll(const std::vector<SavedLine>& lines, Store& store) {
    std::string newest;
    for (size_t i = 0; i < lines.size(); ++i) {
        if (lines[i].kind != R::kName) continue;
        newest = lines[i].text;
        const std::string read = shown(store.peek<R>(static_cast<int>(i)));
        EXPECT_TRUE(read.starts_with(newest)) << R::kName << newest << "\nis read as" << read;
    }
    R today;
    Numbering numbering;
    Fields<R>::each(numbering, today);
    if (newest == shown(today)) return {};
    WireWriter out;
    writeRecord(out, today);
    std::ostringstream line;
    line << R::kName << ' ' << std::hex << std::setfill('0');
    for (const unsigned char byte : out.bytes()) line << std::setw(2) << int{byte};
    return line.str() + shown(today) + '\n';
}

/// So a record that has grown at its end gets a further line.
TEST_F(SavedWorld, WhatWasEverSavedIsReadAsItWasMeant) {
    std::vector<SavedLine> lines;
    std::ifstream in(TEST_DATA "/records.txt");
    for (SavedLine line; in >> line.kind >> line.bytes && std::getline(in, line.text);) lines.push_back(line);
    std::string rows =
        "BEGIN; CREATE TABLE state (owner INTEGER, kind TEXT, record BLOB); PRAGMA user_version = 1";
    for (size_t i = 0; i < lines.size(); ++i)
        rows += "; INSERT INTO state VALUES (" + std::to_string(i) + ", '" + lines[i].kind + "', x'" +
                lines[i].bytes + "')";
    sql((rows + "; COMMIT").c_str());
    Store store(file);
    ASSERT_TRUE(store.takeNews().empty()) << "a record has changed in another way than at its end";
    const auto missing = [&]<class... R>(RecordTypes<R...>) { return (readAll<R>(lines, store) + ...); };
    EXPECT_EQ(missing(SavedRecords{}), "") << "if all others are read well, add this to records.txt";
}

}  // namespace
