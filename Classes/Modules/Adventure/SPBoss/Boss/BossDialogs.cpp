/*
 * Two dialogs about a super boss, one listing the awards for its kill and one its attackers. Both
 * look the boss up by the "boss_id" in their value on first entry and fill a table from it. The
 * award dialog acts only after it has left: it takes the award, or shows the attackers and then
 * comes back.
 */
#include "Classes/Modules/Adventure/SPBoss/Boss/BossDialogs.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Players/PlayerRow.h"

namespace {

struct KillPrize {
    Element element;
    std::string reason;
    bool isDoubled = false;
};

// Flattens the four parts of the kill award into one list in display order. A part with two
// elements gives two rows with the same reason, and an empty part gives none.
std::vector<KillPrize> prizesOf(const SuperBoss& boss) {
    std::vector<KillPrize> prizes;
    const auto add = [&](const JsonValue& award, const std::string& reason, bool doublesCoins) {
        // Only money in the drop can be marked as doubled. The mark controls a sign in the row;
        // the amount isn't changed here.
        for (const Element& element : Element::elementsOfData(award))
            prizes.push_back({element, reason, doublesCoins && element.type == Element::Money});
    };
    const SuperBoss::KillAward award = boss.killAward();
    // Doubling is judged by the time of death, not by the moment the dialog opens.
    add(award.drop, MLanguage::getString("BOSS掉落"), MSPBoss::isDoubleSPCoin(boss.timeOfDeath()));
    add(award.constant, MLanguage::getString("BOSS%1%级奖励", {boss.level()}), false);
    add(award.extra, MLanguage::getString("迅速讨伐奖励"), false);
    add(award.terminate, MLanguage::getString("最后一击"), false);
    return prizes;
}

}  // namespace

const ViewBindings<VWSPBossAward> VWSPBossAward::bindings = {
    {"m_pNodeTable", &VWSPBossAward::m_pNodeTable},
    {"onMenuTake", &VWSPBossAward::onMenuTake},
    {"onMenuSituation", &VWSPBossAward::onMenuSituation},
    {"onMenuClose", &VWSPBossAward::exit},
};

Ref<VWSPBossAward> VWSPBossAward::createFromCCB(ForView<> taken) {
    const Ref<VWSPBossAward> dialog = loadView<VWSPBossAward>("spboss_award.ccbi");
    if (dialog) dialog->m_taken = std::move(taken);
    return dialog;
}

void VWSPBossAward::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    const std::vector<KillPrize> prizes = prizesOf(SuperBoss::of(value()["boss_id"].asText()));
    // The filler owns a copy of the list, so it doesn't depend on the local one outliving
    // onEnter().
    const auto fill = [prizes](At row, int index) {
        showAward(row, prizes[index].element);
        row.child(4).text(prizes[index].reason);
        row.child(5).visible(prizes[index].isDoubled);
    };
    MSound::playSound("dialogue.mp3");
    listFitting(m_pNodeTable, {.cell = {0, 130},
                               .count = [count = prizes.size()] { return count; },
                               .file = "spboss_award_cell",
                               .fill = fill});
}

// The first choice wins: once the dialog is leaving, a second tap adds no further action.
void VWSPBossAward::leaveTo(std::function<void()> then) {
    if (!isLeaving()) tellWhenLeft(std::move(then));
    exit();
}

void VWSPBossAward::onMenuTake() {
    // The boss and the callback are captured by value, because this runs when the dialog has left
    // and its members may be gone.
    leaveTo([boss = value()["boss_id"].asText(), taken = m_taken] { MSPBoss::takeAward(boss, taken); });
}

void VWSPBossAward::onMenuSituation() {
    leaveTo([boss = value()["boss_id"].asText(), taken = m_taken] {
        MSPBoss::showSituation(boss, [=] {
            // Closing the attackers brings the award dialog back with the same callback, unless
            // the view behind that callback is gone.
            if (!taken.isGone()) MSPBoss::showAward(boss, taken);
        });
    });
}

const ViewBindings<VWSPBossSituation> VWSPBossSituation::bindings = {
    {"m_pNodeTable", &VWSPBossSituation::m_pNodeTable},
    {"onMenuClose", &VWSPBossSituation::exit},
};

Ref<VWSPBossSituation> VWSPBossSituation::createFromCCB(std::function<void()> closed) {
    const Ref<VWSPBossSituation> dialog = loadView<VWSPBossSituation>("spboss_situation.ccbi");
    // closed runs when the dialog has left, which is how the award dialog gets its turn again.
    if (dialog) dialog->tellWhenLeft(std::move(closed));
    return dialog;
}

void VWSPBossSituation::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    const std::vector<SuperBoss::Attacker> attackers = SuperBoss::of(value()["boss_id"].asText()).attackers();
    // Row and attacker share an index, so the table keeps the order that attackers() returns.
    const auto fill = [attackers](At row, int index) {
        showPlayer(row.child(0), PlayerLine::of(attackers[index].uid));
        row.child(2).text(attackers[index].times);
        row.child(3).text(attackers[index].damage);
        row.child(4).text(attackers[index].combo);
    };
    MSound::playSound("dialogue.mp3");
    listFitting(m_pNodeTable, {.cell = {0, 130},
                               .count = [count = attackers.size()] { return count; },
                               .file = "spboss_situation_cell",
                               .fill = fill});
}
