/*
 * Opens the pages and dialogs of the super bosses. Where a view needs fresh data, the request goes
 * first and the view opens in the callback of its answer; the others open at once. Views learn
 * which boss they are for from "boss_id" in their parameters, next to whatever the caller passed
 * along.
 */
#include "Classes/Modules/Adventure/SPBoss/Boss/BossDialogs.h"
#include "Classes/Modules/Adventure/SPBoss/Boss/VSPBoss.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossRank.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossReport.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossStore.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VWSPLevelAward.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

JsonValue aboutBoss(const std::string& boss, const JsonValue& others = {}) {
    // Others that are not an object are dropped for an empty value, and a "boss_id" among them is
    // overwritten.
    JsonValue parameters = others.isObject() ? others : JsonValue();
    parameters.set("boss_id", boss);
    return parameters;
}

}  // namespace

void MSPBoss::showBoss(Id boss, const JsonValue& parameters) {
    askForBoss(boss, [all = aboutBoss(boss, parameters)] { runPage<VSPBoss>(all); });
}

void MSPBoss::showMyBoss(const JsonValue& parameters) {
    // The id is read once the answer is in, because the status may name another boss than the one
    // known when asking.
    ask(JsonValue::list({"spboss.get_spboss_status"}),
        [parameters] { runPage<VSPBoss>(aboutBoss(idOfBoss(), parameters)); });
}

void MSPBoss::showReport(const JsonValue& parameters) { runPage<VSPBossReport>(parameters); }

void MSPBoss::showRank(const JsonValue& parameters) { runPage<VSPBossRank>(parameters); }

void MSPBoss::getStore(const WayBack& back) {
    ask(JsonValue::list({"Spboss.shop"}), [back] { runPage<VSPBossStore>({}, back); });
}

void MSPBoss::showSituation(Id boss, std::function<void()> closed) {
    askForBoss(boss, [boss, closed] {
        // Attackers can be judged only after the answer. With none, a toast replaces the dialog
        // and closed is not called.
        if (SuperBoss::of(boss).attackers().empty()) return toast("无战况");
        showDialog<VWSPBossSituation>(aboutBoss(boss), closed);
    });
}

void MSPBoss::showAward(Id boss, ForView<> taken) { showDialog<VWSPBossAward>(aboutBoss(boss), taken); }

void MSPBoss::showLevelAward() { showDialog<VWSPLevelAward>(); }

void MSPBoss::showRule() {
    noteRuleShown();
    VWRule::showRule({"特殊漂流规则", {"text/spboss_rule_1.png", "download/images/notice/spboss_rule.png"}});
}
