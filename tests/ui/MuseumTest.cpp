#include "foundation/Errors.h"
#include "tests/player/HubStage.h"
#include "text/MuseumTrainCellRenderer.h"
#include "ui/museum/MuseumSlots.h"
#include "ui/museum/MuseumTrainPanel.h"

namespace text = texts::MuseumTrainCellRenderer;

namespace {

struct Museum : HubStage {
    /// A letter for the state of each slot in the room's stars, then the trains that it counts.
    std::string states(int room, bool withDone = true) {
        std::string all;
        for (int star = 1; star <= 5; ++star)
            for (const MuseumSlot& slot : museumSlots(hub->museum, room, star, withDone))
                all += "DFOL"[slot.state] + std::to_string(slot.trains);
        return all;
    }
    /// So many slots of the same kind.
    static std::string many(int count, const std::string& slot) {
        std::string all;
        while (count--) all += slot;
        return all;
    }
};

TEST_F(Museum, SlotsAreOpenedAndFilledInTheirOrder) {
    EXPECT_EQ(states(2), "O0" + many(19, "L0"));
    const std::string firstStar = many(4, "D1");
    const struct {
        int slot, trains;
        std::string all, withoutDone;
    } cases[] = {
        {201001, 0, "F0" + many(19, "L0"), "F0" + many(19, "L0")},
        {202001, 1, firstStar + "F1" + many(15, "L0"), "F1" + many(15, "L0")},
        {201004, 1, firstStar + "O0" + many(15, "L0"), "O0" + many(15, "L0")},  // on to the next star
        {205004, 3, firstStar + many(8, "D2") + many(8, "D3"), ""},             // nothing left to open
        {209009, 0, firstStar + many(8, "D2") + many(8, "D3"), ""},  // a slot that the tables don't know
    };
    for (const auto& c : cases) {
        edit(hub->museum) = {{2, {.Msoid = c.slot, .Num = c.trains}}};
        EXPECT_EQ(states(2), c.all) << c.slot;
        EXPECT_EQ(states(2, false), c.withoutDone) << c.slot;
    }
    EXPECT_EQ(states(9), "");
}

TEST_F(Museum, ClosingTheQuestionPaysNothing) {
    auto* panel = make<MuseumTrainPanel>();
    director::scene()->add(panel);
    reopen(panel, {.room = 2});
    const std::string ask = "tap " + text::openStand() + "\nuntil 10000000金币或100点卷\n";
    ASSERT_TRUE(play("wait 1100\n" + ask + "tap close_up.png"));
    EXPECT_FALSE(hub->pending<CGMuseumOpenReq>());
    ASSERT_TRUE(play(ask + "tap " + text::gold()));
    ASSERT_TRUE(hub->pending<CGMuseumOpenReq>());
    EXPECT_EQ(hub->pending<CGMuseumOpenReq>()->MoneyType, 0);
    tell(CGMuseumOpenRes{.Res = Error::busy});
    ui::box().closeTop();
    ASSERT_TRUE(play(ask + "tap " + text::tokens()));
    ASSERT_TRUE(hub->pending<CGMuseumOpenReq>());
    EXPECT_EQ(hub->pending<CGMuseumOpenReq>()->MoneyType, 1);
    tell(CGMuseumOpenRes{});
    EXPECT_TRUE(play("until " + text::exhibit()));
}

}  // namespace
