/*
 * Runs the team skill's button as a small state machine: battle events move it between Locked,
 * Counting, Ready and Cast, and show() redraws its parts from the state. A touch goes to
 * onCastCombinSkill, which either asks the battle manager for the cast or leaves it to tellState
 * to show a tip. A lesson can light the button; the cast made during it ends the lesson and posts
 * GuideGoesOn.
 */
#include "Classes/Battle/Panels/BattleCombineSkill.h"

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleGuideScript.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

const ViewBindings<BattleCombineSkill> BattleCombineSkill::bindings = {
    {"m_castMenu", &BattleCombineSkill::m_castMenu},
    {"m_partNode", &BattleCombineSkill::m_partNode},
    {"m_LockSp", &BattleCombineSkill::m_LockSp},
    {"m_TeamSkillCountDownLabel", &BattleCombineSkill::m_TeamSkillCountDownLabel},
    {"m_TeamSkillRoundBg", &BattleCombineSkill::m_TeamSkillRoundBg},
    {"m_TeamSkillNameLabel", &BattleCombineSkill::m_TeamSkillNameLabel},
    {"m_pNodeName", &BattleCombineSkill::m_pNodeName},
    {"m_TipNode", &BattleCombineSkill::m_TipNode},
    {"m_TeamSkillTips", &BattleCombineSkill::m_TeamSkillTips},
    {"onCastCombinSkill", &BattleCombineSkill::onCastCombinSkill},
};

BattleCombineSkill::BattleCombineSkill() {
    m_events.on(BattleEvent::NoTeamSkill, [this] { show(Locked); });
    m_events.on(BattleEvent::TeamSkillKnown,
                [this](const std::string& skill) { m_name = MCondition::instance()->getSkillName(skill); });
    m_events.on(BattleEvent::TeamSkillIn, [this](int rounds) {
        m_rounds = std::max(0, rounds);
        // A trial's guard counts no rounds: what isn't ready at once never will be.
        const bool counts = rules::rulesOf(theBattle().getBattlePattern()).hasTeamSkills;
        // With 2 rounds left it counts where the rules have team skills, and is locked elsewhere.
        // A negative number was raised to 0 above, so it means Ready too.
        show(m_rounds == 0 ? Ready : counts ? Counting : Locked);
    });
    m_events.on(BattleEvent::TeamSkillCast, [this] { show(Cast); });
    m_events.on(BattleEvent::WaveOver, [this](Battle_Result) {
        // m_rounds is still 0 here, so the button shows Counting with a 0 and can't cast until the
        // next TeamSkillIn.
        if (m_state == Ready) show(Counting);
    });
    m_events.on(BattleEvent::GuideTeamSkill, [this] { guideCombineSkill(); });
    m_events.on(BattleEvent::HideTeamTip, [this] { m_TipNode->setVisible(false); });
}

void BattleCombineSkill::show(State state) {
    m_state = state;
    const bool isToCome = state == Counting || state == Ready;
    at(m_LockSp).visible(state == Locked);
    at(m_castMenu)
        .color(state == Ready      ? Color{}
               : state == Counting ? Color{170, 170, 190}
                                   : Color{80, 80, 96});
    at(m_TeamSkillRoundBg).visible(state != Locked);
    at(m_TeamSkillCountDownLabel).text(isToCome ? std::to_string(m_rounds) : "-");
    at(m_TeamSkillNameLabel)
        .text(state == Locked ? MLanguage::getString("无组合技") : m_name)
        .color(isToCome ? Color{255, 227, 160} : Color{170, 176, 190});
    // Cleared in every state, so the loop of Ready ends with it and doesn't pile up when Ready is
    // shown twice.
    m_partNode->removeAllChildren();
    if (state == Ready) effects::loop(m_partNode, {effects::SceneFolder, "skill_2", effects::Light}, {});
}

void BattleCombineSkill::onCastCombinSkill() {
    BattleManager& battle = theBattle();
    if (m_state != Ready) return tellState();
    // In the first battles it waits for the guide's word.
    const bool isWithheld = battle.isFirstBattle() && !m_guide.isRunning();
    if (battle.isAutoTeamSkill() || isWithheld) return;
    battle.setCastOwnTeamSkill(true);
    // Shown at once, without waiting for TeamSkillCast: a second touch then finds the state no
    // longer Ready and gets only the tip.
    show(Cast);
    if (!m_guide.isRunning()) return;
    m_guide.stop();
    BattleEvent::GuideGoesOn.post();
}

void BattleCombineSkill::tellState() {
    // Nothing to tell while locked, nor after WaveOver has left Counting with 0 rounds. Ready
    // doesn't come here, since the only caller handles it.
    if (m_state == Locked || (m_state == Counting && m_rounds == 0)) return;
    at(m_TeamSkillTips)
        .text(m_state == Cast ? MLanguage::getString("组合计释放完")
                              : formatPrintf(MLanguage::getString("组合计倒计时"), {m_name, m_rounds}));
    m_TipNode->keepRealTime();
    m_TipNode->setVisible(true);
    BattleEvent::HideHeroTips.post();
    // HideTeamTip may hide the tip sooner.
    m_TipNode->once(2, "tip", [this] { m_TipNode->setVisible(false); });
}

void BattleCombineSkill::guideCombineSkill() {
    // Without a ready skill there is no cast to end the lesson, so the guide is told to go on at
    // once instead of waiting for one.
    if (m_state != Ready) return BattleEvent::GuideGoesOn.post();
    const std::string words = theBattle().guide().getGuideStr("combine_des");
    m_guide.start({{.lit = m_castMenu,
                    .clickable = true,
                    .light = GuideStep::Round,
                    .pointer = GuideStep::Down,
                    .seat = 3,
                    .speech = VWTutorialNPC::createFromCCB(
                        words, {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN,
                                .portrait = Sprite::create("download/images/hero/card_9902.png")}),
                    .alsoLit = m_pNodeName.get()}});
}
