/*
 * Shows one slot of a lineup: its number and either the hero in it, with portrait, values and
 * bonuses, or an invitation to add one. The card keeps no team of its own; show() reads everything
 * anew from MFormation and MHero, so the same card serves each page and is simply shown again
 * after a change. The portrait comes from the caller, who can keep it for later.
 */
#include "Classes/Modules/Heroes/Formation/SlotCard.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {
constexpr double CardFadeSeconds = 0.1;
}

const ViewBindings<SlotCard> SlotCard::bindings = {
    {"m_pNodeHero", &SlotCard::m_pNodeHero},
    {"m_pNodePortrait", &SlotCard::m_pNodePortrait},
    {"m_pNodeValues", &SlotCard::m_pNodeValues},
    {"m_pNodeBonuses", &SlotCard::m_pNodeBonuses},
    {"m_pSpriteSelection", &SlotCard::m_pSpriteSelection},
    {"m_pSpritePlate", &SlotCard::m_pSpritePlate},
    {"m_pSpriteShade", &SlotCard::m_pSpriteShade},
    {"m_pSpriteAdd", &SlotCard::m_pSpriteAdd},
    {"m_pSpriteLeader", &SlotCard::m_pSpriteLeader},
    {"m_pSpriteNature", &SlotCard::m_pSpriteNature},
    {"m_pSpriteCareer", &SlotCard::m_pSpriteCareer},
    {"m_pFrame", &SlotCard::m_pFrame},
    {"m_pLabelName", &SlotCard::m_pLabelName},
    {"m_pLabelPlace", &SlotCard::m_pLabelPlace},
    {"m_pLabelLevel", &SlotCard::m_pLabelLevel},
    {"m_pLabelCost", &SlotCard::m_pLabelCost},
    {"m_pStars", &SlotCard::m_pStars},
    {"m_pMenuItemSelect", &SlotCard::m_pMenuItemSelect},
    {"m_pButtonDetail", &SlotCard::m_pButtonDetail},
};

void SlotCard::show(int team, int slot, Ref<Node> portrait) {
    const std::string& key = MFormation::heroInFormation(team, slot);
    // An empty slot gets no leader's mark, even if the lineup names it.
    const bool isEmpty = key.empty(), isLeader = !isEmpty && slot == MFormation::leaderOfTeam(team);
    showPortrait(portrait);
    at(m_pLabelPlace).text(slot + 1);
    m_pNodeHero->setVisible(!isEmpty);
    m_pSpriteLeader->setVisible(isLeader);
    // Stopping and resetting first keeps an old blink from running on under a new one, or leaving
    // the sign half faded.
    at(m_pSpriteAdd).visible(isEmpty).opacity(255).stop();
    // The labels may still hold the last hero's texts, but their node is hidden. The sign blinks
    // just when some hero could really join.
    if (isEmpty) {
        if (MFormation::canJoinMore(team)) m_pSpriteAdd->run(act::blink());
        return;
    }
    showHero(key);
    // Supporters gain nothing from the lineup.
    m_pNodeBonuses->setVisible(slot < MFormation::MainSlotCount);
    showBonuses(team, isLeader);
}

void SlotCard::setDimmed(bool dimmed) {
    // An empty card isn't shaded. Since this goes by the hero node, show() has to come first; 128
    // is about half of the full 255.
    m_pSpriteShade->run(act::fadeTo(CardFadeSeconds, dimmed && m_pNodeHero->isVisible() ? 128 : 0));
}

void SlotCard::showPortrait(Ref<Node> portrait) {
    // A reload with the same hero leaves the picture standing, which would otherwise fade in again
    // each time.
    if (portrait && portrait->parent() == m_pNodePortrait) return;
    m_pNodePortrait->removeAllChildren();
    if (!portrait) return;
    portrait->setAnchor({0, 0});
    portrait->setPosition(0, 0);
    m_pNodePortrait->addChild(portrait);
    UITool::appearWith(portrait, CardFadeSeconds);
}

void SlotCard::showHero(const std::string& key) {
    // Plate, frame and colour exist for a fixed range, so the grade is held within it; the stars
    // below get the plain grade.
    const int grade = std::clamp(MHero::gradeOfKey(key), 1, MHero::GRADE_COUNT);
    at(m_pSpritePlate).picture(formatText("ui/formation/plate_%1%.png", {grade}));
    showTallFrame(at(m_pFrame), grade);
    at(m_pLabelName).text(MHero::nameOfKey(key)).color(colorOfQuality(grade));
    at(m_pSpriteNature).picture(MHero::natureImgOfKey(key));
    at(m_pSpriteCareer).picture(MHero::careerImgOfKey(key));
    m_pStars->setGrade(MHero::gradeOfKey(key));
    at(m_pLabelLevel).text(MTool::toStringLevel(MHero::levelOfKey(key)));
    at(m_pLabelCost).text(formatText("COST:%1%", {MHero::costOfKey(key)}));
    // The label of a value is found by the number of its prop.
    for (const MHero::Prop prop : MHero::GrowingProps)
        at(m_pNodeValues, prop).text(MHero::propOfKey(key, prop));
}

void SlotCard::showBonuses(int team, bool isLeader) {
    const auto show = [&](MHero::Prop prop, int ofLineup, int ofTitle) {
        // The title's part goes to the leader alone: with 120 from the lineup and 30 from the
        // title he shows +150, the other main heroes +120.
        at(m_pNodeBonuses, prop).text(formatText("+%1%", {ofLineup + (isLeader ? ofTitle : 0)}));
    };
    show(MHero::Hp, MFormation::hpOfFormation(team), MFormation::hpOfTitle(team));
    show(MHero::Attack, MFormation::attackOfFormation(team), MFormation::attackOfTitle(team));
    show(MHero::Defense, MFormation::defenseOfFormation(team), MFormation::defenseOfTitle(team));
}
