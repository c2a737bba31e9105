// The file in which a world is kept, with a copy that is never more than minutes older. What can't be read is
// never overwritten or deleted: it is set aside under a name of its own.
#pragma once

#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What the player has to be told about the saved world.
struct WorldNews {
    enum Kind {
        InUse,     // by another copy of the game
        ReadOnly,  // or not there to be written
        DiskFull,
        Newer,     // saved by a newer game
        Failed,    // for another reason
        Restored,  // damaged, or older than its copy, and set aside: play goes on from the copy
        Missing,   // play goes on from the copy
        Lost,      // damaged and set aside, without a good copy: a new world begins
        Replaced,  // set aside for a new game
    } kind;
    std::string file;        // the world's, or where it was set aside
    int64_t goesOnFrom = 0;  // when the copy's last change was saved

    std::string forLog() const;
};

class WorldFile {
 public:
    struct Row {
        int owner;
        std::string kind, bytes;       // without bytes it is deleted
        std::string_view before = {};  // the bytes that it replaces
    };
    /// An empty path keeps nothing. Check ok() before use.
    WorldFile(std::string path, bool newGame);
    ~WorldFile();
    WorldFile(const WorldFile&) = delete;

    bool ok() const { return world_ != nullptr; }
    std::vector<Row> takeRows();  // as they were at the opening
    std::vector<WorldNews> takeNews() { return std::exchange(news_, {}); }

    /// All of them or none. Of what is deleted nothing stays, and soon not in the copy either. Failures in a
    /// row are news once a minute.
    bool write(const std::vector<Row>& rows);

 private:
    class Database;
    bool lock();
    bool open(bool newGame);
    bool beginAnew(WorldNews::Kind why);
    bool restore(int64_t saved);
    void keepCopy();
    void waitForCopy();
    std::string setAside(const std::string& file, std::string_view why);
    bool report(WorldNews::Kind kind, const std::string& file, int64_t goesOnFrom = 0);

    const std::string path_, copy_;
    int lock_ = -1;
    std::unique_ptr<Database> world_;
    std::future<void> copying_;
    int64_t nextCopy_ = 0, quietUntil_ = 0;
    std::vector<WorldNews> news_;
};

/// Whether these bytes are a whole record of that kind; true for a kind that this game doesn't know.
/// Generated.
bool isReadable(std::string_view kind, std::string_view bytes);
