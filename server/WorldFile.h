// The file in which a world is kept, with its last good copy. What can't be read is never overwritten or
// deleted: it is set aside under a name of its own.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

struct sqlite3;

/// What the player has to be told about the saved world.
struct WorldNews {
    enum Kind {
        InUse,     // by another copy of the game
        ReadOnly,  // or not there to be written
        DiskFull,
        Newer,     // saved by a newer game
        Failed,    // for another reason
        Restored,  // damaged and set aside: play goes on from the last good copy
        Lost,      // the same without a good copy: a new world begins
        Replaced,  // set aside for a new game
    } kind;
    std::string file;  // the world's, or where it was set aside

    std::string forLog() const;
};

class WorldFile {
 public:
    static constexpr int kFormat = 1;  // 0 had no check sums

    struct Row {
        int owner;
        std::string kind, bytes;
    };
    /// An empty path keeps nothing. Check ok() before use.
    WorldFile(std::string path, bool newGame);
    ~WorldFile();
    WorldFile(const WorldFile&) = delete;

    bool ok() const { return db_ != nullptr; }
    std::vector<Row> takeRows() { return std::exchange(rows_, {}); }  // as they were at the opening
    std::vector<WorldNews> takeNews() { return std::exchange(news_, {}); }

    /// All of them or none. Failures in a row are news once a minute.
    bool write(const std::vector<Row>& rows);

 private:
    enum class Found { Sound, Damaged, Refused };
    bool lock();
    void open(bool newGame);
    Found read();
    Found readRows(int format);
    bool prepare();
    void keepCopy();
    void recover();
    std::string setAside(const std::string& file, std::string_view why);
    bool run(const std::string& sql);
    int number(const char* sql);
    Found trouble();
    void report(WorldNews::Kind kind, const std::string& file);
    void close();

    const std::string path_, copy_;
    int lock_ = -1;
    sqlite3* db_ = nullptr;
    std::vector<Row> rows_;
    std::vector<WorldNews> news_;
    int64_t quietUntil_ = 0;
};

/// Whether these bytes are a whole record of that kind; true for a kind that this game doesn't know.
/// Generated.
bool isReadable(std::string_view kind, std::string_view bytes);
