#include "ui/main/AwardTipsListUI.h"

#include <optional>

#include "engine/Director.h"
#include "staticdata/FuncNames.h"
#include "text/AwardTipsCellRenderer.h"
#include "text/AwardTipsListUI.h"
#include "widgets/Icons.h"

namespace text = texts::AwardTipsCellRenderer;

namespace {

constexpr float kPicture = 36;

using Award = CGAwardGettedListElement;

std::string train(int type) { return orEmpty(StaticMgr::GetTrain(type)).name; }
std::string part(int type) { return orEmpty(StaticMgr::GetPart(type)).name; }
std::string captain(int type) { return orEmpty(StaticMgr::GetCapTain(type)).name; }
std::string building(int type) { return orEmpty(StaticMgr::GetStaticZoneBuildShowBean(type)).name; }
std::string cargo(int type) { return orEmpty(StaticMgr::GetStaticNaCargoBean(type)).name; }

struct Kind {
    int bag;
    const char* picture;
    Phrase<'s'> counted;  // with the amount; none: "name×amount"
    std::string (*name)(int type) = nullptr;
    Color color = kGold;
    Phrase<> title{};  // stands alone below name and amount
};
constexpr Kind kKinds[] = {
    {BagType_Train, "train_icon.png", {}, train},
    {BagType_Part, "train_icon.png", {}, part, kLightRed},
    {BagType_Token, "diangjuanicon.png", text::tokens, nullptr, kLightBlue},
    {BagType_Token_By_Srcext, "diangjuanicon.png", text::tokens, nullptr, kLightBlue},
    {BagType_Exp, "small_experience_star.png", text::experience, nullptr, kWhite},
    {BagType_Gold, "jingbidonghua.png", text::gold},
    {BagType_Love, "xing.png", text::hearts},
    {BagType_Gem, "56baoshi.png", text::gems},
    {BagType_Gem_By_Srcext, "56baoshi.png", text::gems},
    {BagType_PowerStorage, "40dcb.png", text::batteries},
    {BagType_Capt, "seat.png", {}, captain},
    {BagType_Crystal0, "crystal.png", text::crystals},
    {BagType_Crystal_By_Srcext, "crystal.png", text::crystals},
    {BagType_Red, "", text::fame},
    {BagType_LuckyScore, "", text::luckyScore},
    {BagType_LuckyScore_By_Srcext, "", text::luckyScore},
    {BagType_AllianceHonor, "honour.png", text::honour},
    {BAGTYPE_SPEAKER, "", text::speakers},
    {BagType_MoneyScore, "", text::spendingScore},
    {BagType_Coupon, "coupon.png", text::coupons},
    {BagType_TaskAlliance, "", text::allianceTaskScore},
    {BagType_Na_BuildingDrawing, "na_BuildReward.png", {}, building, kGold, text::buildingDrawing},
    {BagType_Na_TrainDrawing, "na_CarriageReward.png", {}, train, kGold, text::trainDrawing},
    {BagType_Na_Equip, "", {}, Func::getEquipName},
    {BagType_Na_GreenCrystal, "emerald.png", text::greenCrystals},
    {BagType_Na_Cargo, "", {}, cargo},
    {BagType_Na_EquipMaterial, "", text::equipMaterial},
};

/// Group level, carriages and zone carriages of a train, two digits each.
std::string trainFields(int data) {
    std::string all;
    const std::pair<Phrase<'d'>, int> fields[] = {{text::groupLevel, data % 100},
                                                  {text::carriages, data / 100 % 100},
                                                  {text::zoneCarriages, data / 10000}};
    for (const auto& [field, value] : fields)
        if (value >= 1) all += (all.empty() ? "" : " ") + field(value);
    return all;
}

struct AwardCell : BoardCell<Award> {
    void show(int, const Award* award) override {
        if (!award) return;
        panel({}, "award_row.png", {430, 42}, {10, 10, 20, 20}, 0);
        createAwardCard(*this, {-198, 0}, *award);
    }
};

}  // namespace

void createAwardCard(Board& on, Vec2 at, const CGAwardGettedListElement& award, float width) {
    const auto* kind = std::ranges::find(kKinds, award.BagId, &Kind::bag);
    if (kind == std::end(kKinds)) return;
    const std::string amount = BigNum::toGameStr(award.GetNumber);
    std::string line, above;
    if (kind->name) {
        const std::string name = kind->name(award.ItemTypeId);
        const bool counted = award.GetNumber >= BigNum(0) || kind->bag == BagType_Train;
        line = kind->bag == BagType_Na_Equip ? text::namedAmount(name, amount)
               : counted                     ? name + "×" + amount
                                             : name;
        if (kind->title) above = std::exchange(line, kind->title());
        if (kind->bag == BagType_Train) above = trainFields(award.Data0);
    } else {
        line = kind->counted(amount);
    }

    if (*kind->picture) {
        Sprite* picture = on.picture(at + Vec2{10, 0}, kind->picture);
        picture->setScale(kPicture / picture->size().h);
    }
    const bool two = !above.empty();
    const auto write = [&](float y, const std::string& words, Color color) {
        return on.line(at + Vec2{34, y}, words, width,
                       {.size = two ? 16.0f : 20, .color = color, .stroke = 2, .font = FN_HAIBAO});
    };
    MyLabelTTF* main = write(two ? -10 : 0, line, kind->color);
    if (kind->bag == BagType_Train) Func::setTrainGroupLevelText(main, award.Data0);
    if (two) write(10, above, kGold);
}

const StaticAwardBean* firstAward(int group) {
    const auto* rows = StaticMgr::GetAwardVecByGroupId(group);
    return rows && !rows->m_vec.empty() ? rows->m_vec.front() : nullptr;
}

void createAwardCards(Board& on, Vec2 at, int group) {
    constexpr size_t kMost = 4;
    const auto& rows = orEmpty(StaticMgr::GetAwardVecByGroupId(group)).m_vec;
    for (size_t i = 0; i < std::min(rows.size(), kMost); ++i) {
        Board card(on.put(make<Node>(), at + Vec2{i % 2 * 182.f, i / 2 * -31.f}));
        card.node()->setScale(0.85f);
        card.panel({88, 0}, "award_row.png", {204, 34}, {10, 10, 20, 20});
        createAwardCard(card, {},
                        {.BagId = rows[i]->itemType,
                         .ItemTypeId = rows[i]->item,
                         .GetNumber = BigNum(rows[i]->amount),
                         .Data0 = rows[i]->extra},
                        150);
    }
}

void AwardTipsListUI::build() {
    // On a low screen it stands lower, below the announcement that often comes with it.
    constexpr float kStripEnd = 186, kOverMiddle = 134;
    setY(std::min(0.f, SCR_H2 - kStripEnd - kOverMiddle * SCR_SCALE));
    const Vec2 middle{480, 330};
    ground(middle, "pic/reward_ui.png");
    button({717, 420}, Look::Close, "", [this] { close(); });
    title_ = label({478, 435}, texts::AwardTipsListUI::congratulations(),
                   {.size = 30, .color = kGold, .stroke = 1, .font = FN_HAIBAO});
    list_ = pagedList({480, 309}, 4, 1, {422, 47}, [] { return make<AwardCell>(); },
                      {.previous = {247, 291.5f},
                       .next = {713, 291.5f},
                       .counter = {480, 198},
                       .drawEmptyCells = true,
                       .arrowScale = 0.5f});
}

void AwardTipsListUI::refresh() {
    const AwardData::Group& group = hub().awards.GetAgleVec();
    title_->SetString(Func::GetAwardSourceName(group.source) + texts::AwardTipsListUI::afterSource());
    list_->SetData(group.items);
}
