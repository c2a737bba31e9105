/*
 * Checks how a paged list splits its items over six cells, which page it keeps when the items
 * change, and how it works when a server holds the pages. The cells note what they were given, and
 * the tests read that back through shown(). Items come either whole, through SetData and
 * SetDataCurPage, or a page at a time through SetServerPage.
 */
#include "Screen.h"
#include "widgets/Dialog.h"

struct ListTests : Screen {
    // An empty cell notes -1, which no item from upTo() can equal.
    struct NumberCell : BoardCell<int> {
        void show(int, const int* item) override {
            shown = item ? *item : -1;
            if (whenTapped) button({}, Look::Blue, item ? std::to_string(*item) : "-", whenTapped);
        }
        void RefreshSelect(int index) override { chosen = index == this->index(); }
        int shown = 0;
        bool chosen = false;
        std::function<void()> whenTapped;
    };
    MyPageList<int>* make2x3(bool drawEmpty = true) {
        auto* list = make<MyPageList<int>>(
            2, 3, Size{120, 60},
            [this] {
                auto* cell = make<NumberCell>();
                // Copied when the cell is made, so a test has to set whenTapped before the list
                // makes the cells that should use it.
                cell->whenTapped = whenTapped;
                return cell;
            },
            drawEmpty);
        root->add(list);
        list->setPosition(480, 320);
        return list;
    }
    static std::vector<int> upTo(int count) {
        std::vector<int> items(count);
        for (int i = 0; i < count; ++i) items[i] = i;
        return items;
    }
    static std::vector<int> shown(const MyPageList<int>* list) {
        std::vector<int> all;
        // The cast relies on make2x3(), whose lists contain only NumberCells.
        for (auto* cell : list->cells()) all.push_back(static_cast<NumberCell*>(cell)->shown);
        return all;
    }
    std::function<void()> whenTapped;
};

TEST_F(ListTests, PagesAndArrows) {
    // With perPage 0 a page takes as many items as there are cells, so 7 items make two pages.
    // With 4 to a page, 10 items make three; the second shows 4 to 7 and leaves two cells empty.
    // Page numbers out of range go to the nearest page: 9 becomes 2, and 0 becomes 1.
    const struct {
        int items, perPage, goTo, page, pages;
        std::vector<int> shown;
        bool back, on;
    } cases[] = {
        {7, 0, 1, 1, 2, {0, 1, 2, 3, 4, 5}, false, true},
        {7, 0, 9, 2, 2, {6, -1, -1, -1, -1, -1}, true, false},
        {10, 4, 2, 2, 3, {4, 5, 6, 7, -1, -1}, true, true},
        {6, 0, 0, 1, 1, {0, 1, 2, 3, 4, 5}, false, false},
    };
    for (const auto& c : cases) {
        auto* list = make2x3();
        list->SetNumPerPage(c.perPage);
        list->SetData(upTo(c.items));
        list->GotoPage(c.goTo);
        EXPECT_EQ(list->GetCurPage(), c.page);
        EXPECT_EQ(list->GetTotalPage(), c.pages);
        EXPECT_EQ(shown(list), c.shown);
        EXPECT_EQ(list->HasPerPage(), c.back);
        EXPECT_EQ(list->HasNextPage(), c.on);
    }
    // Without items there is still a page 1, with six empty cells, and NextPage stays on it.
    auto* empty = make2x3();
    empty->SetData(upTo(0));
    empty->NextPage();
    EXPECT_EQ(empty->GetCurPage(), 1);
    EXPECT_EQ(shown(empty), std::vector<int>(6, -1));
    EXPECT_FALSE(empty->HasNextPage());
}

TEST_F(ListTests, SellingTheLastOneOfAPage) {
    auto* list = make2x3(false);
    std::vector<int> items = upTo(7);
    int sold = 0;
    whenTapped = [&, list] {  // its own cell goes while this runs
        ++sold;
        items.pop_back();
        // Runs inside the tap of a cell that this call removes. Page 2 held only item 6, so the
        // list falls back to page 1.
        list->SetDataCurPage(items);
        EXPECT_EQ(list->GetItemNum(), 7 - sold);
    };
    list->SetData(items);
    list->NextPage();
    EXPECT_EQ(shown(list), std::vector{6});
    ASSERT_TRUE(press("6"));
    EXPECT_EQ(shown(list), upTo(6));
    // The last item goes, whichever is tapped: pressing "2" takes away 5 and leaves 0 to 4.
    ASSERT_TRUE(press("2"));
    EXPECT_EQ(shown(list), upTo(5));
    EXPECT_EQ(sold, 2);
}

TEST_F(ListTests, APageThatHasGoneGivesTheLastOne) {
    auto* list = make2x3();
    list->SetData(upTo(19));
    list->GotoPage(3);
    // At six to a page, 13 items still have a third page, while 12 have only two, so the list goes
    // to page 2.
    list->SetDataCurPage(upTo(13));
    EXPECT_EQ(list->GetCurPage(), 3);
    list->SetDataCurPage(upTo(12));
    EXPECT_EQ(list->GetCurPage(), 2);
    // A text that differs from that of the last call means another list, which starts at page 1.
    // The next call brings the same text, so page 2 stays.
    list->SetDataCurPage(upTo(7), "a search");
    EXPECT_EQ(list->GetCurPage(), 1);
    list->GotoPage(2);
    list->SetDataCurPage(upTo(8), "a search");
    EXPECT_EQ(list->GetCurPage(), 2);
}

TEST_F(ListTests, NewItemsWaitForTheFinger) {
    int taps = 0;
    whenTapped = [&] { ++taps; };
    auto* list = make2x3(false);
    list->SetData(upTo(1));
    // The cell's own origin, where NumberCell puts its button.
    const Vec2 at = list->cells()[0]->localToWorld({});
    director::touchBegan(0, at);
    list->SetDataCurPage(upTo(2));
    // A frame goes by with the finger down. The new items must not replace the touched button
    // here, or its tap would be lost; they appear in the step after the finger is lifted.
    director::step(0.03f);
    director::touchEnded(0, at);
    EXPECT_EQ(taps, 1);
    director::step(0.03f);
    EXPECT_EQ(shown(list), upTo(2));
}

TEST_F(ListTests, TheChosenOneIsKnownOnEachPage) {
    auto* list = make2x3();
    list->SetData(upTo(12));
    list->NextPage();
    list->cells()[2]->SetSelected(true);
    // Indexes run through the whole list: the third cell of page 2 is 6 + 2 = 8.
    EXPECT_EQ(list->selectedIndex(), 8);
    const auto chosen = [&] {
        int index = -1;
        for (auto* cell : list->cells())
            if (static_cast<NumberCell*>(cell)->chosen) index = cell->index();
        return index;
    };
    EXPECT_EQ(chosen(), 8);
    list->PrePage();
    EXPECT_EQ(chosen(), -1);
    list->NextPage();
    EXPECT_EQ(chosen(), 8);
    // New data drops the choice, even though the items and the page are the same.
    list->SetDataCurPage(upTo(12));
    EXPECT_EQ(chosen(), -1);
}

TEST_F(ListTests, PagesThatAServerKeeps) {
    auto* list = make2x3(false);
    int asked = 0;
    list->askForPages([&](int page) { asked = page; });
    list->SetServerPage(upTo(6), 1, 3);
    // Only asks for page 2; the list stays on page 1 until SetServerPage brings the answer.
    list->NextPage();
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(list->GetCurPage(), 1);  // until the answer is there
    list->SetServerPage(std::vector{20, 21}, 2, 2);
    EXPECT_EQ(shown(list), (std::vector{20, 21}));
    EXPECT_EQ(list->cells()[1]->index(), 7);  // in the whole list
    EXPECT_FALSE(list->HasNextPage());
    EXPECT_TRUE(list->HasPerPage());
}

TEST_F(ListTests, AServersPageThatHasGoneGivesTheLastOne) {
    auto* list = make2x3(false);
    std::vector<int> asked;
    list->askForPages([&](int page) { asked.push_back(page); });
    // Page 5 of 2 becomes page 2, whose first cell has index 6. As its items came along, nothing
    // needs to be asked for.
    list->SetServerPage(std::vector{20}, 5, 2);  // the server sends its last one by itself
    EXPECT_EQ(list->GetCurPage(), 2);
    EXPECT_EQ(list->cells()[0]->index(), 6);
    director::step(0.01f);
    EXPECT_TRUE(asked.empty());

    // Empty answers for a page past the end make the list ask for the last page, once for each new
    // number: 3 is asked for once although it comes twice, then 1.
    for (const int pages : {3, 3, 1}) {  // it sends nothing; the list may be drawn again before it answers
        list->SetServerPage({}, pages + 1, pages);
        EXPECT_EQ(list->GetCurPage(), pages);
        director::step(0.01f);
    }
    EXPECT_EQ(asked, (std::vector{3, 1}));
    list->SetServerPage({}, 1, 0);  // an empty list
    director::step(0.01f);
    EXPECT_EQ(asked.size(), 2u);
}
