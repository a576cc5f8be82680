/*
 * Runs the last page before a battle, where the player checks the lineup, may change it and
 * attacks. onEnter() prepares the page with its side panels out of place, and onEnterFinished()
 * lets them and the cards slide in. The state shared by the methods is m_launch: paging changes
 * its team, the helper's card comes from its assistant, and attack() sends it off. The lineup
 * itself is not stored but read anew through lineup(), so the checks before an attack see the
 * formation as it is then.
 */
#include "Classes/Modules/Campaign/Level/Launch/VLevelConfirm.h"

#include <algorithm>

#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"
#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/TowerRulePanel.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

// The panels that slide in are laid out at (0, 0) in a holder; from here they come.
constexpr Vec2 leftWing{-600, 0}, rightWing{600, 0}, assistantWing{-214, -512};

void addGlow(Node* holder, const char* folder, const char* name, Vec2 place = {}) {
    playEffect(holder, {.folder = folder, .name = name, .place = place, .blend = LightBlend, .loops = true});
}

}  // namespace

bool VLevelConfirm::hasTrialTeam() const { return kind().team == MFormation::TrialTeam; }

// A trial battle passes over m_launch.team, since its lineup is kept by the trial arena and not
// among the numbered formations.
ShownLineup VLevelConfirm::lineup() const {
    return ShownLineup::of(hasTrialTeam() ? MFormation::TrialTeam : m_launch.team);
}

void VLevelConfirm::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;

    // A negative team means that the launch has not named one. One that is already set is kept, so
    // a lineup picked earlier is not lost.
    if (m_launch.team < 0) m_launch.team = kind().firstTeam();
    showButtons();
    showAutoAssistant();
    showTutorial();
    // Moves the panels away before they are seen; showAssistant() and lineupIn() bring them back
    // to (0, 0). Without a helper the assistant's holder simply stays out.
    m_pNodeAssistant->setPosition(assistantWing);
    m_pNodeLeftLines->setPosition(leftWing);
    m_pNodeRightLines->setPosition(rightWing);
    showRule();
}

void VLevelConfirm::onEnterFinished() {
    VScene::onEnterFinished();
    // A second run would add another set of cards and another helper's card over those already
    // there.
    if (!isFirstEntry()) return;
    lineupIn(0);
    showAssistant();
}

void VLevelConfirm::showButtons() {
    using enum Battle_Pattern;
    const Battle_Pattern pattern = kind().pattern;
    // The arrows make sense only where the kind leaves the lineup open; a fixed one cannot be
    // paged.
    const bool mayChoose = kind().team == BattleKind::AnyTeam;
    m_pButtonLeft->setVisible(mayChoose);
    m_pButtonRight->setVisible(mayChoose);
    if (kind().hasAssistant && pattern != TowerBoss) {
        m_pButtonLeft->run(act::bob(0.25, {-10, 0}));
        m_pButtonRight->run(act::bob(0.25, {10, 0}));
    }

    const bool combines = pattern != DriftBoss && pattern != SuperBoss;
    m_pMenuItemCombination->setVisible(combines);
    if (combines)
        addGlow(m_pNodeCombinationGlow, "download/animates/formation/", "skill_scons");
    else  // The kitchen closes the gap.
        m_pMenuItemFood->setPosition(m_pMenuItemCombination->position());

    const bool cooks = MFarmKitchen::instance()->isAvailable() && pattern != Arena && !hasTrialTeam();
    m_pMenuItemFood->setVisible(cooks);
    // Has to follow the move above: the glows are children of the page and not of the button, so
    // they take its position as it is now.
    if (cooks && !MFarmKitchen::usingFood().empty())
        for (const char* name : {"cooking_1", "cooking_2"})
            addGlow(this, "download/animates/farm/", name, m_pMenuItemFood->position());

    // If the button cannot be made, m_fighting stays empty, which lineupIn() checks before
    // lighting it up.
    if (const Ref<VWButton> fighting = VWButton::create("fighting", "bottom")) {
        at(fighting).place(m_pMenuItemAttack->position()).scale(1.2f);
        addChild(fighting);
        m_fighting = fighting;
    }
}

// The forced guide goes before the general lesson, and both use m_guide, so one of them at most
// runs. attack() calls this again to bring the guide back.
void VLevelConfirm::showTutorial() {
    const VWTutorialNPC::Staging staging{.text = VWTutorialNPC::POS_TEXT_RIGHT};
    if (StageGuide::isDue())
        m_guide.start(
            {{.lit = m_pMenuItemAttack,
              .clickable = true,
              .pointer = GuideStep::Down,
              .seat = 3,
              .delay = 0.5,
              .speech = guideSays(StageGuide::textKey("yd_zc1_5", "yd_zc2_5", "yd_zc2_8"), staging)}});
    else
        Lesson::teach("launch", this, m_guide);
}

// The line with the name slides in even without a helper and then says that there is none; the
// card comes only with one.
void VLevelConfirm::showAssistant() {
    const std::string& uid = m_launch.assistant;
    at(m_pNodeLeftLines, 0).text(uid.empty() ? MLanguage::getString("无") : OtherPlayers::nameOfUID(uid));
    m_pNodeLeftLines->run(LineupCards::slideTo({}, 0.2));
    if (uid.empty()) return;
    const Ref<Node> card = SceneFile::load("level_confirm_item.ccbi");
    LineupCards::fill(card.get(), {OtherPlayers::leaderOfUID(uid), OtherPlayers::leaderLvOfUID(uid)});
    m_pNodeAssistant->addChild(card);
    m_pNodeAssistant->run(LineupCards::slideTo({}, 0));
}

void VLevelConfirm::showAutoAssistant() {
    m_pNodeAssistantChoice->setVisible(kind().hasAssistant);
    at(m_pNodeAutoAssistant).onlyChild(MFriend::isAssistantAutomatic() ? 0 : 1);
}

// A floor's lord may ask for certain heroes.
void VLevelConfirm::showRule() {
    // Judged against the current lineup, which is why switchLineup() calls this again after each
    // change.
    if (const std::string rule = m_launch.text("rule"); !rule.empty())
        showTowerRule(m_pNodeRule.get(), rule, m_launch.team);
}

void VLevelConfirm::lineupIn(double delay) {
    const ShownLineup shown = lineup();
    LineupCards::flyIn(*m_pNodeHero, *m_pNodeLeader, shown, delay);
    at(m_pLabelLeaderSkill).text(shown.leaderSkill.empty() ? MLanguage::getString("无") : shown.leaderSkill);
    m_pNodeCombinationGlow->setVisible(shown.hasCombination);
    if (m_fighting) m_fighting->highLight();

    // The strength is copied into the lambda because the local lineup is gone by the time the
    // action calls it. The team number is read through this at that moment.
    const auto updateLines = [this, strength = shown.strength] {
        at(m_pNodeRightLines, 0).text(MLanguage::getString("战斗队伍: %1%", {m_launch.teamNumber()}));
        at(m_pNodeRightLines, 1).text(strength);
    };
    // The panel slides out, changes its text while away and returns, 0.4 seconds in all. Stopping
    // the earlier sequence keeps two of them from pulling at the panel.
    m_pNodeRightLines->stopActions();
    m_pNodeRightLines->run(
        act::sequence({act::moveTo(0.2, rightWing), act::call(updateLines), act::moveTo(0.2, {})}));
}

// Pages by step, -1 or 1, and wraps at both ends.
void VLevelConfirm::switchLineup(int step) {
    if (m_isSwitching) return;
    m_isSwitching = true;
    // Presses are ignored for 0.4 seconds: the new cards wait 0.2 for the old ones to leave and
    // need 0.2 to land. Changing either time calls for changing this one.
    once(0.4, "switch", [this] { m_isSwitching = false; });
    constexpr int teams = MFormation::NormalTeamCount;
    // The clamp first brings a team from outside the normal lineups into range. Adding teams keeps
    // the sum from going negative: with four, 0 - 1 + 4 gives 3, and 3 + 1 + 4 = 8 gives 0.
    m_launch.team = (std::clamp(m_launch.team, 0, teams - 1) + step + teams) % teams;
    // The order matters, as flyOut() takes every card in the row and would carry off the new ones
    // too.
    LineupCards::flyOut(*m_pNodeHero, *m_pNodeLeader);
    lineupIn(0.2);
    showRule();
}

void VLevelConfirm::onMenuAttack() {
    // A guide would keep the player from whatever dialog follows.
    m_guide.stop();
    // The checks stop at the first that fails, so the player gets one message at a time.
    if (hasRoomFor(Venture::Battle) && keepsNatureLimit() && hasFrontHero()) attack();
}

// Looks at the main slots only, so reserves may be of any nature. An empty front passes here and
// is caught by hasFrontHero().
bool VLevelConfirm::keepsNatureLimit() const {
    const std::vector<int> natures = MLevel::limitsOfNatureOfScene(m_launch.text("scene"));
    const auto isAllowed = [&](const std::string& hero) {
        // Of a hero that only newer tables have the server decides.
        return HeroTypes::heroOfId(hero).isNull() ||
               std::ranges::count(natures, HeroTypes::natureOfId(hero)) > 0;
    };
    // A scene without listed natures sets no limit.
    if (natures.empty() || std::ranges::all_of(lineup().frontHeroes(), isAllowed)) return true;
    std::string names;
    for (const int nature : natures) names += HeroTypes::nameOfNature(nature);
    tell(MLanguage::getString("此关卡只能使用%1%武将!", {names}));
    return false;
}

// Returns false whatever the player answers, because the answer comes later. Agreeing opens the
// formation, and the attack has to be pressed again.
bool VLevelConfirm::hasFrontHero() {
    if (!lineup().frontHeroes().empty()) return true;
    ask({.body = "无法出战，是否去选择出战武将？", .ok = "现在就去"},
        {this, [](VLevelConfirm& page, bool agreed) {
             if (agreed) page.showFormation();
         }});
    return false;
}

void VLevelConfirm::attack() {
    MBattle::instance()->reqBattleInfo(m_launch);
    // Shown anew, that of the drift would keep the player here for as long as the server refuses.
    ifStillHere(*this, [this] {
        if (StageGuide::isFirstStage()) showTutorial();
    });
}

// Where a helper may join, the page before this one was the list of helpers. The launch goes back
// with it, team included; other kinds are left altogether.
void VLevelConfirm::onMenuBack() {
    if (kind().hasAssistant) return MLevel::showAssistant(m_launch);
    leaveBy([this] { kind().leave(m_launch, {BattleEnd::Unfought}); });
}

void VLevelConfirm::onMenuFormation() {
    m_guide.stop();
    showFormation();
}

void VLevelConfirm::showFormation() {
    // A kind may have no such function, or have one that returns null for now; in both cases the
    // formation opens. Otherwise the reason is shown and nothing else happens.
    if (const char* why = kind().whyTeamIsFixed ? kind().whyTeamIsFixed() : nullptr) return toast(why);
    hasTrialTeam() ? MTrialArena::showFormation(0, wayHere()) : MFormation::showFor(m_launch);
}

void VLevelConfirm::onMenuCombination() {
    MFormation::instance()->showCombination(hasTrialTeam() ? MFormation::TrialTeam : m_launch.team);
}

void VLevelConfirm::onMenuFood() { MFarmKitchen::show(wayHere()); }

void VLevelConfirm::onMenuAutoAssistant() {
    // The setting lives in MFriend, so the mark has to be drawn again after the flip.
    MFriend::setAssistantAutomatic(!MFriend::isAssistantAutomatic());
    showAutoAssistant();
}

// The strings have to match the names in the page's layout, which the compiler cannot check when a
// member is renamed.
const ViewBindings<VLevelConfirm> VLevelConfirm::bindings = {
    {"m_pNodeHero", &VLevelConfirm::m_pNodeHero},
    {"m_pNodeLeader", &VLevelConfirm::m_pNodeLeader},
    {"m_pNodeAssistant", &VLevelConfirm::m_pNodeAssistant},
    {"m_pNodeLeftLines", &VLevelConfirm::m_pNodeLeftLines},
    {"m_pNodeRightLines", &VLevelConfirm::m_pNodeRightLines},
    {"m_pNodeAssistantChoice", &VLevelConfirm::m_pNodeAssistantChoice},
    {"m_pNodeAutoAssistant", &VLevelConfirm::m_pNodeAutoAssistant},
    {"m_pNodeRule", &VLevelConfirm::m_pNodeRule},
    {"m_pNodeCombinationGlow", &VLevelConfirm::m_pNodeCombinationGlow},
    {"m_pLabelLeaderSkill", &VLevelConfirm::m_pLabelLeaderSkill},
    {"m_pMenuItemAttack", &VLevelConfirm::m_pMenuItemAttack},
    {"m_pMenuItemFormation", &VLevelConfirm::m_pMenuItemFormation},
    {"m_pMenuItemCombination", &VLevelConfirm::m_pMenuItemCombination},
    {"m_pMenuItemFood", &VLevelConfirm::m_pMenuItemFood},
    {"m_pButtonLeft", &VLevelConfirm::m_pButtonLeft},
    {"m_pButtonRight", &VLevelConfirm::m_pButtonRight},
    {"onMenuAttack", &VLevelConfirm::onMenuAttack, PressSound{"enter.mp3"}},
    {"onMenuBack", &VLevelConfirm::onMenuBack, PressSound{"stage_bot.MP3"}},
    {"onMenuFormation", &VLevelConfirm::onMenuFormation},
    {"onMenuCombination", &VLevelConfirm::onMenuCombination},
    {"onMenuFood", &VLevelConfirm::onMenuFood},
    {"onMenuAutoAssistant", &VLevelConfirm::onMenuAutoAssistant},
    {"onButtonLeft", &VLevelConfirm::onButtonLeft, silent},
    {"onButtonRight", &VLevelConfirm::onButtonRight, silent},
};
