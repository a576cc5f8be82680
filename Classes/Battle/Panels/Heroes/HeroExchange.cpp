/*
 * Runs the pause between two waves. open() slides the button in and starts the lessons, close()
 * takes down whatever the pause has put up, and in between the team can change in two ways: a
 * panel offers the back row for one place, or a portrait is dragged from one card to another. Both
 * ways tell the BattleManager first and the field second, and both ask again whether the battle
 * still waits. The lessons share one Guide, which a tap on a card's menu stops and a successful
 * drop moves on.
 */
#include "Classes/Battle/Panels/Heroes/HeroExchange.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Panels/Heroes/BattleHeroPannel.h"
#include "Classes/Battle/Panels/Heroes/BattleSelectHero.h"
#include "Classes/Battle/Panels/Heroes/HeroPanels.h"
#include "Classes/Battle/Scene/BattleFlow.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Channel/Trackers.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITutorial.h"

const ViewBindings<HeroExchange> HeroExchange::bindings = {
    {"m_pNodeNext", &HeroExchange::m_pNodeNext},
    {"m_NextBattleMenu", &HeroExchange::m_NextBattleMenu},
    {"onClickToNextBattle", &HeroExchange::onClickToNextBattle},
};

namespace {

// Asked at the moment of acting, not when the controls appear: a panel may still be open, or a
// portrait still in the air, when the battle has moved on.
bool isResting() { return theBattle().getStatus() == FightStatus::Waiting; }

// A hand that drags from one place to the other, again and again.
Ref<Node> draggingHand(Vec2 from, Vec2 to) {
    // Three sprites loop independently, so their rounds must last equally long or they drift
    // apart. A ripple takes 0.01 + 0.5 + 0.1 + 2.49 = 3.1 seconds, the hand 0.5 + 2 + 0.5 + 0.1 =
    // 3.1.
    const Ref<Node> lesson = make<Node>();
    const auto add = [&](const char* picture, Vec2 place, std::vector<act::Step> round) {
        const Ref<Sprite> sprite = Sprite::create(picture);
        sprite->setPosition(place);
        // Hidden until its own round shows it; otherwise the second ripple would stand there for
        // 2.49 seconds before its first turn.
        sprite->setVisible(false);
        sprite->run(act::forever(act::sequence(std::move(round))));
        lesson->addChild(sprite);
    };
    // Grows to double size while visible and shrinks back while hidden, so that each round starts
    // from scale 1.
    const auto ripple = [](double before, double after) -> std::vector<act::Step> {
        return {act::wait(before), act::show(),          act::scaleTo(0.5, 2),
                act::hide(),       act::scaleTo(0.1, 1), act::wait(after)};
    };
    add("tutorial/xs_quan.png", from, ripple(0.01, 2.49));
    // The waits are swapped, so this ripple starts at 2.49 seconds, just as the hand arrives at
    // 2.5.
    add("tutorial/xs_quan.png", to, ripple(2.49, 0.01));
    const Vec2 wrist{-30, -30};
    // The way back is made while hidden; the eye sees the hand go in one direction.
    add("tutorial/xs_shou.png", from + wrist,
        {act::wait(0.5), act::show(), act::moveTo(2, to + wrist), act::wait(0.5), act::hide(),
         act::moveTo(0.1, from + wrist)});
    return lesson;
}

}  // namespace

void HeroExchange::open() {
    setVisible(true);
    m_pNodeNext->setPosition(-800, 0);
    // The menus wait for the end of the slide, and are shown before the lesson that points at one
    // of them.
    const auto arrived = [this] {
        m_scene.heroPanels().showChangeHeroMenus(true);
        teachBackRow();
    };
    m_pNodeNext->run(act::sequence({act::moveTo(0.3, {}), act::call(arrived)}));
    if (theBattle().getBattlePattern() == Battle_Pattern::Tutorial &&
        theBattle().getLevelsName() == "dungeon_0_0_1_1")
        teachDragging();
}

void HeroExchange::close() {
    setVisible(false);
    // Closing within the 0.3 seconds of the slide would otherwise still let `arrived` run, and
    // show the menus and a lesson after the pause.
    m_pNodeNext->stopActions();
    m_scene.heroPanels().showChangeHeroMenus(false);
    // A carried portrait hangs in the overlay, not under this node, so hiding this node doesn't
    // take it away.
    m_scene.heroPanels().letGo();
    if (m_backRow) m_backRow->removeFromParent();
    m_guide.stop();
}

void HeroExchange::onClickToNextBattle() {
    if (isResting()) m_scene.flow().runToNextBattle();
}

void HeroExchange::showSelectHeroPannel(int frontPos) {
    m_guide.stop();
    // The weak reference alone doesn't prove that the panel is still open: it may have left the
    // tree, or be on its way out after a choice. An open one is closed in either case. With the
    // offer for place 1 open, a tap on 1 ends here, while a tap on 3 goes on to open a new offer.
    if (m_backRow && m_backRow->parent() && !m_backRow->isLeaving()) {
        m_backRow->dismiss();
        if (m_backRowFor == frontPos) return;
    }
    if (!theBattle().isBackTeamExist())
        return VWPopup::showPopup(MLanguage::getString("无后阵武将可更换!"), {}, 1.5);
    const Ref<BattleSelectHero> panel =
        BattleSelectHero::createPannel([this, frontPos](int backPos) { switchHero(backPos, frontPos); });
    if (!panel) return;
    const float card = m_scene.heroPanels().ofPos(frontPos)->worldBox().middle().x;
    // The panel is centred on its card but kept 24 clear of the screen's right edge and of the
    // button. On a screen 960 wide, with a panel of 400 and a button ending at 150, its middle
    // stays within 374 to 736, so a card at 200 gets it at 374. std::clamp needs nearest <=
    // farthest, so a wider panel or button must still leave that room.
    const float farthest = 2 * View::SCREEN_CENTER().x - 24 - panel->size().width / 2;
    // A tap on the panel's ground must not reach the button that leads on.
    const float nearest = m_NextBattleMenu->worldBox().right() + 24 + panel->size().width / 2;
    panel->setPosition(std::clamp(card, nearest, farthest), panel->position().y);
    BattleEvent::HideHeroTips.post();
    addChild(panel, 1);
    m_backRow = panel;
    m_backRowFor = frontPos;
}

void HeroExchange::switchHero(int backPos, int frontPos) {
    BattleManager& battle = theBattle();
    BattleField* field = m_scene.getBattleField();
    if (!isResting() || !field) return;
    MTalkingData::trackEvent("switch");
    // Must come before the field is told: the next line looks up who stands at frontPos, and that
    // has to be the newcomer.
    battle.switchHero(backPos, frontPos);
    field->addNewHero(frontPos, battle.getHeroByOnlyId(battle.getHeroOnlyIdByPos(frontPos)));
}

void HeroExchange::dropHero(int fromPos, Vec2 inWorld) {
    const int toPos = m_scene.heroPanels().posUnder(inWorld);
    BattleField* field = m_scene.getBattleField();
    // The first battles' guide keeps her place in the middle.
    const bool isKept = theBattle().getBattlePattern() == Battle_Pattern::Tutorial && toPos == 2;
    // A drop beside the cards (0) or back on its own card changes nothing, and neither does one on
    // place 2 in the tutorial. The guide isn't moved on either, so the lesson stays until a drop
    // succeeds.
    if (!isResting() || !field || toPos == 0 || toPos == fromPos || isKept) return;
    theBattle().switchHero(fromPos, toPos);
    field->switch2Hero(fromPos, toPos);
    // Leads from the dragging step to the one that lights the button. Outside a lesson there is
    // nothing to move on.
    if (m_guide.isRunning()) m_guide.next();
}

void HeroExchange::teachBackRow() {
    const BattleGuideScript& script = theBattle().guide();
    if (theBattle().getAutoBattle()) return;
    // Ends at the first place without a card, where ofPos() gives null. The first card with a hero
    // for whom the script wants the lesson gets it, so there is at most one per pause.
    for (int pos = 1; const BattleHeroPannel* panel = m_scene.heroPanels().ofPos(pos); ++pos) {
        if (!panel->getBattleHero() || !script.isGuideShowBackTeam(pos)) continue;
        // The speaker stands on the right for the first card and on the left for the others.
        const Vec2 npc = pos == 1 ? VWTutorialNPC::POS_NPC_RIGHT_DOWN : VWTutorialNPC::POS_NPC_LEFT_DOWN;
        return m_guide.start(
            {{.lit = panel->changeHeroMenu(),
              .clickable = true,
              .pointer = GuideStep::Down,
              .seat = 3,
              .speech = VWTutorialNPC::createFromCCB(script.getGuideShowBackTip1(), {.npc = npc})}});
    }
}

void HeroExchange::teachDragging() {
    BattleHeroPannel *first = m_scene.heroPanels().ofPos(1), *last = m_scene.heroPanels().ofPos(3);
    // Cards are created in order from 1, so if the third exists the first does too, and needs no
    // check of its own.
    if (!last || !first->getBattleHero() || !last->getBattleHero()) return;
    const BattleGuideScript& script = theBattle().guide();
    const Ref<Node> lesson = draggingHand(first->worldBox().middle(), last->worldBox().middle());
    // Drawn beneath the ripples and the hand, which must stay visible over the speaker.
    lesson->addChild(VWTutorialNPC::createFromCCB(script.getGuideStr("changehero"), {.npc = {156, 256}}), -1);
    // dropHero() takes the guide from the first step to the second.
    m_guide.start({{.lit = first, .clickable = true, .speech = lesson},
                   {.lit = m_NextBattleMenu,
                    .clickable = true,
                    .pointer = GuideStep::Down,
                    .seat = 3,
                    .speech = VWTutorialNPC::createFromCCB(script.getGuideStr("next_battle_tips"),
                                                           {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN,
                                                            .text = VWTutorialNPC::POS_TEXT_RIGHT_UP})}});
    // The step lights the card to drag from; the card to drag to is added as a further target with
    // its own square light.
    UITutorialTarget goal = UITutorialTarget::create(last, true);
    goal.setSpotlight(GuideStep::spriteOf(GuideStep::Square));
    UITutorial::instance()->addTarget(std::move(goal));
}
