// The platform with goods, cities and cargo that our own tables and pictures don't know.
#include "scenes/PosMgr.h"
#include "scenes/SceneStationBoard.h"
#include "tests/player/HubStage.h"

namespace {

struct OtherTables : HubStage {
    static constexpr int kPerson = 901, kCrate = 902, kHamlet = 903, kEngine = 904, kHere = 47;

    static void SetUpTestSuite() {
        HubStage::SetUpTestSuite();
        for (const char* list : {"ui/rgba4444_001.plist", "ui/rgb555a1_002.plist"}) frames::load(list);
        animations::load("ui/ani.plist");
        read({{"Goods", R"([901,"驫馬商人","",0,0,0,"",1,9],[902,"𠮷野Wi-Fi","",0,1,0,"",1,9])"},
              {"Station", R"([903,"漠河村","","",0,9,9,5,"","",0,0,1])"},
              {"Train", R"([904,"新星号","",1,1,0,9,9,9,9,0,0,0,0,4,4,"none.png","none.png",1,1,0,)"
                        R"(0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,1,1,0,0])"}});
    }
    static void TearDownTestSuite() {
        read({});
        HubStage::TearDownTestSuite();
    }
    /// The game's own tables with these rows at their ends.
    static void read(const std::map<std::string, std::string>& more) {
        StaticMgr::setReader([=, own = StaticMgr::readBelow(ASSETS)](const std::string& file) {
            std::string rows = own(file);
            for (const auto& [table, added] : more)
                if (file.ends_with("Static" + table + ".js"))
                    rows.replace(rows.rfind(']'), 1, "," + added + "]");
            return rows;
        });
        StaticMgr::ReInit();
        PosMgr::Reset();
    }

    static GoodsData goods(int type, int end, bool aboard = false) {
        return {{.GoodsID = SceneStationGoods::kMadeUp,
                 .GoodsTypeID = type,
                 .BeginStationID = kHere,
                 .EndStationID = end},
                {aboard ? GoodsPlace::Train : GoodsPlace::Station, kHere}};
    }
    template <class T>
    static T* show(T* node) {
        node->setPosition(400, 200);
        director::scene()->add(node);
        return node;
    }
};

TEST_F(OtherTables, GoodsWithoutAPictureStandOnTheirPlaceAndHaveTheirWholeName) {
    for (const int type : {kPerson, kCrate})
        for (const bool aboard : {false, true}) {
            auto* figure = show(make<SceneStationGoods>());
            figure->SetData(goods(type, 1, aboard));
            EXPECT_TRUE(reads(StaticMgr::GetGoods(type)->name));
            for (const GoodsAct act : {ACT_STAND, ACT_WAIT, ACT_WALK, ACT_JUMP}) {
                figure->SetAct(act);
                const Rect picture = figure->children().front()->box();
                EXPECT_NEAR(picture.centre().x, 0, 3) << type << " " << act;
                EXPECT_NEAR(picture.y, 0, 3) << type << " " << act;
            }
            figure->removeFromParent();
        }
}

TEST_F(OtherTables, ATrainWithoutAPictureHasPlacesForWhoeverGetsIn) {
    for (const PosTrain_t* places :
         {PosMgr::SharedPosMgr().GetStopTrainPos(kEngine), PosMgr::SharedPosMgr().GetRunTrainPos(kEngine)}) {
        ASSERT_TRUE(places);
        EXPECT_FALSE(places->passenger.empty());
        EXPECT_FALSE(places->cargo.empty());
    }
    const auto entry = [](int type, const char* driver) {
        return fmt("<key>t_%d_stop</key><dict><key>driver</key><string>%s</string></dict>", type, driver);
    };
    const PosMgr known(PValue::parse("<plist><dict><key>train</key><dict>" + entry(kEngine, "{9,-9}") +
                                     entry(607, "{1,-1}") + "</dict></dict></plist>"));
    EXPECT_EQ(known.GetStopTrainPos(kEngine)->driver, (Vec2{1, -1})) << "the places of the picture shown";
}

TEST_F(OtherTables, TheSmallestCitiesHaveABoard) {
    show(make<SceneStationBoard>(kHamlet));
    EXPECT_TRUE(reads("漠河村"));
    EXPECT_TRUE(reads("station_board1.png"));
}

TEST_F(OtherTables, ZoneCargoWithoutAnIconIsACrate) {
    show(make<SceneNaGoods>(999));
    EXPECT_TRUE(reads("c_88_stay.png"));
}

// A captain's own goods have the same ids on the way there and back.
TEST_F(OtherTables, OtherGoodsWithTheSameIdHaveAFigureOfTheirOwn) {
    auto* seats = show(make<Node>());
    GoodsFigures figures(seats);
    for (const auto& [type, end, picture] :
         {std::tuple(kCrate, 1, "c_88_stay.png"), {26, kHamlet, "c_26_stay.png"}}) {
        for (SceneStationGoods* figure : figures.show({goods(type, end, true)})) figure->setVisible(true);
        EXPECT_TRUE(reads(picture));
        EXPECT_TRUE(reads(StaticMgr::GetGoods(type)->name));
        EXPECT_TRUE(reads(StaticMgr::GetStation(end)->name));
        EXPECT_EQ(seats->children().size(), 1u);
    }
}

}  // namespace
