/*
 * Fills the top bar from the player's data. Entering sets the two balances outright, and each
 * revalidate() lets them count on to the new amounts and brings the portrait, name, level and
 * offers up to date. The glitter on the offer buttons is a tagged child effect, and whether that
 * child exists is the only record of its state.
 */
#include "Classes/Modules/Town/City/VWCityHead.h"

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Widgets/Bars/VWHeadBP.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/CCLabelCountTo.h"

namespace {

// True when that is a change.
bool setGlittering(Node& button, const char* animation, bool glitters) {
    constexpr int GlitterTag = 327;
    // Repeated calls with the same wish end here, so a refresh neither restarts the running effect
    // nor lays a second one over it. The tag must stay unique among the button's children.
    if (glitters == (button.child(GlitterTag) != nullptr)) return false;
    if (glitters)
        playEffect(&button, {.folder = "download/animates/vip/",
                             .name = animation,
                             .place = button.size().at({0.5f, 0.5f}),
                             .blend = LightBlend,
                             .loops = true,
                             .z = 1,
                             .tag = GlitterTag});
    else
        button.removeChild(GlitterTag);
    return true;
}

}  // namespace

const ViewBindings<VWCityHead> VWCityHead::bindings = {
    {"m_pSpriteLeader", &VWCityHead::m_pSpriteLeader},
    {"m_pSpriteLevel", &VWCityHead::m_pSpriteLevel},
    {"m_pLabelLevel", &VWCityHead::m_pLabelLevel},
    {"m_pLabelName", &VWCityHead::m_pLabelName},
    {"m_pLableVip", &VWCityHead::m_pLableVip},
    {"m_pLabelGold", &VWCityHead::m_pLabelGold},
    {"m_pLabelCoin", &VWCityHead::m_pLabelCoin},
    {"m_pMenuItemVip", &VWCityHead::m_pMenuItemVip},
    {"m_pMenuItemPay", &VWCityHead::m_pMenuItemPay},
    {"m_pWHeadBP", &VWCityHead::m_pWHeadBP},
    {"m_pWMenu", &VWCityHead::m_pWMenu},
    {"onMenuCZ", &VWCityHead::onMenuCZ},
    {"onMenuVIp_TM", &VWCityHead::onMenuVIp_TM},
};

Ref<VWCityHead> VWCityHead::createFromCCB() { return loadView<VWCityHead>("city_head.ccbi"); }

void VWCityHead::onLoaded() {
    m_pWMenu->setCityVisible(false);
    m_pWHeadBP->setBPShow(false);
}

void VWCityHead::onEnter() {
    VWidget::onEnter();
    // Set without counting, so that the bar opens with the true amounts; revalidate() counts from
    // these.
    at(m_pLabelGold).text(MPlayerData::gold());
    at(m_pLabelCoin).text(MPlayerData::coin());
}

void VWCityHead::revalidate() {
    countTo(m_pLabelGold, MPlayerData::gold());
    countTo(m_pLabelCoin, MPlayerData::coin());
    showPlayer();
    showOffers();
}

void VWCityHead::showPlayer() {
    at(m_pSpriteLeader).picture(HeroTypes::pathHeadOfId(OtherPlayers::leaderOfUID(MPlayerData::UID())));
    at(m_pLabelName).text(MPlayerData::name());
    at(m_pLabelLevel).text(MPlayerData::level());
    at(m_pSpriteLevel).percent(MPlayerData::progressOfExp());
}

void VWCityHead::showOffers() {
    // With the VIP term switched off, the VIP button and label vanish and both glitters end, as
    // hasVip is part of either condition. The pay button itself stays.
    const bool hasVip = !GameTerms::isSwitchedOff(GameTerms::vipOfStem());
    at(m_pMenuItemVip).visible(hasVip);
    at(m_pLableVip).visible(hasVip).text("VIP " + PlayerVip::getVipOfPlayer());
    setGlittering(*m_pMenuItemVip, "vip", hasVip && PlayerVip::hasVipReward());
    const bool isFirst = hasVip && PlayerVip::isFirstCZ();
    // The picture changes only together with the glitter, so no sprite is made on a refresh that
    // changes nothing. A bar that has never glittered keeps the picture of its layout.
    if (setGlittering(*m_pMenuItemPay, "first", isFirst))
        m_pMenuItemPay->setNormalImage(Sprite::create(isFirst ? "text/cz_an_sc.png" : "text/cz+.png"));
}

void VWCityHead::onMenuCZ() {
    // The way to the top-up leads through the callback, so it opens only after the update has
    // answered.
    MPayMentVip::updateUserData({this, [](VWCityHead&) { MCity::gotoCZ(); }});
}

void VWCityHead::onMenuVIp_TM() {
    MPayMentVip::instance()->showView(JsonValue::object({{"privileges", true}}), nullptr);
}
