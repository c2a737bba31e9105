/*
 * Loads all tables and language texts into a Store and answers the look-ups from the newest one.
 * Each table file goes through the reader and RowReader to the function in kTables that adds its
 * rows; then come the texts, and last derive() builds lists from the finished tables. A reload
 * fills another Store beside the old one and switches over only when it is complete, so pointers
 * handed out earlier still lead to live rows.
 */
#include "staticdata/StaticMgr.h"

#include <algorithm>
#include <deque>
#include <fstream>
#include <iterator>
#include <memory>
#include <set>

#include "base/Log.h"
#include "foundation/Format.h"
#include "foundation/Lang.h"
#include "foundation/TextGroups.h"
#include "staticdata/RowReader.h"

namespace {

constexpr int64_t kLandscapeLevels = 10000;  // in the cost table they stand above this key

template <class T>
void add(T* row, KeyVector<T>& table, int64_t key) {
    table.Add(static_cast<int>(key), row);
}
template <class T>
void add(T* row, RowMap<T>& table, int64_t key) {
    table[static_cast<int>(key)] = row;
}
// The two numbers become one text key: 3 and 12 give "3_12".
template <class T>
void add(T* row, TextMap<T>& table, int64_t a, int64_t b) {
    table[std::to_string(a) + '_' + std::to_string(b)] = row;
}
template <class T>
void add(T* row, Groups<T>& table, int64_t key) {
    table[key].push_back(row);
}
template <class T>
void add(T* row, KeyGroups<T>& table, int64_t group, int64_t key) {
    table[static_cast<int>(group)].Add(static_cast<int>(key), row);
}
template <class T>
void add(T* row, RowList<T>& table) {
    table.push_back(row);
}
template <class T>
void add(T* row, FourLists<T>& table, unsigned list) {
    // Lists beyond those the table has room for are dropped.
    if (list < table.size()) table[list].push_back(row);
}

StaticMgr::Reader reader = StaticMgr::readBelow("."), replacedReader;

// The tables with their rows, the texts, and what is derived from them.
class Store : public StaticTables {
 public:
    void load();
    std::string_view text(std::string_view group, int id) const;

    // Takes over a row made with new, so it may be called only once for each. The deleter
    // remembers the type that void* loses; without it the row's destructor could not run.
    template <class Row>
    Row* keep(Row* row) {
        kept_.emplace_back(row, [](void* kept) { delete static_cast<Row*>(kept); });
        return row;
    }

    std::map<int, KeyVector<StaticAwardBean>> awardGroups;
    Groups<StaticNaHelpBean> helpTexts;
    RowList<StaticNaCargoProduceBean> products;
    std::vector<int> taskLines, helpPages;
    int highestLevel = 0, highestLandscapeLevel = 0;

 private:
    using Texts = std::vector<std::pair<int, std::string_view>>;  // by id; where one repeats, the last counts

    std::string read(const std::string& file);
    template <class AddRow>
    void fill(const std::string& file, std::string& content, const std::string& columns, bool fourLists,
              const AddRow& addRow);
    void fillTexts(std::string_view group);
    void derive();

    // A deque, because adding a file leaves the earlier strings where they are. A vector could
    // move them, and short strings would take their characters along, leaving the views in texts_
    // dangling.
    std::deque<std::string> textFiles_;                         // parsed in place: the texts stay here
    std::vector<std::unique_ptr<void, void (*)(void*)>> kept_;  // the rows of all tables
    RowReader rows_;
    std::map<std::string_view, Texts> texts_;
    mutable std::set<std::pair<std::string_view, int>> lacking_;  // the texts that the log has named
    std::vector<std::string> missing_;
};

// An empty file counts as missing, since a reader answers both with an empty text.
std::string Store::read(const std::string& file) {
    std::string content = reader(file);
    if (content.empty()) missing_.push_back(file);
    return content;
}

template <class AddRow>
void Store::fill(const std::string& file, std::string& content, const std::string& columns, bool fourLists,
                 const AddRow& addRow) {
    if (content.empty()) return;
    // The answer can be ignored: a damaged file leaves no rows. Each row that is left has a cell
    // of the right type for every column, so addRow may read them without checks.
    rows_.read(file, content, columns, fourLists);
    for (const RowReader::Row& row : rows_.rows) addRow(&rows_.cells[row.firstCell], row.list);
}

void Store::fillTexts(std::string_view group) {
    Texts& texts = texts_[group];
    const std::string file = "static_data/lang/cn/" + std::string(group) + ".js";
    const auto add = [&](const StaticCell* cells, unsigned) {
        // An empty text is passed over, so that it does not hide a word from the replaced file.
        if (*cells[1].text) texts.emplace_back(cells[0].number, cells[1].text);
    };
    // The game's own words come first, so they count only where a download has none.
    if (replacedReader) fill(file, textFiles_.emplace_back(replacedReader(file)), "is", false, add);
    fill(file, textFiles_.emplace_back(read(file)), "is", false, add);
    // The sort must be stable: if both files have text 7, the downloaded one has to stay behind
    // the game's own, because text() takes the last. Files already in order skip the sort.
    if (!std::ranges::is_sorted(texts, {}, &Texts::value_type::first))
        std::ranges::stable_sort(texts, {}, &Texts::value_type::first);
}

struct Table {
    const char* name;
    const char* columns;  // their types: "iis"
    bool fourLists;
    void (*addRow)(Store& store, const StaticCell* cells, unsigned list);
};

const Table kTables[] = {
#include "staticdata/Loaders.inc"
};

void Store::load() {
    for (const Table& table : kTables) {
        const std::string file = std::string("static_data/Static") + table.name + ".js";
        std::string content = read(file);  // a record has its own copy of a text
        fill(file, content, table.columns, table.fourLists,
             [&](const StaticCell* cells, unsigned list) { table.addRow(*this, cells, list); });
    }
    for (const char* group : texts::kGroups) fillTexts(group);
    if (!missing_.empty())
        log("Static data: " + std::to_string(missing_.size()) + " files are missing, the first is " +
            missing_[0]);
    // Has to come last, as it reads finished tables.
    derive();
}

void Store::derive() {
    for (size_t i = 0; i < Award.m_vec.size(); ++i) {
        StaticAwardBean* row = Award.m_vec[i];
        // The key is the row's place in the whole table, so every row of a group stays in the map.
        awardGroups[row->group].Add(static_cast<int>(i), row);
    }
    // The last row of each group stands for its product.
    for (const auto& [product, inputs] : NaCargoProduce) products.push_back(inputs.back());
    // Keeps values in the order of their first appearance.
    const auto addOnce = [](std::vector<int>& list, int value) {
        if (std::ranges::find(list, value) == list.end()) list.push_back(value);
    };
    for (const auto* row : AllianceTaskTrain) addOnce(taskLines, row->line);
    for (StaticNaHelpBean* row : NaHelp) {
        addOnce(helpPages, row->page);
        helpTexts[row->page].push_back(row);
    }
    for (const auto& [level, costs] : NaBuildingLevelCost) {
        // Key 12 raises the ordinary maximum to 12, key 10012 that of the landscapes.
        int& highest = level < kLandscapeLevels ? highestLevel : highestLandscapeLevel;
        highest = std::max(highest, static_cast<int>(level % kLandscapeLevels));
    }
}

std::string_view Store::text(std::string_view group, int id) const {
    const auto texts = texts_.find(group);
    if (texts == texts_.end() || texts->second.empty()) return "";  // a missing file has had its line
    // Finds the first entry after the id, so the one before it is the last with that id, if there
    // is any. The check against begin() keeps std::prev inside the list.
    const auto next = std::ranges::upper_bound(texts->second, id, {}, &Texts::value_type::first);
    if (next != texts->second.begin() && std::prev(next)->first == id) return std::prev(next)->second;
    // Notes the group by the map's own key, because the characters behind the caller's view may
    // not last as long as the set.
    if (lacking_.emplace(texts->first, id).second)
        log(fmt("Static data: lang/cn/%s.js lacks text %d, which stays blank", group, id));
    return "";
}

// The last one counts. Those before it stay, because rows of theirs may be in use.
std::vector<std::unique_ptr<const Store>> stores;

// Before the first load an empty Store answers, so look-ups find nothing instead of failing.
const Store& store() {
    static const Store empty;
    return stores.empty() ? empty : *stores.back();
}

// The new Store joins the list only when full; until then look-ups still go to the one before.
// Moving the pointer leaves the Store itself in place.
void load() {
    auto next = std::make_unique<Store>();
    next->load();
    stores.push_back(std::move(next));
    Lang::setSource(StaticMgr::GetLangStr);
}

}  // namespace

// Changes nothing that is already loaded; the new readers serve the next init() or ReInit() that
// loads.
void StaticMgr::setReader(Reader newReader, Reader replaced) {
    reader = std::move(newReader);
    replacedReader = std::move(replaced);
}

// The folder is copied into the function, which outlives this call. A file that cannot be opened
// gives an empty text, and binary mode leaves the bytes as they are.
StaticMgr::Reader StaticMgr::readBelow(const std::string& folder) {
    return [folder](const std::string& path) {
        std::ifstream file(folder + '/' + path, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
}

void StaticMgr::init() {
    if (stores.empty()) load();
}

void StaticMgr::ReInit() {
    if (!stores.empty()) load();
}

const StaticTables& StaticMgr::tables() { return store(); }

std::string_view StaticMgr::GetLangStr(std::string_view group, int id) { return store().text(group, id); }

StaticActiveRulesBean* StaticMgr::GetActiveRules(int group) {
    const auto* pages = GetActiveRulesVec(group);
    return pages ? pages->front() : nullptr;
}

const KeyVector<StaticAwardBean>* StaticMgr::GetAwardVecByGroupId(int group) {
    // Shared by all unknown groups, so callers can walk the result without a check.
    static const KeyVector<StaticAwardBean> none;
    const auto* awards = findGroup(store().awardGroups, group);
    return awards ? awards : &none;
}

std::string StaticMgr::GetTrainGrouptypeName(int type) {
    const auto* row = find(tables().TrainGrouptypeName, type);
    return row ? row->name : "";
}

StaticMuseumClientBean* StaticMgr::GetMuseumClient(int place) {
    const auto& list = tables().MuseumClient;
    return place >= 0 && place < static_cast<int>(list.size()) ? list[static_cast<size_t>(place)] : nullptr;
}

const std::vector<int>* StaticMgr::GetAllianceTasklineVec() { return &store().taskLines; }

const RowList<StaticNaHelpBean>* StaticMgr::GetStaticNaHelpVec(int page) {
    return findGroup(store().helpTexts, page);
}

const std::vector<int>* StaticMgr::GetStaticNaHelpIdxVec() { return &store().helpPages; }

const RowList<StaticNaCargoProduceBean>* StaticMgr::GetNaCargoProduceProductVec() {
    return &store().products;
}

int StaticMgr::getStaticNabuildMaxLv(bool landscape) {
    return landscape ? store().highestLandscapeLevel : store().highestLevel;
}

RowList<StaticNaBuildingLevelEffBean> StaticMgr::GetStaticNaBuildingLevelEffVec(int building, int level) {
    // A key holds the building and the range of levels, so those of one building are neighbours.
    constexpr int64_t kBuilding = 100'000'000, kLowest = 10'000;
    const auto& table = tables().NaBuildingLevelEff;
    RowList<StaticNaBuildingLevelEffBean> result;
    // Starts at the building's first possible key. Building 3 with levels 1 to 10 has the key
    // 300010010, which leaves a range of 10010: level 5 lies between 10010 / 10000 = 1 and 10010 %
    // 10000 = 10.
    for (auto group = table.lower_bound(building * kBuilding); group != table.end(); ++group) {
        const int64_t range = group->first - building * kBuilding;
        // The keys are sorted, so the first one of another building ends the search.
        if (range >= kBuilding) break;
        if (range / kLowest <= level && level <= range % kLowest)
            result.insert(result.end(), group->second.begin(), group->second.end());
    }
    return result;
}

StaticNaBuildingLevelEffBean* StaticMgr::GetStaticNaBuildingLevelEffBean(int building, int level,
                                                                         int effect) {
    // The list is a temporary that lives until the loop ends; the rows belong to the Store, so the
    // returned pointer outlasts it. The first match wins.
    for (auto* row : GetStaticNaBuildingLevelEffVec(building, level))
        if (row->effect == effect) return row;
    return nullptr;
}

int StaticMgr::GetCangKuCargoType(int warehouse) {
    int type = 0;
    // Runs to the end, so the last cargo that names the warehouse decides. A warehouse of 0 or
    // less matches no cargo.
    for (const auto* cargo : tables().NaCargo.m_vec)
        if (warehouse > 0 && cargo->warehouse == warehouse) type = cargo->type;
    return type;
}
