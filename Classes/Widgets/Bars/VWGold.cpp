/*
 * Keeps the diamond figure and the pay button in step with the player's data by looking at both
 * once a second. What was last shown is kept in m_countsTo and m_showsOffer, so a count or a
 * glitter begins only when something has changed. Entering the stage sets the figure without
 * waiting for the next look.
 */
#include "Classes/Widgets/Bars/VWGold.h"

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/CCLabelCountTo.h"

const ViewBindings<VWGold> VWGold::bindings = {
    {"m_pMenuItemPay", &VWGold::m_pMenuItemPay},
    {"m_pLabelGold", &VWGold::m_pLabelGold},
    {"onMenuPay", &VWGold::onMenuPay},
};

void VWGold::onLoaded() {
    at(m_pLabelGold).text(MPlayerData::gold());
    everySecond(*this, [this] { refresh(); });
}

void VWGold::onEnter() {
    VWidget::onEnter();
    // Zero seconds, as the figure should stand there at once and not run up before the player's
    // eyes.
    countTo(m_pLabelGold, MPlayerData::gold(), 0);
}

void VWGold::refresh() {
    showOffer(PlayerVip::isFirstCZ() && !GameTerms::isSwitchedOff(GameTerms::first_payOfStem()));
    // A count takes as long as the rest between two looks: begun anew each time, it would never arrive.
    if (std::exchange(m_countsTo, MPlayerData::gold()) == MPlayerData::gold()) return;
    countTo(m_pLabelGold, MPlayerData::gold(), 1);
}

void VWGold::showOffer(bool isShown) {
    constexpr int GlitterTag = 0;
    // m_showsOffer starts as false, so a first look without an offer leaves the scene file's
    // picture alone.
    if (std::exchange(m_showsOffer, isShown) == isShown) return;
    m_pMenuItemPay->setNormalImage(Sprite::create(isShown ? "text/cz_an_sc.png" : "text/cz+.png"));
    // The glitter hangs on this widget and not on the button, and is found again by its tag.
    if (!isShown) return removeChild(GlitterTag);
    playEffect(this, {.folder = "download/animates/vip/",
                      .name = "first",
                      .place = m_pMenuItemPay->position(),
                      .blend = LightBlend,
                      .loops = true,
                      .tag = GlitterTag});
}

void VWGold::onMenuPay() { MPayMentVip::instance()->showView(); }
