/*
 * Draws a point pool as a bar, as figures and as a panel seen while the touch node is held.
 * onLoaded() starts a look each second, and revalidate() reads the pool afresh, so nobody has to
 * report a change. Subclasses bind their scene file's names to the shared members. One that
 * overrides revalidate() must call showPanel() itself, or the panel's times stand still.
 */
#include "Classes/Widgets/Bars/VWPointMeter.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "libs/UI/UIBar.h"
#include "libs/UI/UIHold.h"

const ViewBindings<VWPointMeter> VWPointMeter::bindings = {
    {"m_pNodeInfo", &VWPointMeter::m_pNodeInfo},
    {"m_pScale9SpriteBg", &VWPointMeter::m_pScale9SpriteBg},
    {"m_pLabelNext", &VWPointMeter::m_pLabelNext, optional},
    {"m_pLabelAll", &VWPointMeter::m_pLabelAll, optional},
    {"m_pLabelInterval", &VWPointMeter::m_pLabelInterval, optional},
    {"m_pLabelMax", &VWPointMeter::m_pLabelMax},
    {"m_pLabelMaxRemain", &VWPointMeter::m_pLabelMaxRemain},
};
// The first set binds the panel, and the second leads this scene's names into the base's members,
// so that onLoaded() and showPoints() needn't know which meter they serve.
const ViewBindings<VWHeadAP> VWHeadAP::bindings = {VWPointMeter::bindings,
                                                   {
                                                       {"m_pSpriteAP", &VWHeadAP::m_pBar},
                                                       {"m_pLabelAP", &VWHeadAP::m_pLabelPoints},
                                                       {"m_pSpriteTouchAP", &VWHeadAP::m_pNodeTouch},
                                                   }};
const ViewBindings<VWHeadDP> VWHeadDP::bindings = {VWPointMeter::bindings,
                                                   {
                                                       {"m_pSpriteDP", &VWHeadDP::m_pBar},
                                                       {"m_pLabelDP", &VWHeadDP::m_pLabelPoints},
                                                       {"m_pSpriteTouchDP", &VWHeadDP::m_pNodeTouch},
                                                   }};

void VWPointMeter::onLoaded() {
    // Taken before the first showPanel(), which stretches the background from this size.
    m_panelSize = m_pScale9SpriteBg->size();
    showWhileHeld(m_pNodeTouch, m_pNodeInfo);
    everySecond(*this, [this] { revalidate(); });
}

void VWPointMeter::revalidate() {
    showPoints(PlayerPoints::pool(m_pool).points(), glide());
    showPanel();
}

void VWPointMeter::showPoints(int points, double glide) {
    // The maximum comes from the pool even when a caller supplies the points: 30 handed in with a
    // maximum of 50 reads "30/50".
    const int maximum = PlayerPoints::pool(m_pool).maximum();
    fillBar(m_pBar, points, maximum, glide);
    at(m_pLabelPoints).text(formatText("%1%/%2%", {points, maximum}));
}

void VWPointMeter::showPanel() {
    constexpr float LineHeight = 44;
    const PointPool pool = PlayerPoints::pool(m_pool);
    at(m_pLabelNext).text(MTool::toStringHourMinuteSecond(pool.secondsToNext()));
    at(m_pLabelAll).text(MTool::toStringHourMinuteSecond(pool.secondsToFull()));
    at(m_pLabelInterval).text(MTool::toStringHourMinuteSecond(pool.interval));

    const JsonValue bonus = pool.maxCountdown();
    // With a maximum of 120 that returns to 100 the two lines are shown; with 100 and 100 there is
    // no end to announce.
    const bool isRaised = bonus["max_after"] != bonus["max"];
    at(m_pLabelMax).visible(isRaised).text(MLanguage::getString(m_endOfBonus, {bonus["max_after"].asInt()}));
    at(m_pLabelMaxRemain).visible(isRaised).text(MTool::toStringHourMinuteSecond(bonus["remain"].asInt()));
    // Reckoned from the loaded size, as adding to the present one would make the panel grow at
    // each look. A height of 150 becomes 194, and 150 again when the raise is over.
    m_pScale9SpriteBg->setSize({m_panelSize.width, m_panelSize.height + (isRaised ? LineHeight : 0)});
}
