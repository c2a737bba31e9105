#include "tests/player/HubStage.h"
#include "text/AssemblePanel.h"
#include "text/ComposeCellRenderer.h"
#include "ui/train/AssemblePanel.h"

namespace cell = texts::ComposeCellRenderer;

namespace {

struct Assemble : HubStage {
    void SetUp() override {
        HubStage::SetUp();
        edit(hub->info).Crystal = edit(hub->info).Rmb = 1'000'000;
    }
    /// As many of each kind, in the order of the type's columns.
    void store(int type, std::array<int, 4> counts) {
        for (int i = 0; i < 4; ++i)
            edit(hub->railway)
                .depot.AddPartData({.InBagID = i + 1, .Number = counts[i]},
                                   {.PartTypeID = StaticMgr::GetTrain(type)->parts[i]});
    }
    void open() {
        auto* panel = make<AssemblePanel>();
        director::scene()->add(panel);
        panel->open();
        EXPECT_TRUE(play("wait 1100"));  // it flies in
    }
    /// Of a type whose parts can be filled in, for gems or not.
    static int typeFor(bool gems) {
        for (const StaticTrainBean* row : StaticMgr::GetTrainVec()->m_vec)
            if (row->fillable == 1 && (row->fillGems >= 1) == gems) return row->id;
        return 0;
    }
};

TEST_F(Assemble, MissingPartsHaveTheirPrice) {
    const int crystalType = typeFor(false), gemType = typeFor(true);
    const auto partPrice = [](int type) {
        return StaticMgr::GetPart(StaticMgr::GetTrain(type)->parts[PART_CLASS_BODY])->price;
    };
    const int64_t gems = StaticMgr::GetTrain(gemType)->fillGems;
    const struct {
        int type;
        std::array<int, 4> parts;
        bool gemDays;
        std::string question;  // none: nothing can be filled in
    } cases[] = {
        {crystalType, {1, 1, 1, 0}, false, cell::askFillWithCrystals(partPrice(crystalType))},
        {crystalType, {1, 0, 1, 0}, false, cell::askFillWithCrystals(partPrice(crystalType) * 5)},
        {crystalType, {1, 0, 0, 0}, false, ""},
        {crystalType, {1, 1, 1, 1}, false, ""},
        {crystalType, {1, 1, 1, 0}, true, ""},
        {gemType, {1, 1, 1, 0}, false, cell::askFillWithGems(gems)},
        {gemType, {1, 0, 1, 0}, true, cell::askFillWithGems(gems * 5)},
    };
    for (const auto& c : cases) {
        TearDown();
        SetUp();
        store(c.type, c.parts);
        edit(hub->info).GemFillPartStartTm = c.gemDays ? 1 : 0;
        edit(hub->info).GemFillPartEndTm = c.gemDays ? kNoon + 1e6 : 0;
        open();
        const std::string button = c.gemDays ? cell::fillWithGems() : cell::fill();
        EXPECT_EQ(reads("\"" + button + "\""), !c.question.empty()) << &c - cases;
        if (c.question.empty()) continue;
        ASSERT_TRUE(play("tap " + button + "\nuntil " + c.question + "\ntap 是")) << &c - cases;
        EXPECT_EQ(hub->pending<CGTrainFillPartReq>()->TrainTypeID, c.type);
    }
}

TEST_F(Assemble, CrystalsFillInOnceInAWhile) {
    store(typeFor(false), {1, 1, 1, 0});
    edit(hub->info).FillPartTime = kNoon + 1e6;
    open();
    EXPECT_FALSE(play("tap " + cell::fill()));
    EXPECT_TRUE(reads(texts::AssemblePanel::canFillAfter()));
}

}  // namespace
