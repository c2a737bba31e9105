#include "engine/Files.h"

#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <pugixml.hpp>
#include <sstream>
#include <string_view>

#include "base/Log.h"

namespace fs = std::filesystem;

// ---- files

namespace files {

std::string (*overridePath)(const std::string& name) = nullptr;

namespace {

std::vector<std::string> searchPaths;
std::string writable;  // empty: nothing is kept

std::string withSlash(std::string folder) {
    if (folder.empty() || folder.back() != '/') folder += '/';
    return folder;
}

bool isFile(const std::string& path) {
    std::error_code none;
    return fs::is_regular_file(path, none);
}

std::string packagedPath(const std::string& name) {
    for (const auto& folder : searchPaths)
        if (isFile(folder + name)) return folder + name;
    return {};
}

}  // namespace

void addSearchPath(const std::string& folder) { searchPaths.push_back(withSlash(folder)); }
void clearSearchPaths() { searchPaths.clear(); }

std::string fullPath(const std::string& name) {
    if (name.empty()) return {};
    if (name[0] == '/') return isFile(name) ? name : "";
    if (overridePath)
        if (std::string path = overridePath(name); !path.empty() && isFile(path)) return path;
    return packagedPath(name);
}

bool exists(const std::string& name) { return !fullPath(name).empty(); }

std::string read(const std::string& name) { return readPath(fullPath(name)); }

std::string readReplaced(const std::string& name) {
    const std::string packaged = packagedPath(name);
    return packaged == fullPath(name) ? "" : readPath(packaged);
}

std::string readPath(const std::string& path, size_t most) {
    std::error_code none;
    const uintmax_t size = fs::file_size(path, none);
    if (none) return {};
    std::string bytes(std::min<uintmax_t>(size, most), '\0');
    std::ifstream in(path, std::ios::binary);
    in.read(bytes.data(), std::streamsize(bytes.size()));
    bytes.resize(size_t(in.gcount()));
    return bytes;
}

bool writeWhole(const std::string& path, const std::string& bytes) {
    std::error_code failed;
    fs::create_directories(fs::path(path).parent_path(), failed);
    const std::string beside = path + ".new";
    std::FILE* out = std::fopen(beside.c_str(), "wb");
    bool written = out && std::fwrite(bytes.data(), 1, bytes.size(), out) == bytes.size() &&
                   std::fflush(out) == 0 && fsync(fileno(out)) == 0;  // before it gets its name
    if (out) written &= std::fclose(out) == 0;
    if (written) fs::rename(beside, path, failed);
    if (written && !failed) return true;
    log("Could not write " + path + "; is there room, and may this user write there?");
    fs::remove(beside, failed);
    return false;
}

void setWritablePath(const std::string& folder) { writable = withSlash(fs::absolute(folder)); }
std::string writablePath() { return writable; }

}  // namespace files

// ---- property lists

static const PValue kNothing;

const PValue& PValue::operator[](const std::string& key) const {
    const auto it = entries.find(key);
    return it == entries.end() ? kNothing : it->second;
}

const PValue& PValue::operator[](size_t index) const {
    return index < items.size() ? items[index] : kNothing;
}

long long PValue::integer(long long fallback) const {
    char* end = nullptr;
    const long long value = std::strtoll(text.c_str(), &end, 10);
    return end == text.c_str() ? fallback : value;
}

double PValue::real(double fallback) const {
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    return end == text.c_str() ? fallback : value;
}

namespace {

constexpr int kDeepest = 64;  // a list from outside must not exhaust the stack

PValue fromXml(const pugi::xml_node& node, int depth) {
    const std::string_view kind = node.name();
    if (depth > kDeepest) return {};
    if (kind == "dict") {
        PValue dict = PValue::dict();
        for (pugi::xml_node key = node.child("key"); key; key = key.next_sibling("key"))
            if (const auto value = key.next_sibling(); value && std::string_view(value.name()) != "key")
                dict.entries[key.text().get()] = fromXml(value, depth + 1);
        return dict;
    }
    if (kind == "array") {
        PValue array = PValue::array();
        for (const auto& item : node.children())
            if (item.type() == pugi::node_element) array.items.push_back(fromXml(item, depth + 1));
        return array;
    }
    if (kind == "true" || kind == "false") return PValue(kind == "true" ? "1" : "0");
    return PValue(node.text().get());
}

void toNode(const PValue& value, pugi::xml_node parent) {
    switch (value.kind) {
        case PValue::Kind::Dict: {
            pugi::xml_node dict = parent.append_child("dict");
            for (const auto& [key, entry] : value.entries) {
                dict.append_child("key").text().set(key.c_str());
                toNode(entry, dict);
            }
            break;
        }
        case PValue::Kind::Array: {
            pugi::xml_node array = parent.append_child("array");
            for (const auto& item : value.items) toNode(item, array);
            break;
        }
        default:
            parent.append_child("string").text().set(value.text.c_str());
    }
}

}  // namespace

Vec2 PValue::point() const {
    Vec2 p;
    int end = 0;
    std::sscanf(text.c_str(), " {%f ,%f } %n", &p.x, &p.y, &end);
    return end && !text[size_t(end)] ? p : Vec2{};
}

PValue PValue::parse(const std::string& xml) {
    pugi::xml_document document;
    const unsigned options = pugi::parse_default | pugi::parse_ws_pcdata_single;
    if (!document.load_buffer(xml.data(), xml.size(), options)) return dict();
    const pugi::xml_node plist = document.child("plist");
    for (const auto& node : plist.children())
        if (node.type() == pugi::node_element) return fromXml(node, 0);
    return dict();
}

PValue PValue::read(const std::string& file) { return parse(files::read(file)); }

std::string PValue::toXml() const {
    pugi::xml_document document;
    pugi::xml_node plist = document.append_child("plist");
    plist.append_attribute("version") = "1.0";
    toNode(*this, plist);
    std::ostringstream out;
    document.save(out, "  ");
    return out.str();
}

bool PValue::write(const std::string& path) const { return files::writeWhole(path, toXml()); }

// ---- settings

namespace store {

static std::string file() { return files::writablePath() + "settings.plist"; }

/// Without a folder to write to, settings last as long as the program.
static PValue& unwritten() {
    static auto* all = new PValue;
    return *all;
}

static PValue load() { return files::writablePath().empty() ? unwritten() : PValue::read(file()); }

int integer(const std::string& key, int fallback) { return int(load()[key].integer(fallback)); }

void setInteger(const std::string& key, int value) {
    PValue all = load();
    all.kind = PValue::Kind::Dict;
    all.entries[key] = PValue(std::to_string(value));
    if (files::writablePath().empty()) unwritten() = std::move(all);
    else all.write(file());
}

}  // namespace store
