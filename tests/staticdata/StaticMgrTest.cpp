/*
 * Feeds small handwritten JSON tables to StaticMgr through a replaceable reader and checks the
 * rows, texts and Func results that come out. The tables are shared static state, so a test that
 * looks something up first sets its own reader and then calls init and ReInit; a table it doesn't
 * name reads as an empty text. Wide rows are filled up by a helper that needs only the cells that
 * matter, and another pulls a single member out of many rows for comparison. The KeyVector test
 * stands apart and needs no tables.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/Constants.h"
#include "foundation/Phrase.h"
#include "staticdata/FuncFormulas.h"
#include "staticdata/FuncNames.h"
#include "staticdata/StaticMgr.h"

namespace {

using testing::ElementsAre;

// Loads the given tables and texts and nothing else.
void load(const std::map<std::string, std::string>& files) {
    // The files are captured by value because the reader stays set after this function returns.
    StaticMgr::setReader([files](const std::string& path) {
        // Cuts the path after its first slash, so folders below that stay part of the key, as in
        // "lang/cn/Func.js".
        const auto file = files.find(path.substr(path.find('/') + 1));
        return file == files.end() ? "" : file->second;
    });
    StaticMgr::init();
    StaticMgr::ReInit();
}

// Takes any container of row pointers, a table's m_vec as well as a plain vector. The container
// must not be null, so a lookup that can fail has to be checked first.
template <class Rows>
std::vector<int> column(const Rows* rows, auto member) {
    std::vector<int> values;
    for (const auto* row : *rows) values.push_back(row->*member);
    return values;
}

// The row of a table, with zeros and empty texts where nothing is said.
std::string row(std::string_view types, std::map<int, std::string> values) {
    // Cells are put in as they are, so a text value must bring its own quotes. For types "is" and
    // {{0, "4"}} the result is [4,""].
    std::string out;
    for (size_t i = 0; i < types.size(); ++i) {
        const auto value = values.find(static_cast<int>(i));
        out += (i ? "," : "[") + (value != values.end() ? value->second : types[i] == 's' ? "\"\"" : "0");
    }
    return out + "]";
}

TEST(StaticMgr, FindsRowsByKeyAndInOrder) {
    load({{"StaticVip.js", "[[1,10],[2,20],[1,30]]"},
          {"StaticSysOpen.js", R"([[1,5,"车\n站"],[2,6,"b"],[3,5,"c"]])"}});
    // Key 1 occurs twice: the lookup by key gives the later row, while m_vec keeps both in file
    // order.
    EXPECT_EQ(StaticMgr::GetVip(1)->total, 30);
    EXPECT_EQ(StaticMgr::GetVip(3), nullptr);
    EXPECT_THAT(column(&StaticMgr::GetVipVec()->m_vec, &StaticVipBean::total), ElementsAre(10, 20, 30));
    // A table without a file is an empty list and not null, so callers may loop over it unchecked.
    EXPECT_TRUE(StaticMgr::GetTrainVec()->m_vec.empty());
    EXPECT_THAT(Func::GetLevelNewSys(5), ElementsAre("车\n站", "c"));
    // orEmpty turns a failed lookup into a row of zeros and empty texts.
    EXPECT_EQ(orEmpty(StaticMgr::GetVip(3)).total, 0);
    EXPECT_EQ(orEmpty(StaticMgr::GetTrain(3)).name, "");
}

TEST(StaticMgr, SkipsWhatIsDamaged) {
    // Only rows 1 and 6 survive. The others are too short, no array, or hold a text, a fraction or
    // a number beyond int where an int belongs; cells past the expected ones do no harm.
    load({{"StaticVip.js", R"([[1,10],[2],"x",[3,"30"],[4,5000000000],[5,1.5],{"a":1},[6,60,"more"],null])"},
          {"StaticPart.js", "[[1,"},
          {"StaticGoods.js", R"({"a":[]})"},
          {"StaticEvent.js", std::string(1000000, '[')},
          {"StaticTaskGiftShop.js", R"([[1,"t",2,5000000000,3]])"},
          {"StaticPos.js", "[[[1,2],[3]],7,[[5,6]]]"},
          {"lang/cn/Func.js", R"([[1,"a"],[1],[2,3]])"}});
    EXPECT_THAT(column(&StaticMgr::GetVipVec()->m_vec, &StaticVipBean::level), ElementsAre(1, 6));
    EXPECT_EQ(StaticMgr::GetPart(1), nullptr);
    EXPECT_TRUE(StaticMgr::GetGoodsVec()->m_vec.empty());
    // The same 5000000000 that costs a StaticVip row its place fits here, since price is wider
    // than an int.
    EXPECT_EQ(StaticMgr::GetTaskGiftShopBean(1)->price, 5000000000);
    // The outer places choose the list, so a damaged one must not move those behind it. The first
    // list loses [3] and keeps y = 2, the 7 in second place gives an empty list, the third still
    // gives x = 5, and the absent fourth is empty.
    EXPECT_THAT(column(StaticMgr::GetPosVipAwardVec(), &StaticPosBean::y), ElementsAre(2));
    EXPECT_TRUE(StaticMgr::GetPosAllianceTaskTrain()->empty());
    EXPECT_THAT(column(StaticMgr::GetPosAllianceTaskToken(), &StaticPosBean::x), ElementsAre(5));
    EXPECT_TRUE(StaticMgr::GetPosAllianceTaskCrystal()->empty());
    EXPECT_EQ(StaticMgr::GetLangStr("Func", 1), "a");
    EXPECT_EQ(StaticMgr::GetLangStr("Func", 2), "");
}

TEST(StaticMgr, KeepsReplacedRowsAlive) {
    load({{"StaticSysOpen.js", R"([[1,5,"old"]])"}});
    // Callers may hold a row across a reload, so loading again must leave old rows readable; only
    // new lookups see the new text.
    const auto* old = StaticMgr::GetSysOpenVec()->m_vec[0];
    load({{"StaticSysOpen.js", R"([[1,5,"new"]])"}});
    EXPECT_EQ(old->name, "old");
    EXPECT_EQ(StaticMgr::GetSysOpenVec()->m_vec[0]->name, "new");
}

// What doesn't fit a text's placeholders doesn't compile.
static_assert(std::invocable<Phrase<'s', 'd'>, int, BigNum>);
// One argument is too few for two placeholders.
static_assert(!std::invocable<Phrase<'s', 'd'>, std::string>);
// A 'd' takes numbers only, while an 's' also takes a number, as the int above shows.
static_assert(!std::invocable<Phrase<'d'>, std::string> && !std::invocable<Phrase<'d'>, const char*>);
static_assert(!std::invocable<Phrase<>, int>);

TEST(StaticMgr, Texts) {
    load({{"lang/cn/GamePlayer.js", R"([[3,"a"],[1,"%s: %d"],[3,"b"],[4,"100%"]])"},
          {"lang/cn/Nobody.js", R"([[1,"x"]])"}});
    EXPECT_EQ(Phrase<>("GamePlayer", 3)(), "b");  // the last one counts
    EXPECT_EQ((Phrase<'s', 'd'>("GamePlayer", 1)("n", 5)), "n: 5");
    // A phrase without placeholders gives its text unformatted, so a lone percent sign stays.
    EXPECT_EQ(Phrase<>("GamePlayer", 4)(), "100%");
    // Capturing has to begin before the first lookup, because a lacking text is logged once and
    // the second round stays silent.
    testing::internal::CaptureStderr();
    for (int times = 0; times < 2; ++times) EXPECT_EQ(Phrase<>("GamePlayer", 2)(), "");
    const std::string logged = testing::internal::GetCapturedStderr();
    EXPECT_NE(logged.find("GamePlayer.js lacks text 2"), logged.npos);
    EXPECT_EQ(std::ranges::count(logged, '\n'), 1);
    // The reader does offer Nobody.js, yet its text isn't found: having a file is not enough for
    // its name to be known.
    EXPECT_EQ(Phrase<>("Nobody", 1)(), "");
}

TEST(StaticMgr, WhatADownloadedFileLacksIsSaidInTheGamesOwnWords) {
    const auto own = [](const std::string&) { return R"([[1,"own"],[2,"new"],[3,"asks"]])"; };
    // The downloaded text wins where it is usable. An empty text, as for 3, and a wrong type, as
    // the 7 for 2, count as lacking and fall back singly; a broken or empty file falls back as a
    // whole.
    for (const std::string file :
         {R"([[1,"theirs"],[3,""],[4,"more"]])", R"([[1,"theirs"],[2,7]])", "[[1,", ""}) {
        StaticMgr::setReader([&](const std::string&) { return file; }, own);
        StaticMgr::init();
        StaticMgr::ReInit();
        // Among these four files, just the two that parse end in "]]".
        const bool read = file.ends_with("]]");
        EXPECT_EQ(StaticMgr::GetLangStr("GamePlayer", 1), read ? "theirs" : "own") << file;
        EXPECT_EQ(StaticMgr::GetLangStr("GamePlayer", 2), "new") << file;
        EXPECT_EQ(StaticMgr::GetLangStr("GamePlayer", 3), "asks") << file;
    }
}

TEST(StaticMgr, GroupsAndKeysOfTwoNumbers) {
    load({{"StaticAward.js", "[" + row("iiiiiissi", {{0, "10"}}) + "," + row("iiiiiissi", {{0, "11"}}) + "," +
                                 row("iiiiiissi", {{0, "10"}, {8, "5"}}) + "]"},
          {"StaticMuseumTrain.js", "[[12003,0,0,0,0],[12001,0,0,0,0]]"},
          {"StaticBlackmarket.js", "[[3,77,1,0,0,0,0]]"},
          {"StaticInvest.js", "[[1203,1,0,0]]"},
          {"StaticSevenDays.js", "[[1,1,0],[1,2,0]]"},
          {"StaticDailyCity.js", R"([[0,5,"a"],[2,5,"b"],[1,5,"c"]])"},
          {"StaticAchieveCost.js", "[[705,1,2,3,4]]"},
          {"StaticNaEquipProp.js", R"([[4,2,0,0,0,0,"",""]])"},
          {"StaticAllianceTaskTrain.js", "[[1,3,0,0],[2,1,0,0],[3,3,0,0],[4,2,0,0]]"},
          {"StaticNaHelp.js", R"([[5,"a"],[2,"b"],[5,"c"]])"},
          {"StaticNaCargoProduce.js", "[[7,1,1],[7,2,2],[3,1,3]]"},
          {"StaticToplistScoreAward.js", "[" + row("iissssssssssssssssssssss", {{0, "4"}, {1, "2"}}) + "]"},
          {"StaticJinhuaLv.js", "[[8,40]]"},
          {"StaticMuseumClient.js", R"([[1,"a","b"]])"}});
    const auto* awards = StaticMgr::GetAwardVecByGroupId(10);
    EXPECT_THAT(column(&awards->m_vec, &StaticAwardBean::extra), ElementsAre(0, 5));
    // The key is 2 because the row is third in the file, although it is only the second of group
    // 10.
    EXPECT_EQ(awards->m_map.at(2)->extra, 5);  // by place in the whole table
    // An unknown award group gives an empty list, whereas an unknown black market below gives
    // null.
    EXPECT_TRUE(StaticMgr::GetAwardVecByGroupId(12)->m_vec.empty());

    // The id 12003 is split into group 12 and element 3, but an invest row, 1203, is grouped under
    // 12 and still keyed by its whole id.
    EXPECT_EQ(StaticMgr::GetMuseumElement(12)->m_map.at(3)->id, 12003);
    EXPECT_EQ(StaticMgr::GetBlackmarketMap(3)->m_map.at(77)->currency, 1);
    EXPECT_EQ(StaticMgr::GetBlackmarketMap(4), nullptr);
    EXPECT_EQ(StaticMgr::GetInvest(12)->m_map.at(1203)->plan, 1);
    EXPECT_THAT(column(&StaticMgr::GetSevenDaysVec(1)->m_vec, &StaticSevenDaysBean::day), ElementsAre(1, 2));
    // The second argument is matched against the first column and isn't a place: place 2 would be
    // "c".
    EXPECT_EQ(StaticMgr::GetDailyCity(5, 2)->text, "b");
    EXPECT_EQ(StaticMgr::GetDailyCity(5, 1)->text, "c");
    // The two numbers are given in the reverse of their order in the key: 705 is 7 and 5.
    EXPECT_EQ(StaticMgr::GetAchieveCostBean(5, 7)->groups, 1);
    EXPECT_NE(StaticMgr::GetNaEquipPropBean(4, 2), nullptr);
    EXPECT_THAT(*StaticMgr::GetAllianceTasklineVec(), ElementsAre(3, 1, 2));
    EXPECT_THAT(*StaticMgr::GetStaticNaHelpIdxVec(), ElementsAre(5, 2));
    EXPECT_EQ(StaticMgr::GetStaticNaHelpVec(5)->back()->picture, "c");
    // One row is left per product, ordered by product and not by file: product 3 with amount 3,
    // then product 7 with the amount 2 of its second row.
    EXPECT_THAT(column(StaticMgr::GetNaCargoProduceProductVec(), &StaticNaCargoProduceBean::amount),
                ElementsAre(3, 2));
    EXPECT_TRUE(StaticMgr::GetToplistScoreAwardMap()->contains("4_2"));
    EXPECT_EQ(StaticMgr::GetJinhuaMaxLv(8), 40);
    EXPECT_EQ(StaticMgr::GetJinhuaMaxLv(9), 0);
    // Looked up by place from 0, not by id, so 1 finds nothing though a row with id 1 exists.
    EXPECT_EQ(StaticMgr::GetMuseumClient(0)->id, 1);
    EXPECT_EQ(StaticMgr::GetMuseumClient(1), nullptr);
}

TEST(StaticMgr, LevelsOfZoneBuildings) {
    load({{"StaticNaBuildingLevelCost.js", "[[1,0,0,0],[30,0,0,0],[5,0,0,0],[10012,0,0,0],[20007,0,0,0]]"},
          {"StaticNaBuildingLevelEff.js",
           "[[300100010,1,0,1],[300110020,1,0,2],[300110020,2,0,3],[400010099,1,0,4]]"},
          {"StaticNaBuildingLevelNeed.js", "[[30006,1,0,0]]"},
          {"StaticNaCargo.js", R"([[1,101,0,"",0,2,0],[2,102,0,"",0,0,0],[3,103,0,"",0,2,0]])"}});
    // The highest level counts, not the last one listed: 30 comes before 5. Keys from 10000 up
    // belong to other kinds, so 10012 is level 12 of the kind asked for with true.
    EXPECT_EQ(StaticMgr::getStaticNabuildMaxLv(false), 30);
    EXPECT_EQ(StaticMgr::getStaticNabuildMaxLv(true), 12);
    EXPECT_EQ(StaticMgr::GetStaticNaBuildingLevelCostBeanVec(0, 5)->size(), 1u);
    EXPECT_EQ(StaticMgr::GetStaticNaBuildingLevelNeedBeanVec(3, 6)->size(), 1u);
    const auto effects = [](int building, int level) {
        const auto rows = StaticMgr::GetStaticNaBuildingLevelEffVec(building, level);
        return column(&rows, &StaticNaBuildingLevelEffBean::value);
    };
    // An effect key holds the building and then two levels of four digits: 300110020 is building 3
    // from level 11 to 20, both included. So level 20 finds two rows and level 21 none.
    EXPECT_THAT(effects(3, 10), ElementsAre(1));
    EXPECT_THAT(effects(3, 20), ElementsAre(2, 3));
    EXPECT_THAT(effects(3, 21), ElementsAre());
    EXPECT_THAT(effects(5, 10), ElementsAre());
    // The third argument picks among the rows that cover level 15 by their second column.
    EXPECT_EQ(StaticMgr::GetStaticNaBuildingLevelEffBean(3, 15, 2)->value, 3);
    EXPECT_EQ(StaticMgr::GetStaticNaBuildingLevelEffBean(3, 15, 9), nullptr);
    // Rows 101 and 103 both carry 2, and the later one is given. Row 102 carries 0, but 0 is not
    // matched against it and gives 0 back.
    EXPECT_EQ(StaticMgr::GetCangKuCargoType(2), 103);
    EXPECT_EQ(StaticMgr::GetCangKuCargoType(0), 0);
}

TEST(KeyVector, KeepsEveryElementInOrder) {
    int a = 1, b = 2;
    KeyVector<int> list;
    list.Add(5, &a);
    list.Add(5, &b);
    // Remove gives back what the key points to now, the element added last, and drops the key with
    // it. The earlier element stays in m_vec but can't be reached by key any more, so the second
    // Remove gives null. Nothing is deleted, as the elements here are local variables.
    EXPECT_EQ(list.Remove(5), &b);
    EXPECT_THAT(list.m_vec, ElementsAre(&a));
    EXPECT_TRUE(list.m_map.empty());
    EXPECT_EQ(list.Remove(5), nullptr);
}

TEST(Func, WordsForCodes) {
    // Each text is its own number, so a result shows which text was chosen. Texts 78 to 91 also
    // get placeholders for the values put into them.
    std::string texts = "[";
    for (int i = 0; i < 120; ++i)
        texts += fmt("%s[%d,\"%d%s\"]", i ? "," : "", i, i,
                     i >= 79 && i <= 91 ? " %s %s"
                     : i == 78          ? " %d"
                                        : "");
    load({{"lang/cn/Func.js", texts + "]"}, {"StaticTrainGrouptypeName.js", R"([[6,"steam"]])"}});
    // A result can nest texts: "84 75 12" is text 84 filled with text 75 and the value, whereas
    // group 6 takes its name "steam" from the table. Types 16, 19 and 20 show the value in
    // hundredths, so 105 becomes 1.05. An equipment value of 12345 reads as 123.45% or, with 1 as
    // the third argument, stops at 100%.
    const std::pair<std::string, const char*> cases[] = {
        {Func::GetAwardSourceName(AWARD_SOURCE_ALLIANCE), "10"},
        {Func::GetAwardSourceName(AWARD_SOURCE_STATION_FIGHT), "32"},
        {Func::GetAwardSourceName(AWARD_SOURCE_AllianceOvosingle), "52"},
        {Func::GetAwardSourceName(AWARD_SOURCE_SvGroupBuy), "114"},
        {Func::GetAwardSourceName(AWARD_SOURCE_TRAIN_UPGRADE), "9"},
        {Func::GetStringByBagID(BagType_Crystal_By_Srcext), "66"},
        {Func::GetStringByBagID(99), ""},
        {Func::getCountryStr(3), "77"},
        {Func::getCountryStr(-1), "9"},
        {Func::getAchieveEffStr(2, 0, 1), "9"},
        {Func::getAchieveEffStr(3, 0, 12), "78 12"},
        {Func::getAchieveEffStr(4, 6, 12), "79 steam 12"},
        {Func::getAchieveEffStr(12, 1, 12), "84 75 12"},
        {Func::getAchieveEffStr(16, 1, 105), "88 75 1.05"},
        {Func::getAchieveEffStr(19, 6, 150), "91 steam 1.50"},
        {Func::getAchieveEffStr(20, 0, 150), "91 74 1.50"},
        {Func::getAchieveTipStr(12, true), "(+12)"},
        {Func::getAchieveTipStr(0, true), ""},
        {Func::getEquipName(3), "105"},
        {Func::getEquipEffValueStr("x", 1, 2, 12345), "x123.45%"},
        {Func::getEquipEffValueStr("x", 1, 1, 12345), "x100%"},
    };
    for (const auto& [shown, expected] : cases) EXPECT_EQ(shown, expected);
    // The 1 and 2 passed in tell which argument comes back: type 19 gives the first of them, types
    // 2 and 21 the second, type 3 neither.
    EXPECT_EQ(Func::getAchieveEffType(3, 1, 2), 0);
    EXPECT_EQ(Func::getAchieveEffType(2, 1, 2), 2);
    EXPECT_EQ(Func::getAchieveEffType(21, 1, 2), 2);
    EXPECT_EQ(Func::getAchieveEffType(19, 1, 2), 1);
}

TEST(Func, Formulas) {
    const auto station = [](const char* id, const char* size, const char* x, const char* y, const char* six) {
        return row("isssiiiissiii", {{0, id}, {4, size}, {5, x}, {6, y}, {7, "50"}, {10, six}});
    };
    load({{"StaticStation.js", "[" + station("1", "1", "0", "0", "0") + "," +
                                   station("2", "3", "3", "4", "0") + "," +
                                   station("3", "3", "-3", "0", "1") + "]"},
          {"StaticPart.js", R"([[5,"",0,0,0,0,9,0]])"},
          {"StaticTrain.js", "[" +
                                 row("issiiiiiiiiiiiiissiiiiiiiiiiiiiiiiiiiiiiiiii",
                                     {{0, "1"}, {14, "1205"}, {22, "1"}, {33, "5"}}) +
                                 "]"},
          {"StaticProvince.js", R"([[1,"",1,2,3,4,0],[2,"",1,2,5,6,0]])"}});
    // Stations 1 and 2 lie at (0,0) and (3,4), which makes 5; an unknown station gives 0.
    EXPECT_EQ(Func::GetStationDistanceByID(1, 2), 5);
    EXPECT_EQ(Func::GetStationDistanceByID(1, 9), 0);
    // Compares 45 degrees four times over with 180, so the test doesn't depend on the unit of the
    // angle.
    EXPECT_DOUBLE_EQ(Func::GetAngle(1, 1, 0, 0) * 4, Func::GetAngle(-1, 0, 0, 0));
    EXPECT_EQ(Func::GetAngle(0, -5, 0, 0), Func::GetAngle(0, 5, 0, 0));

    EXPECT_EQ(Func::GetRunTime(160, 100, 0), 720000);
    // A zero as the second argument must still give a usable, very long time.
    EXPECT_GT(Func::GetRunTime(160, 0, 0), ONE_DAY);
    EXPECT_EQ(Func::GetFlyTime(160, 100, 0, 5000), 1080000);
    EXPECT_EQ(Func::GetPowerUseByTm(119000), 1);
    // The second unit is due at exactly 120000, not after it.
    EXPECT_EQ(Func::GetPowerUseByTm(120000), 2);
    EXPECT_EQ(Func::GetTrainAccToken(1, 4, 99, 1000, 2000, 1000), 100);  // just departed
    EXPECT_EQ(Func::GetTrainAccToken(1, 4, 99, 1000, 2000, 2500), 1);    // there
    // Start and end are the same here, so there is no span to divide by; the price is the least
    // one, as after arrival.
    EXPECT_EQ(Func::GetTrainAccToken(1, 4, 99, 1000, 1000, 1000), 1);

    EXPECT_EQ(Func::GetBuyStationGold(1), 6000);
    EXPECT_EQ(Func::GetBuyStationGold(2), 18000);
    // Stations 2 and 3 both have size 3, three times the 6000 of size 1; station 3, with the 1 in
    // its tenth cell counted from 0, costs six times as much again.
    EXPECT_EQ(Func::GetBuyStationGold(3), 108000);
    EXPECT_EQ(Func::GetBuyStationGold(9), 0);
    EXPECT_EQ(Func::GetStationSoldGold(1, 3), 18000);
    EXPECT_EQ(Func::GetStationUpgradeMoney(1, 3), 24000);
    // Goes through two tables: the train's row names part 5, and that part's row holds the 9.
    EXPECT_EQ(Func::GetTrainPartToken(1), 9);
    EXPECT_EQ(Func::GetPartSoldGold(5), 1000);
    // An unknown part gives -1, unlike an unknown station, which gives 0.
    EXPECT_EQ(Func::GetPartSoldGold(6), -1);
    EXPECT_EQ(Func::GetNextPlaceGold(3), 1050);
    EXPECT_EQ(Func::GetNextPlaceGold(2), 0);
    EXPECT_EQ(Func::getChaoZaiMut(1), 0.005);
    EXPECT_EQ(Func::getChaoZaiCost(2, 1), BigNum("0.01005") * 2 * 18339200);

    const auto* train = StaticMgr::GetTrain(1);
    // The cell 1205 holds two numbers, 12 and 5: the first function adds them to 17, the second
    // gives the 5 alone.
    EXPECT_EQ(Func::getPersionSit(train), 17);
    EXPECT_EQ(Func::getPersionSitShow(train), 5);
    EXPECT_EQ(Func::GetLevelTrainNum(11), 1);
    EXPECT_EQ(Func::GetLevelTrainNum(10), 0);
    // A province must hold both numbers, in either order. 2 is in both rows, so 6 decides for the
    // second; 4 and 5 lie in different rows, which gives null.
    EXPECT_EQ(Func::GetStartProvince(6, 2, 1)->id, 2);
    EXPECT_EQ(Func::GetStartProvince(4, 5, 1), nullptr);
}

}  // namespace
