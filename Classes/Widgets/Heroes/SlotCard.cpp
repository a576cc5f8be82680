/*
 * Shows one slot of a lineup in two steps. The show() that takes a team gathers the facts from
 * MFormation and MHero, and the one that takes Facts draws them, so a caller with facts of its own
 * can use the second directly. An empty hero id decides between the hero's details and the plus
 * sign. A card can be shown again and again: whatever an earlier hero left behind is hidden,
 * stopped or replaced, but the shade changes only through setDimmed().
 */
#include "Classes/Widgets/Heroes/SlotCard.h"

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
    // An empty slot blinks only while the team can take another hero.
    if (key.empty()) return show({.slot = slot, .invites = MFormation::canJoinMore(team)}, portrait);
    Facts hero{.slot = slot,
               .id = MHero::idOfKey(key),
               .level = MHero::levelOfKey(key),
               .isLeader = slot == MFormation::leaderOfTeam(team)};
    for (const MHero::Prop prop : MHero::GrowingProps) hero.values[prop] = MHero::propOfKey(key, prop);
    // The title's bonus goes to the leader alone. With 100 from the lineup and 50 from the title,
    // the leader gains 150 and the others 100.
    const auto bonus = [&](int ofLineup, int ofTitle) { return ofLineup + (hero.isLeader ? ofTitle : 0); };
    // Slots after the main ones keep no bonuses at all, which hides their whole row in showHero();
    // that differs from a bonus of 0, which would read "+0".
    if (slot < MFormation::MainSlotCount)
        hero.bonuses = {bonus(MFormation::hpOfFormation(team), MFormation::hpOfTitle(team)),
                        bonus(MFormation::attackOfFormation(team), MFormation::attackOfTitle(team)),
                        bonus(MFormation::defenseOfFormation(team), MFormation::defenseOfTitle(team))};
    show(hero, portrait);
}

void SlotCard::show(const Facts& hero, Ref<Node> portrait) {
    const bool isEmpty = hero.id.empty();
    showPortrait(portrait);
    // Slots count from 0, the label from 1.
    at(m_pLabelPlace).text(hero.slot + 1);
    m_pNodeHero->setVisible(!isEmpty);
    m_pSpriteLeader->setVisible(!isEmpty && hero.isLeader);
    // Ends the blinking of an earlier invitation and undoes a half-faded state, before a new blink
    // may start below.
    at(m_pSpriteAdd).visible(isEmpty).opacity(255).stop();
    if (!isEmpty)
        showHero(hero);
    else if (hero.invites)
        m_pSpriteAdd->run(act::blink());
}

void SlotCard::setDimmed(bool dimmed) {
    // Only a slot with a hero darkens. The visibility of the hero's node is what show() set last,
    // so call this after it; an empty slot fades to 0 even when dimming is asked for.
    m_pSpriteShade->run(act::fadeTo(CardFadeSeconds, dimmed && m_pNodeHero->isVisible() ? 128 : 0));
}

void SlotCard::showPortrait(Ref<Node> portrait) {
    // The same portrait shown again stays in place and doesn't fade in anew.
    if (portrait && portrait->parent() == m_pNodePortrait) return;
    m_pNodePortrait->removeAllChildren();
    if (!portrait) return;
    portrait->setAnchor({0, 0});
    portrait->setPosition(0, 0);
    m_pNodePortrait->addChild(portrait);
    UITool::appearWith(portrait, CardFadeSeconds);
}

void SlotCard::showHero(const Facts& hero) {
    // The grade becomes part of a file name, so it is kept within the plates from 1 upward: grade
    // 0 shows plate 1.
    const int grade = std::clamp(MHero::gradeOfId(hero.id), 1, MHero::GRADE_COUNT);
    at(m_pSpritePlate).picture(formatText("ui/formation/plate_%1%.png", {grade}));
    showTallFrame(at(m_pFrame), grade);
    at(m_pLabelName).text(MHero::nameOfId(hero.id)).color(colorOfQuality(grade));
    at(m_pSpriteNature).picture(MHero::natureImgOfId(hero.id));
    at(m_pSpriteCareer).picture(MHero::careerImgOfId(hero.id));
    m_pStars->setGrade(grade);
    at(m_pLabelLevel).text(MTool::toStringLevel(hero.level));
    at(m_pLabelCost).text(formatText("COST:%1%", {MHero::costOfId(hero.id)}));
    m_pNodeBonuses->setVisible(hero.bonuses.has_value());
    // A property serves both as index into the arrays and as tag of its label, so the order of the
    // bonuses above must be that of the properties.
    for (const MHero::Prop prop : MHero::GrowingProps) {
        at(m_pNodeValues, prop).text(hero.values[prop]);
        if (hero.bonuses) at(m_pNodeBonuses, prop).text(formatText("+%1%", {(*hero.bonuses)[prop]}));
    }
}
