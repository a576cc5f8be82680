/*
 * Keeps the cards in order of their places and answers which one a place or a finger means.
 * Lessons arrive as events: GuidePoints leads through point() to explain(), which starts the
 * guide, and endLesson() stops it and posts GuideGoesOn. The same event calms the pulsing icons,
 * so each way out of a lesson that posts it also cleans up.
 */
#include "Classes/Battle/Panels/Heroes/HeroPanels.h"

#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Panels/Heroes/BattleHeroPannel.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/Director.h"
#include "engine/time/Actions.h"

HeroPanels::HeroPanels(BattleScene& scene) {
    constexpr float Gap = 16;
    for (int pos = 1; pos <= 3; ++pos) {
        const Ref<BattleHeroPannel> panel = BattleHeroPannel::createPannel(scene, pos);
        // Stopping at the first failure, not skipping it, keeps place and index in step: the card
        // of place n is at n - 1, which ofPos() relies on.
        if (!panel) break;
        panel->setPosition((pos - 1) * (panel->size().width + Gap), 0);
        addChild(panel);
        m_panels.push_back(panel);
    }
    m_events.on(BattleEvent::GuidePoints, [this](const auto&... what) { point(what...); });
    m_events.on(BattleEvent::GuideGoesOn, [this] {
        for (const auto part : {BattleEvent::Pointer::Career, BattleEvent::Pointer::Nature})
            pulse(part, false);
    });
}

HeroPanels::~HeroPanels() = default;

BattleHeroPannel* HeroPanels::ofPos(int pos) const {
    return pos >= 1 && pos <= std::ssize(m_panels) ? m_panels[pos - 1].get() : nullptr;
}

int HeroPanels::posUnder(Vec2 inWorld) const {
    constexpr float PortraitAbove = 40;
    for (int pos = 1; const BattleHeroPannel* panel = ofPos(pos); ++pos) {
        Rect area = panel->worldBox();
        // The area is 40 higher than the card, to take in the portrait that rises out of it.
        // Should two areas overlap, the lower place wins.
        area.height += PortraitAbove;
        if (panel->isVisible() && area.contains(inWorld)) return pos;
    }
    return 0;
}

void HeroPanels::reset() {
    setVisible(true);
    for (BattleHeroPannel* panel : m_panels) panel->setVisible(false);
}

void HeroPanels::showChangeHeroMenus(bool shown) {
    for (BattleHeroPannel* panel : m_panels) panel->showChangeHeroMenu(shown);
}

void HeroPanels::letGo() { Director::instance().touches().cancelBelow(*this); }

void HeroPanels::point(const std::string& card, BattleEvent::Pointer part, const std::string& words) {
    // Starts before anybody is found. If the search fails, the GuideGoesOn posted below stops the
    // pulse again.
    if (part != BattleEvent::Pointer::Ultimate) pulse(part, true);
    for (int pos = 1; const BattleHeroPannel* panel = ofPos(pos); ++pos) {
        const BattleHero* hero = panel->getBattleHero();
        // For the ultimate it isn't enough that the hero is here: the skill must be ready to cast
        // as well.
        if (hero && hero->getID() == card && (part != BattleEvent::Pointer::Ultimate || hero->isCastSkill()))
            return explain(pos, part, words);
    }
    // A script that names somebody who isn't here, or can't do it, must not stop the fight.
    BattleEvent::GuideGoesOn.post();
}

// Called for career and nature, not for the ultimate. The icon is first set back to its resting
// size, so repeated calls don't add up. A picture 68 wide rests at scale 0.5 and swells to 0.75;
// the lower bound of 1 avoids a division by zero for an empty picture.
void HeroPanels::pulse(BattleEvent::Pointer part, bool isOn) {
    constexpr float IconWidth = 34;
    for (const BattleHeroPannel* panel : m_panels) {
        Sprite& icon = *panel->iconOf(part);
        const float scale = IconWidth / std::max(1.f, icon.size().width);
        icon.stopActions();
        icon.setScale(scale);
        if (isOn)
            icon.run(act::forever(act::sequence({act::scaleTo(1, scale * 1.5f), act::scaleTo(1, scale)})));
    }
}

// `pos` must belong to an existing card, as point() ensures.
void HeroPanels::explain(int pos, BattleEvent::Pointer part, const std::string& words) {
    BattleHeroPannel& panel = *ofPos(pos);
    VWTutorialNPC::Staging staging{.npc = pos == 1 ? VWTutorialNPC::POS_NPC_RIGHT_DOWN
                                                   : VWTutorialNPC::POS_NPC_LEFT_DOWN};
    GuideStep step{.lit = &panel, .clickable = true, .pointer = GuideStep::Down, .seat = 3};
    if (part == BattleEvent::Pointer::Ultimate) {
        // The whole card is lit and clickable here, and the speech gets no callback of its own;
        // for the other parts the end of the speech ends the lesson.
        panel.teachToCast();
    } else {
        staging.then = ForView<>(this, [](HeroPanels& cards) { cards.endLesson(); });
        // The icon pulses on every card: one that the speaker doesn't cover is lit, too.
        const BattleHeroPannel* other = ofPos(pos == 2 ? 3 : 2);
        step = {.lit = panel.iconOf(part),
                .light = GuideStep::Round,
                .pointer = GuideStep::Down,
                .seat = 3,
                .alsoLit = other && other->isVisible() ? other->iconOf(part) : nullptr,
                .alsoLight = GuideStep::Round};
    }
    step.speech = VWTutorialNPC::createFromCCB(words, staging);
    m_guide.start({step});
}

void HeroPanels::endLesson() {
    // Makes a second call harmless: GuideGoesOn is posted once per lesson, and not at all when
    // none is running.
    if (!m_guide.isRunning()) return;
    m_guide.stop();
    BattleEvent::GuideGoesOn.post();
}
