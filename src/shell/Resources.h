// Downloaded copies of the game's files, which stand in for the packaged ones, and the version they make up.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Files.h"

class Resources {
 public:
    /// A release with changed pictures or texts takes a number above that of the last update, or players keep
    /// the update's files in place of the new ones.
    static constexpr int kPackagedVersion = 10427;

    /// Opens what earlier runs have fetched; copies that belong to an older package are deleted.
    explicit Resources(std::string folder);
    static std::string GetMyResourceDir();  // below the writable path

    /// The ones in force: every file that the game reads is looked up here first.
    static Resources& shared();
    static void open(std::string folder);

    const std::string& folder() const { return folder_; }
    int GetLocalResVersionNumber() const;
    /// Where the copy of "ui/ani.plist" lies; empty without one.
    std::string GetAbsolutePath(const std::string& name) const;
    /// All copies, the oldest first, by the names that the server gave them: "/ui/ani.plist".
    std::vector<std::string> GetReloadResList() const;
    /// Those that updates have changed or added: "ui/goods_2". Of two with the same picture, the last counts.
    std::vector<std::string> atlases() const;
    /// Where the files of an update are collected; what belongs to another one is deleted.
    std::string arrivals(int version) const;
    /// They have arrived, and are in force from now on. False: none is, and the old ones are whole. Unless
    /// they are all of the update, the next start of the game asks for it again.
    bool install(int version, const std::vector<std::string>& paths, bool isAll);
    /// It is in force as this version of the update brought it.
    bool holds(const std::string& path, int version) const;
    /// The update that this run has fetched, save for its broken files: no further login waits for them.
    std::optional<int> incomplete() const { return incomplete_; }

    /// A name from outside may become a file only if it stays in the folder, whatever links lie there, and is
    /// none of our own books.
    bool accepts(const std::string& path) const;
    /// Takes from the list what no reader of the game could use, with all that goes with it, so that the good
    /// files that it would replace stay in force. Returns what to fetch again. Safe on any thread.
    static std::vector<std::string> leaveOutBroken(const std::string& folder,
                                                   std::vector<std::string>& paths);

 private:
    void takeBack() const;
    void check();
    bool save();
    std::string folder_;
    PValue versions_;
    std::optional<int> incomplete_;
};
