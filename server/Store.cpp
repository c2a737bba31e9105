/*
 * Loads the rows of the world's file as bytes and writes back the records that differ from them.
 * Only entries in used_ are looked at, so whatever changes a record must put it there, as get and
 * forget do.
 */
#include "server/Store.h"

#include "base/Log.h"

Store::Store(const std::string& path, bool newGame) : file_(path, newGame) {
    for (WorldFile::Row& row : file_.takeRows()) kinds_[row.kind][row.owner].saved = std::move(row.bytes);
}

void Store::forget(int player) {
    for (auto& [name, kind] : kinds_) {
        const auto found = kind.find(player);
        if (!name.starts_with(kOfPlayers) || found == kind.end()) continue;
        Entry& entry = found->second;
        entry.owner = player;
        entry.kind = name.c_str();
        entry.forgotten = true;
        // Empties the record in place, so references to it stay valid.
        if (entry.decoded) entry.decoded->read({});
        if (!std::exchange(entry.used, true)) used_.push_back(&entry);
    }
}

bool Store::save(const std::function<void()>& stamp) {
    std::vector<Entry*> changed;
    std::vector<WorldFile::Row> rows;
    WireWriter out;
    for (size_t i = 0; i < used_.size(); ++i) {  // the stamp lengthens the list
        Entry& entry = *used_[i];
        out.clear();
        // A forgotten entry may never have been decoded, so that is asked first; its empty bytes
        // then replace the saved ones.
        if (!entry.forgotten && !entry.decoded->write(out)) {
            log(std::string(entry.kind) + " holds more than 65535 elements and can't be saved");
            return false;
        }
        if (out.bytes() == entry.saved) continue;
        if (changed.empty() && stamp) stamp();
        changed.push_back(&entry);
        rows.push_back({entry.owner, entry.kind, std::string(out.bytes()), entry.saved});
    }
    if (!rows.empty() && !file_.write(rows)) return false;
    // Only after the file has taken the rows: until then `saved` is what revert goes back to.
    for (size_t i = 0; i < rows.size(); ++i) changed[i]->saved = std::move(rows[i].bytes);
    for (Entry* entry : used_) entry->used = entry->forgotten = false;
    used_.clear();
    return true;
}

void Store::revert() {
    for (Entry* entry : std::exchange(used_, {})) {
        if (entry->decoded) entry->decoded->read(entry->saved);
        entry->used = entry->forgotten = false;
    }
}
