// A list that the server sends page by page: the last reply, and the page that the player looks at.
#pragma once

#include <algorithm>
#include <optional>

template <class Reply, int kPerPage>
struct Paged {
    std::optional<Reply> reply;
    int page = 1;

    int maxPage() const {
        const int total = reply ? reply->AllNumber : 0;
        return std::max(1, (total + kPerPage - 1) / kPerPage);
    }
    int clampPage() { return page = std::min(page, maxPage()); }
    int nextPage() { return page = std::max(page, std::min(page + 1, maxPage())); }
    int prePage() { return page = page > 1 ? page - 1 : page; }
    int ordinal(int index) const { return (page - 1) * kPerPage + index + 1; }  // in the whole list
};
