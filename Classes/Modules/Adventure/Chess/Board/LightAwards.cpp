/*
 * Shows two timed awards and a bar of the light gathered so far. Entering sets the icons and claim
 * buttons once, and a timer then redraws the states from MChess. The bar moves only through
 * showLight, which redraws the awards as well. A claim goes out through MChess::takeAward, and its
 * answer redraws the awards before the gain dialog opens.
 */
#include "Classes/Modules/Adventure/Chess/Board/LightAwards.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "libs/UI/UIBar.h"

namespace {

using LightAward = MChess::LightAward;
enum AwardPart { AwardCell, AwardState, AwardRemain, AwardClaim };

// A status that is neither running, earned nor taken reads as expired, so an unforeseen number
// ends there too.
std::string stateOf(const LightAward& award) {
    if (award.status == LightAward::Running) return MLanguage::getString("达到%1%", {award.condition});
    return MLanguage::getString(award.status == LightAward::Earned  ? "已达成"
                                : award.status == LightAward::Taken ? "已领取"
                                                                    : "已过期");
}

}  // namespace

const ViewBindings<LightAwards> LightAwards::bindings = {
    {"m_pNodeAwards", &LightAwards::m_pNodeAwards},
    {"m_pNodeBar", &LightAwards::m_pNodeBar},
    {"m_pNodeMark", &LightAwards::m_pNodeMark},
    {"m_pSpriteLightAll", &LightAwards::m_pSpriteLightAll},
    {"m_pLabelLightAll", &LightAwards::m_pLabelLightAll},
};

void LightAwards::onEnter() {
    Node::onEnter();
    // The number picks both the child of m_pNodeAwards and the award in MChess, so the layout has
    // to keep 1 and 2 for these boxes.
    for (const int number : {1, 2}) {
        if (auto* cell = at(m_pNodeAwards, number, AwardCell).as<VWElement>())
            cell->setElement(MChess::lightAward(number).award);
        at(m_pNodeAwards, number, AwardClaim).pressed([this, number] { claim(number); });
    }
    everySecond(*this, [this] { showAwards(); });
}

void LightAwards::showAwards() {
    for (const int number : {1, 2}) {
        const LightAward award = MChess::lightAward(number);
        // lightAward has already turned a running award without time left into an expired one, so
        // the time shown below is at least 1.
        const bool isRunning = award.status == LightAward::Running,
                   isDue = award.status == LightAward::Earned;
        const At box = at(m_pNodeAwards, number).visible(award.award.type != Element::None);
        if (auto* cell = box.child(AwardCell).as<VWElement>()) cell->setGray(!isRunning && !isDue);
        box.child(AwardState).text(stateOf(award));
        box.child(AwardRemain).visible(isRunning).text(MTool::toStringTime(award.remain));
        box.child(AwardClaim).visible(isDue);
        if (number == 2) at(m_pNodeBar).visible(isRunning);
    }
}

void LightAwards::showLight(double glide) {
    // The mark stands where the first award is reached: at x 120 on a bar 300 wide, that award
    // takes the first 0.4 of the bar.
    fillBar(m_pSpriteLightAll, MChess::shareOfLight(m_pNodeMark->position().x / m_pNodeBar->size().width), 1,
            glide);
    at(m_pLabelLightAll).text(MLanguage::getString("累计光点 %1%", {MChess::lightAll()}));
    showAwards();
}

void LightAwards::claim(int number) {
    MChess::takeAward(number, {this, [](LightAwards& self, const JsonValue& award) {
                                   self.showAwards();
                                   if (const Ref<VWGain> gain = VWGain::createFromCCB(VWGain::Award))
                                       gain->show(award);
                               }});
}
