// A list that the server sends page by page: the last reply, and the page that it was asked for. The page may
// have gone since: MyPageList then shows the last one.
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
    int pageInView() const { return std::min(page, maxPage()); }
};
