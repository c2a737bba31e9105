// Reads the rows of one data file, for StaticMgr.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

union StaticCell {
    int64_t number;
    const char* text;
};

struct RowReader {
    struct Row {
        size_t firstCell;
        unsigned list;  // where a file holds several
    };

    std::vector<StaticCell> cells;
    std::vector<Row> rows;

    // Parses in place: the cells point into `content`. Rows that don't have the columns ("iis") are left
    // out with a log line, and so is a file that is damaged: then the answer is no.
    bool read(const std::string& file, std::string& content, const std::string& columns, bool severalLists);
};
