/*
 * Turns the JSON lists of a data file into a flat row of cells and a list of where each good row
 * begins. RapidJSON calls the handler for every value and bracket; the handler follows the depth
 * to tell lists, rows and cells apart and checks each cell against its column's letter. A bad row
 * is skipped, while an answer of false from the handler stops the parser and makes the whole file
 * count as damaged.
 */
#include "staticdata/RowReader.h"

#include <rapidjson/reader.h>

#include <limits>
#include <utility>

#include "base/Log.h"

namespace {

// The parser calls itself for every list in a list; a damaged file may hold any number of them.
constexpr int kDeepest = 10;

class Handler : public rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Handler> {
 public:
    Handler(RowReader& out, const std::string& file, const std::string& columns, bool severalLists)
        : out_(out), file_(file), columns_(columns), rowDepth_(severalLists ? 3 : 2) {}

    bool Int(int value) { return number(value); }
    bool Uint(unsigned value) { return number(value); }
    bool Int64(int64_t value) { return number(value); }
    bool Uint64(uint64_t value) {
        return std::in_range<int64_t>(value) ? number(static_cast<int64_t>(value)) : Default();
    }
    bool String(const char* text, rapidjson::SizeType, bool) { return cell(type() == 's', {.text = text}); }
    bool Default() { return cell(false, {}); }  // whatever no column holds
    bool Key(const char*, rapidjson::SizeType, bool) { return true; }
    bool StartObject() { return open(false); }
    bool StartArray() { return open(true); }
    bool EndObject(rapidjson::SizeType) { return close(); }
    bool EndArray(rapidjson::SizeType) { return close(); }

 private:
    char type() const { return column_ < columns_.size() ? columns_[column_] : '\0'; }

    bool number(int64_t value) {
        using Int = std::numeric_limits<int>;
        return cell(type() == 'l' || (type() == 'i' && value >= Int::min() && value <= Int::max()),
                    {.number = value});
    }

    bool cell(bool fits, StaticCell value) {
        // Only values right at the row's depth are cells. Deeper ones belong to a list inside a
        // cell, which open() has already entered as one unfit cell.
        if (depth_ == rowDepth_) {
            if (column_++ < columns_.size()) {  // further columns may follow
                good_ &= fits;
                out_.cells.push_back(value);
            }
        } else if (depth_ < rowDepth_) {
            good_ = false;  // no row at all
            // A bare value in place of a row or list still takes up a number, so later ones keep
            // theirs.
            return depth_ > 0 && endItem();
        }
        return true;
    }

    bool open(bool isList) {
        if (depth_ == rowDepth_) cell(false, {});
        if (++depth_ == rowDepth_) {
            column_ = 0;
            // An object in place of a row is read to its end but not kept.
            good_ = isList;
            // An index, because the vector may move its cells as it grows.
            start_ = out_.cells.size();
        }
        return depth_ < kDeepest && (isList || depth_ > 1);
    }

    bool close() {
        --depth_;
        return depth_ >= rowDepth_ || depth_ == 0 || endItem();
    }

    // After a row, or after one of several lists.
    bool endItem() {
        // With several lists, rows end at depth 2 and a list at depth 1, where row numbers start
        // over.
        if (depth_ < rowDepth_ - 1) {
            ++list_;
            row_ = 0;
            return true;
        }
        // Too few columns spoil a row as well. Its cells stay behind, but no row leads to them.
        if (good_ && column_ >= columns_.size()) {
            out_.rows.push_back({start_, list_});
        } else {
            log(file_ + ": row " + std::to_string(row_) + " does not fit the columns, skipped");
        }
        ++row_;
        return true;
    }

    RowReader& out_;
    const std::string& file_;
    const std::string& columns_;
    const int rowDepth_;
    int depth_ = 0;
    unsigned list_ = 0;
    int row_ = 0;
    size_t column_ = 0, start_ = 0;
    bool good_ = true;
};

}  // namespace

bool RowReader::read(const std::string& file, std::string& content, const std::string& columns,
                     bool severalLists) {
    cells.clear();
    rows.clear();
    Handler handler(*this, file, columns, severalLists);
    rapidjson::InsituStringStream stream(content.data());
    if (!rapidjson::Reader().Parse<rapidjson::kParseInsituFlag>(stream, handler).IsError()) return true;
    log(file + ": damaged, none of it is used");
    // Rows read before the damage go too, so callers may use the rows without looking at the
    // answer.
    rows.clear();
    return false;
}
