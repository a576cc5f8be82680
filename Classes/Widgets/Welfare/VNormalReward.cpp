/*
 * Shows one of three reward pages, which differ in banner, title and list of claims. The kind is
 * an index into RewardKinds, whose function builds the claims from the player's present state.
 * createFromCCB sets the kind and the list first, then fills the banner once and the rows for the
 * first time. Later changes of the model run only showRows, which builds all claims anew.
 */
#include "Classes/Widgets/Welfare/VNormalReward.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Widgets/Awards/ClaimList.h"
#include "Classes/Widgets/Prices/Spending.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

// The text under the key is parsed as a number, so it has to hold nothing else.
Amount diamondsOfFund(const char* key) {
    return JsonValue(MLanguage::remarks1_Of_StringServer(key)).toAmount();
}

// A step is due once it is open and its level is reached. With the player at level 25, a step of
// level 30 carries a note about the level. One of level 20 has no note, but while it isn't open it
// answers that the purchase comes first. The claims keep the pointer `kind`, so it has to be a
// literal or live as long as they do.
std::vector<Claim> claimsOfSteps(const std::vector<MExtraTask::Step>& steps, const char* kind, bool isOpen) {
    std::vector<Claim> claims;
    for (const MExtraTask::Step& step : steps) {
        const int level = step.level;
        const bool isReached = level <= MPlayerData::level();
        claims.push_back(
            {.caption = formatText(" LV  %1%", {level}),
             .note = isReached ? "" : MLanguage::getString("角色等级达到%1%级领取", {level}),
             .award = step.award,
             .state = isOpen && isReached ? Claim::Due : Claim::NotYet,
             .claim = [=](ForView<> claimed) { MActivity::get_activity_lj(claimed, level, kind); },
             .notYet = isReached ? "购买后领取" : "未达成"});
    }
    return claims;
}

std::vector<Claim> claimsOfFund() {
    // The fund's steps open only after the purchase, whatever the player's level.
    return claimsOfSteps(MExtraTask::fundData(), "cash", MPlayerData::getBuyCash() != 0);
}

// These are open from the start, so only the level holds them back.
std::vector<Claim> claimsOfLevelGifts() { return claimsOfSteps(MExtraTask::lvRewardData(), "present", true); }

std::vector<Claim> claimsOfLoginDays() {
    std::vector<Claim> claims;
    // The day's number is copied into the claim, as the callback runs long after this loop.
    for (const auto& [day, award] : MCheckIn::get_qiri_data())
        claims.push_back(
            {.caption = formatPrintf(MLanguage::getString("第%d天"), {day}),
             .note = formatPrintf(MLanguage::getString("登录%d天领取"), {day}),
             .award = award,
             .state = Claim::stateOf(MCheckIn::isLoginDayDue(day), MCheckIn::isLoginDayTaken(day)),
             .claim = [number = day](ForView<> claimed) { MCheckIn::loginAward(number, claimed); }});
    return claims;
}

// The second award of the second day, if that is a hero.
std::string heroOfSecondDay() {
    const std::vector<Element> awards = Element::elementsOfData(MCheckIn::awardOfLoginDay(2));
    // With a single award, or with something other than a hero in second place, the result is
    // empty and showBanner hides the hero button.
    return awards.size() > 1 && awards[1].type == Element::Card ? awards[1].id : "";
}

// By VNormalReward::Kind.
constexpr struct {
    // The rows have to keep the order of the kinds, since m_kind picks one without a check.
    const char *title, *picture;
    std::vector<Claim> (*claims)();
} RewardKinds[] = {
    {"", "ui/tasks/fund.png", claimsOfFund},
    {"达到对应等级即可领取相应礼包", "ui/tasks/gifts.png", claimsOfLevelGifts},
    {"新手七日登录奖励", "ui/tasks/gifts.png", claimsOfLoginDays},
};

}  // namespace

const ViewBindings<VNormalReward> VNormalReward::bindings = {
    {"m_pNodeTable", &VNormalReward::m_pNodeTable},
    {"m_pNodeGifts", &VNormalReward::m_pNodeGifts},
    {"m_pNodeBought", &VNormalReward::m_pNodeBought},
    {"m_pNodeEmpty", &VNormalReward::m_pNodeEmpty},
    {"m_pSpriteBanner", &VNormalReward::m_pSpriteBanner},
    {"m_pLabelTitle", &VNormalReward::m_pLabelTitle},
    {"m_pLableSpend", &VNormalReward::m_pLableSpend},
    {"m_pLableGetCoins", &VNormalReward::m_pLableGetCoins},
    {"m_pMenuItemBuy", &VNormalReward::m_pMenuItemBuy},
    {"m_pMenuItemHero", &VNormalReward::m_pMenuItemHero},
    {"onMenuBuy", &VNormalReward::onMenuBuy, PressSound{"money.mp3"}},
    {"onMenuZuheji", &VNormalReward::onMenuZuheji},
};

Ref<VNormalReward> VNormalReward::createFromCCB(Kind kind) {
    const Ref<VNormalReward> page = loadView<VNormalReward>("city_xdhd_normal.ccbi");
    // Without the node for the table there is nowhere to put the list, so callers have to be ready
    // for null.
    if (!page || !page->m_pNodeTable) return nullptr;
    // Both showBanner and showRows look up RewardKinds by this, and showRows also needs the list.
    page->m_kind = kind;
    page->m_list = ClaimList::on(*page->m_pNodeTable);
    page->showBanner();
    page->showRows();
    // The callback holds a plain pointer, as a Ref kept by the page itself would keep it alive for
    // good.
    page->followModel([self = page.get()] { self->showRows(); });
    return page;
}

void VNormalReward::showBanner() {
    const std::string diamonds = MLanguage::getString("钻石");
    at(m_pSpriteBanner).picture(RewardKinds[m_kind].picture);
    // The fund's title is empty in the table, and its label is hidden as well.
    at(m_pLabelTitle).visible(m_kind != Fund).text(MLanguage::getString(RewardKinds[m_kind].title));
    at(m_pMenuItemHero).visible(m_kind == LoginDays && !heroOfSecondDay().empty());
    at(m_pNodeGifts).visible(m_kind == Fund);
    // "cash" is the price, the same value that onMenuBuy charges, and "cash1" is what the page
    // says comes back.
    at(m_pLableSpend).text(std::to_string(diamondsOfFund("cash")) + diamonds);
    at(m_pLableGetCoins).text(std::to_string(diamondsOfFund("cash1")) + diamonds);
    playEffect(m_pMenuItemBuy, {.folder = "download/animates/button/",
                                .name = "buy",
                                .place = {110, 36},
                                .pause = 3,
                                .loops = true});
}

void VNormalReward::showRows() {
    // The button and the "bought" mark exclude each other, and both are set on each refresh, so a
    // purchase swaps them.
    at(m_pMenuItemBuy).visible(MPlayerData::getBuyCash() == 0);
    at(m_pNodeBought).visible(MPlayerData::getBuyCash() != 0);
    std::vector<Claim> claims = RewardKinds[m_kind].claims();
    // Has to be asked before the claims are moved into the list.
    at(m_pNodeEmpty).visible(claims.empty());
    m_list->show(std::move(claims));
}

void VNormalReward::onMenuBuy() {
    // Read again at the press, so that the question and the charge use one and the same number.
    const Amount price = diamondsOfFund("cash");
    spendDiamonds({.price = price,
                   .question = formatPrintf(MLanguage::getString("您确定要消耗%d钻石购买礼金吗？"), {price}),
                   .place = "礼金",
                   .reason = "购买礼金",
                   .asksFirst = true},
                  MActivity::buy_activity_lj);
}

void VNormalReward::onMenuZuheji() {
    // The button is visible only when there is such a hero, so the id isn't empty here.
    MHero::instance()->showHeroDetailOfId(heroOfSecondDay(), JsonValue::object({{"combination", true}}));
}
