// Files by relative name through search paths, property lists, the key-value store.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/Types.h"

namespace files {
void addSearchPath(const std::string& folder);  // asked in order
void clearSearchPaths();
/// Asked before the search paths; the downloaded copy of a file wins. Empty answer: none.
extern std::string (*overridePath)(const std::string& name);
std::string fullPath(const std::string& name);  // empty when there is no such file
bool exists(const std::string& name);
std::string read(const std::string& name);          // missing: empty, no error
std::string readReplaced(const std::string& name);  // the packaged file behind a downloaded one, else empty
/// The same for a full path, up to so many bytes. Safe on any thread.
std::string readPath(const std::string& path, size_t most = std::string::npos);
bool writeWhole(const std::string& path, const std::string& bytes);  // beside, then renamed
void setWritablePath(const std::string& folder);
std::string writablePath();  // a full one that ends in "/"
}  // namespace files

/// One value of a property list. What is missing reads as empty.
class PValue {
 public:
    enum class Kind { None, String, Array, Dict } kind = Kind::None;
    std::string text;
    std::vector<PValue> items;
    std::map<std::string, PValue> entries;

    PValue() = default;
    PValue(std::string s) : kind(Kind::String), text(std::move(s)) {}
    static PValue dict() {
        PValue v;
        v.kind = Kind::Dict;
        return v;
    }
    static PValue array() {
        PValue v;
        v.kind = Kind::Array;
        return v;
    }

    const PValue& operator[](const std::string& key) const;
    const PValue& operator[](size_t index) const;
    size_t size() const { return kind == Kind::Dict ? entries.size() : items.size(); }
    explicit operator bool() const { return kind != Kind::None; }
    long long integer(long long fallback = 0) const;
    double real(double fallback = 0) const;
    Vec2 point() const;  // "{x,y}"; malformed = (0, 0)

    static PValue read(const std::string& file);  // missing or broken: empty dict
    static PValue parse(const std::string& xml);
    std::string toXml() const;
    bool write(const std::string& path) const;
};

/// Small settings that are written through at once.
namespace store {
int integer(const std::string& key, int fallback = 0);
void setInteger(const std::string& key, int value);
}  // namespace store
