// Where things stand: the row on the platform, and the places that the positions file gives.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "scenes/PlatformLayout.h"
#include "scenes/PosMgr.h"
#include "staticdata/StaticMgr.h"

using testing::ElementsAre;
using testing::Field;

namespace {

std::vector<float> boardsOf(const PlatformLayout& row) {
    std::vector<float> xs;
    for (const auto& board : row.boards) xs.push_back(board.x);
    return xs;
}

/// The places of those who are seen.
std::vector<float> shownOf(const PlatformLayout& row) {
    std::vector<float> xs;
    for (const auto& place : row.places)
        if (place.shown) xs.push_back(place.x);
    return xs;
}

const auto never = [](int) { return false; };

TEST(PlatformLayoutTest, RowIsGroupedByDestination) {
    struct {
        const char* what;
        std::vector<PlatformLayout::Item> items;
        std::vector<float> boards, shown;
        float width;
    } cases[] = {
        {"nobody", {}, {}, {}, 111},
        {"two destinations", {{1, true}, {1, true}, {2, true}}, {166, 455}, {244, 322, 533}, 611},
        {"mixed arrival", {{1, true}, {2, true}, {1, true}}, {166, 455}, {244, 533, 322}, 611},
        {"one is on the train",
         {{1, true}, {1, false}, {1, true}, {2, true}},
         {166, 455},
         {244, 322, 533},
         611},
        {"all are on the train", {{1, false}}, {166}, {}, 244},
    };
    for (const auto& [what, items, boards, shown, width] : cases) {
        SCOPED_TRACE(what);
        const PlatformLayout row = PlatformLayout::of(items, never);
        EXPECT_EQ(boardsOf(row), boards);
        EXPECT_EQ(shownOf(row), shown);
        EXPECT_EQ(row.width, width);
    }
}

TEST(PlatformLayoutTest, SummariesAndTheCrowdTakeNoRoom) {
    const std::vector<PlatformLayout::Item> two{{1, true}, {1, true}, {2, true}};
    EXPECT_THAT(boardsOf(PlatformLayout::of(two, [](int) { return true; })), ElementsAre(166, 299));
    const PlatformLayout half = PlatformLayout::of(two, [](int destination) { return destination == 1; });
    EXPECT_THAT(shownOf(half), ElementsAre(377));

    const PlatformLayout crowd = PlatformLayout::of(std::vector<PlatformLayout::Item>(50, {1, true}), never);
    EXPECT_EQ(shownOf(crowd).size(), 41u);
    EXPECT_EQ(crowd.width, 244 + 41 * 78);
}

class PosMgrTest : public testing::Test {
 protected:
    static void SetUpTestSuite() {
        files::addSearchPath(ASSETS);  // trains have their places where they have a picture
        StaticMgr::setReader(StaticMgr::readBelow(ASSETS));
        StaticMgr::init();
    }
    static const StaticTrainBean* train(bool withPassengers, bool withCargo) {
        for (const auto* type : StaticMgr::GetTrainVec()->m_vec)
            if ((type->seats > 0) == withPassengers && (type->cargoPlaces > 0) == withCargo) return type;
        return nullptr;
    }
    static PosMgr positions(const std::string& section, const std::string& entries) {
        return PosMgr(PValue::parse("<plist><dict><key>" + section + "</key><dict>" + entries +
                                    "</dict></dict></plist>"));
    }
};

TEST_F(PosMgrTest, BrokenEntriesLeaveTheOthersWhole) {
    const int passengersOnly = train(true, false)->id, cargoOnly = train(false, true)->id;
    const auto entry = [](int type, const std::string& inside) {
        return "<key>t_" + std::to_string(type) + "_stop</key>" + inside;
    };
    const std::string places = "<array><string>{1,-2}</string><string>no point</string></array>";
    const PosMgr file = positions(
        "train", entry(passengersOnly, "<dict><key>body</key><string>{-5,-9}</string><key>passenger</key>" +
                                           places + "<key>cargo</key>" + places + "</dict>") +
                     entry(cargoOnly, "<string>torn</string>"));

    const PosTrain_t* whole = file.GetStopTrainPos(passengersOnly);
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->body, (Vec2{-5, -9}));
    EXPECT_THAT(whole->passenger, ElementsAre(Vec2{1, -2}, Vec2{}));
    EXPECT_TRUE(whole->cargo.empty()) << "a type without room for cargo";
    EXPECT_EQ(file.GetRunTrainPos(passengersOnly), nullptr);

    const PosTrain_t* torn = file.GetStopTrainPos(cargoOnly);
    EXPECT_TRUE(!torn || torn->cargo.empty());
}

TEST_F(PosMgrTest, ProvincesLieWithYUpAndKeepTheirOrder) {
    const PosMgr file = positions("province",
                                  "<key>east</key><dict><key>a</key><string>{100,200}_14</string>"
                                  "<key>b</key><string>{7,640}</string></dict>");
    const ProvincePos_t* place = file.GetProvincePos(14);
    ASSERT_TRUE(place);
    EXPECT_EQ(place->pos, (Vec2{100, 440}));
    EXPECT_EQ(place->offset, (Vec2{28, -32}));
    EXPECT_EQ(place->name, "east_a");
    EXPECT_THAT(file.GetRegionVec().at("east"), ElementsAre(14, 0));
}

/// Every picture of the game has its places, and everybody who can board finds one.
TEST_F(PosMgrTest, TheGamesOwnFileIsComplete) {
    files::addSearchPath(ASSETS);
    PosMgr::Reset();
    const PosMgr& file = PosMgr::SharedPosMgr();
    for (const auto* type : StaticMgr::GetTrainVec()->m_vec) {
        SCOPED_TRACE(type->id);
        for (const PosTrain_t* place : {file.GetStopTrainPos(type->id), file.GetRunTrainPos(type->id)}) {
            ASSERT_TRUE(place);
            EXPECT_FALSE(place->passenger.empty() && place->cargo.empty());
        }
        EXPECT_TRUE(file.GetCarriagePos(type->id));
    }
    EXPECT_EQ(file.GetGoodsPos(-5), nullptr);
    files::clearSearchPaths();
}

}  // namespace
