/*
 * Shows one list of bosses for two tabs. onEnter prepares the tabs, the choice of kinds and the
 * table once, then calls revalidate; a new tab or kind comes back to revalidate, which fetches the
 * trial ids again and has the table redraw. The table draws each row through fill, whose buttons
 * hand their own tab and trial to the helpers above it.
 */
#include "Classes/Modules/Competition/TrialArena/VTrialArenaBoss.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/TrialArena/TrialDialogs.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Asked twice, when a row is drawn and again when its button is pressed.
bool canShareTrial() { return MBathhouse::isOpen() && MTutorial::isBathhouseEnd(); }

void shareTrial(MTrialArena::BossTab tab, const std::string& trial) {
    if (!canShareTrial()) return toast("温泉解锁后开启");
    // The callback carries the tab, so showBoss opens on the one that the player shared from.
    MBathhouse::enterBathhouse(MTrialArena::boastOf(tab, trial), [tab] { MTrialArena::showBoss(tab); });
}

// Both ways take the same pair, a fight and the wanted trial_id. A guard trial goes straight to
// the attack page, the other kind asks for assistants first.
void challengeTrial(MTrialArena::BossTab tab, const std::string& trial) {
    const JsonValue wanted = JsonValue::object({{"trial_id", trial}});
    tab == MTrialArena::GuardTab ? MLevel::showAttack({&MTrialArena::GuardFight, wanted})
                                 : MFriend::getAssistants({&MTrialArena::BossFight, wanted});
}

}  // namespace

const ViewBindings<VTrialArenaBoss> VTrialArenaBoss::bindings = {
    {"m_pNodeTabs", &VTrialArenaBoss::m_pNodeTabs},
    {"m_pNodeTable", &VTrialArenaBoss::m_pNodeTable},
    {"m_pMenuItemType", &VTrialArenaBoss::m_pMenuItemType},
    {"m_pLabelName", &VTrialArenaBoss::m_pLabelName},
    {"onMenuBack", &VTrialArenaBoss::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuType", &VTrialArenaBoss::onMenuType},
};

void VTrialArenaBoss::onEnter() {
    VScene::onEnter();
    // Entering again keeps the tab, the chosen kind and the table as they are.
    if (!isFirstEntry() || !m_pNodeTabs) return;
    // Whatever isn't GuardTab opens the SP tab.
    m_tab = value().asInt() == MTrialArena::GuardTab ? MTrialArena::GuardTab : MTrialArena::SPTab;
    m_kinds = MTrialArena::spTrials();
    std::vector<std::string> names;
    for (const MTrialArena::SPTrial& kind : m_kinds) names.push_back(kind.name);
    // The names stand in the order of m_kinds, because revalidate uses the chosen row as an index
    // into it.
    m_kind = ListChoice({.key = "trial_arena_sp_trial", .names = names});

    const auto chosen = [this](int tab) { m_tab = static_cast<MTrialArena::BossTab>(tab), revalidate(); };
    // A tab's number is cast to BossTab, so the order of these names must follow that enum's
    // values.
    m_pNodeTabs->addChild(Tabs::create(
        {.names = {"公会BOSS", "漂流BOSS"}, .step = {0, -84}, .current = m_tab, .chosen = chosen}));
    m_table = listRows(m_pNodeTable, {.cell = {980, 164},
                                      .count = [this] { return m_trials.size(); },
                                      .file = "trial_arena_boss_cell",
                                      .fill = [this](At row, int index) { fill(row, m_trials[index]); }});
    revalidate();
}

void VTrialArenaBoss::revalidate() {
    const bool isGuard = m_tab == MTrialArena::GuardTab;
    // Without kinds there is no row to look up, so an empty one stands in.
    const MTrialArena::SPTrial kind = m_kinds.empty() ? MTrialArena::SPTrial{} : m_kinds[m_kind.row()];
    // The ids must be replaced before the table is refreshed below: its count and fill read
    // m_trials.
    m_trials = isGuard ? MTrialArena::guardTrials() : MTrialArena::trialIdsOfSP(kind.type);
    at(m_pLabelName).text(isGuard ? MLanguage::getString("公会BOSS入侵") : kind.name);
    at(m_pMenuItemType).visible(!isGuard && m_kind.isOffered());
    m_table->revalidate(false);
}

void VTrialArenaBoss::fill(At row, const std::string& trial) const {
    // The numbers of the children in trial_arena_boss_cell; both orders must change together.
    enum { Picture, Name, Weakness, Record, Doubles, Share, Challenge, Recommend };
    const bool isGuard = m_tab == MTrialArena::GuardTab;
    const std::string boss = isGuard ? MTrialArena::bossOfGuard(trial) : MTrialArena::bossOfSP(trial);
    // A count of kills for a guard trial, damage for the others; 0 hides the share button.
    const std::int64_t best = isGuard ? MTrialArena::killOfBoss(trial) : MTrialArena::damageOfSPBoss(trial);
    showFitted(row.child(Picture), HeroTypes::pathHeadOfId(MMonster::modelOfId(boss)), 119);
    row.child(Name).text(MMonster::nameOfId(boss));
    showFitted(row.child(Weakness),
               HeroTypes::pathOfNature(HeroTypes::restrained(MMonster::natureOfId(boss))), 40);
    row.child(Record).text(MLanguage::getString(isGuard ? "最多击杀 %1%" : "最高伤害 %1%", {best}));
    // One cell file serves both tabs, so what belongs to a single tab is switched on or off here.
    showHeads(row.child(Doubles).visible(!isGuard), MTrialArena::doubleHeros(trial), 2);
    row.child(Recommend).visible(isGuard).pressed([trial] { VWTrialArenaRecommend::showRecommend(trial); });
    row.child(Share).visible(best >= 1).ready(canShareTrial()).pressed([tab = m_tab, trial] {
        shareTrial(tab, trial);
    });
    row.child(Challenge).pressed([tab = m_tab, trial] { challengeTrial(tab, trial); });
}

void VTrialArenaBoss::onMenuType() {
    m_kind.ask(*this, [this] { revalidate(); });
}
