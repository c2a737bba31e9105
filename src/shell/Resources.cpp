#include "shell/Resources.h"

#include <algorithm>
#include <filesystem>
#include <memory>
#include <set>

#include "base/Log.h"
#include "engine/Image.h"
#include "staticdata/RowReader.h"

namespace fs = std::filesystem;

static const std::string kVersionFile = "/resource_version.plist";
static const char *kVersion = "resource_version_number", *kPackage = "default_resource_version_number",
                  *kChecked = "checked", *kFiles = "file_list";
static const std::string kArrivals = "incoming-", kReplaced = ".old";

std::string Resources::GetMyResourceDir() {
    std::string path = files::writablePath();
    const std::string documents = "Documents/";
    if (path.ends_with("/" + documents))
        return path.substr(0, path.size() - documents.size()) + "Library/Caches/MyResource";
    return path + "MyResource";
}

static std::unique_ptr<Resources> inForce;

Resources& Resources::shared() { return *inForce; }

void Resources::open(std::string folder) {
    inForce = std::make_unique<Resources>(std::move(folder));
    files::overridePath = [](const std::string& name) { return inForce->GetAbsolutePath(name); };
}

bool Resources::accepts(const std::string& path) const {
    if (path.size() < 2 || path[0] != '/' || path.back() == '/' || path.find("//") != path.npos) return false;
    if (path.starts_with(kVersionFile) || path.starts_with("/" + kArrivals)) return false;
    if (path.find('\\') != path.npos || path.find('\0') != path.npos) return false;
    std::error_code ignored;
    fs::path at = folder_;
    for (const fs::path& part : fs::path(path.substr(1))) {
        at /= part;
        if (part == "." || part == ".." || fs::is_symlink(at, ignored)) return false;
    }
    return true;
}

Resources::Resources(std::string folder) : folder_(std::move(folder)) {
    versions_ = PValue::read(folder_ + kVersionFile);
    takeBack();
    if (versions_[kPackage].integer() >= kPackagedVersion && versions_[kFiles]) {
        check();
        return;
    }
    std::error_code ignored;
    for (const std::string& path : GetReloadResList()) fs::remove(folder_ + path, ignored);
    versions_ = PValue::dict();
    versions_.entries[kVersion] = versions_.entries[kPackage] = PValue(std::to_string(kPackagedVersion));
    versions_.entries[kFiles] = PValue::dict();
    save();
}

/// A process that ended while an update came into force has left beside it what it had replaced.
void Resources::takeBack() const {
    std::error_code ignored;
    for (const auto& entry : fs::directory_iterator(folder_, ignored)) {
        const std::string name = entry.path().filename();
        if (!name.starts_with(kArrivals) || !name.ends_with(kReplaced)) continue;
        const int version = std::atoi(name.c_str() + kArrivals.size());
        for (const std::string& path : GetReloadResList())
            if (versions_[kFiles][path].integer() != version)
                fs::rename(entry.path().string() + path, folder_ + path, ignored);
        fs::remove_all(entry.path(), ignored);
    }
}

/// Asks the game's own readers, save where they would take long or make do with a part of the file.
static bool isReadable(const std::string& path) {
    std::error_code ignored;
    if (!fs::is_regular_file(path, ignored)) return false;
    std::string bytes = files::readPath(path);
    const auto is = [&](const char* kind) { return path.ends_with(kind); };
    const auto has = [&](const char* text) { return bytes.find(text) != bytes.npos; };
    if (is(".png") || is(".jpg")) return Image::isWhole(bytes);
    if (is(".plist")) return PValue::parse(bytes).size() > 0 || (has("</plist") && !has("<key>"));
    if (is(".fnt")) return has("\nchar ");
    if (is(".js")) return RowReader().read(path, bytes, "", false);
    if (is(".ogg")) return bytes.starts_with("OggS");
    return true;
}

std::vector<std::string> Resources::leaveOutBroken(const std::string& folder,
                                                   std::vector<std::string>& paths) {
    // A list would cut up other pages than its own. Those of fonts may have any names.
    const auto pair = [](const std::string& path) {
        return path.starts_with("/fonts/") ? "/fonts/" : path.substr(0, path.find('.', path.rfind('/')));
    };
    // What one atlas no longer has may have moved to another, and tables name each other's rows.
    const auto group = [&](const std::string& path) {
        for (const char* folder : {"/ui/", "/static_data/"})
            if (path.starts_with(folder)) return std::string(folder);
        return pair(path);
    };
    std::set<std::string> pairs, groups;
    for (const std::string& path : paths) {
        if (isReadable(folder + path)) continue;
        log("The update's " + path + " is broken or missing");
        pairs.insert(pair(path));
        groups.insert(group(path));
    }
    std::vector<std::string> again;
    std::ranges::copy_if(paths, std::back_inserter(again),
                         [&](const std::string& path) { return pairs.contains(pair(path)); });
    std::erase_if(paths, [&](const std::string& path) { return groups.contains(group(path)); });
    return again;
}

/// A phone may clear files away, and earlier games took whatever came. What is missing or broken is asked for
/// again, with all that is newer than the package.
void Resources::check() {
    std::vector<std::string> files = GetReloadResList();
    std::error_code ignored;
    const auto isThere = [&](const std::string& path) { return fs::exists(folder_ + path, ignored); };
    if (versions_[kChecked] && std::ranges::all_of(files, isThere)) return;
    leaveOutBroken(folder_, files);
    std::erase_if(versions_.entries[kFiles].entries,
                  [&](const auto& file) { return !std::ranges::count(files, file.first); });
    versions_.entries[kVersion] = versions_[kPackage];
    save();
}

bool Resources::save() {
    versions_.entries[kChecked] = PValue("1");
    std::error_code ignored;
    fs::create_directories(folder_, ignored);
    return versions_.write(folder_ + kVersionFile);
}

int Resources::GetLocalResVersionNumber() const { return static_cast<int>(versions_[kVersion].integer()); }

std::string Resources::GetAbsolutePath(const std::string& name) const {
    return versions_[kFiles].entries.contains("/" + name) ? folder_ + "/" + name : "";
}

bool Resources::holds(const std::string& path, int version) const {
    std::error_code ignored;
    return versions_[kFiles][path].integer() == version && fs::exists(folder_ + path, ignored);
}

std::vector<std::string> Resources::GetReloadResList() const {
    std::vector<std::string> paths;
    for (const auto& [path, version] : versions_[kFiles].entries)
        if (accepts(path)) paths.push_back(path);
    std::ranges::stable_sort(paths, {},
                             [&](const std::string& path) { return versions_[kFiles][path].integer(); });
    return paths;
}

std::vector<std::string> Resources::atlases() const {
    std::vector<std::string> names;
    for (const std::string& path : GetReloadResList()) {
        const std::string name = path.substr(1, path.rfind('.') - 1);
        std::erase(names, name);
        if (files::exists(name + ".plist") && files::exists(name + ".png")) names.push_back(name);
    }
    return names;
}

std::string Resources::arrivals(int version) const {
    const std::string name = kArrivals + std::to_string(version);
    std::error_code problem;
    for (const auto& entry : fs::directory_iterator(folder_, problem)) {
        const std::string other = entry.path().filename();
        if (other.starts_with(kArrivals) && other != name) fs::remove_all(entry.path(), problem);
    }
    return folder_ + "/" + name;
}

bool Resources::install(int version, const std::vector<std::string>& paths, bool isAll) {
    const std::string from = arrivals(version), replaced = from + kReplaced;
    std::vector<std::pair<std::string, std::string>> moves;  // to be taken back, should one fail
    const auto move = [&](const std::string& source, const std::string& target) {
        std::error_code problem;
        fs::create_directories(fs::path(target).parent_path(), problem);
        fs::rename(source, target, problem);
        if (problem) log("The update stays out of force: can't write " + target);
        else moves.emplace_back(source, target);
        return !problem;
    };

    const PValue before = versions_;
    if (isAll) versions_.entries[kVersion] = PValue(std::to_string(version));
    std::error_code ignored;
    const auto putIn = [&](const std::string& path) {
        versions_.entries[kFiles].entries[path] = PValue(std::to_string(version));
        const std::string place = folder_ + path;
        return (!fs::is_regular_file(place, ignored) || move(place, replaced + path)) &&
               move(from + path, place);
    };
    const bool done = std::ranges::all_of(paths, putIn) && save();
    if (done) {
        if (isAll) fs::remove_all(from, ignored);
        else incomplete_ = version;
    } else {
        versions_ = before;
        for (auto back = moves.rbegin(); back != moves.rend(); ++back)
            fs::rename(back->second, back->first, ignored);
    }
    fs::remove_all(replaced, ignored);
    return done;
}
