#include "Classes/Modules/Adventure/SPBoss/Boss/BossDialogs.h"
#include "Classes/Modules/Adventure/SPBoss/Boss/VSPBoss.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossRank.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossReport.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VSPBossStore.h"
#include "Classes/Modules/Adventure/SPBoss/Lists/VWSPLevelAward.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

template <class Page>
void runBossPage(const JsonValue& parameters) {
    if (const Ref<Page> page = Page::createFromCCB()) page->runScene(parameters);
}

JsonValue aboutBoss(const std::string& boss, const JsonValue& others = {}) {
    JsonValue parameters = others.isObject() ? others : JsonValue();
    parameters.set("boss_id", boss);
    return parameters;
}

}  // namespace

void MSPBoss::showBoss(Id boss, const JsonValue& parameters) {
    askForBoss(boss, [all = aboutBoss(boss, parameters)] { runBossPage<VSPBoss>(all); });
}

void MSPBoss::showMyBoss(const JsonValue& parameters) {
    ask(JsonValue::list({"spboss.get_spboss_status"}),
        [parameters] { runBossPage<VSPBoss>(aboutBoss(idOfBoss(), parameters)); });
}

void MSPBoss::showReport(const JsonValue& parameters) { runBossPage<VSPBossReport>(parameters); }

void MSPBoss::showRank(const JsonValue& parameters) { runBossPage<VSPBossRank>(parameters); }

void MSPBoss::getStore(const JsonValue& parameters) {
    ask(JsonValue::list({"Spboss.shop"}), [parameters] { runBossPage<VSPBossStore>(parameters); });
}

void MSPBoss::showSituation(Id boss, std::function<void()> closed) {
    askForBoss(boss, [boss, closed] {
        if (SuperBoss::of(boss).attackers().empty()) return toast("无战况");
        if (const Ref<VWSPBossSituation> dialog = VWSPBossSituation::createFromCCB(closed))
            dialog->show(aboutBoss(boss));
    });
}

void MSPBoss::showAward(Id boss, ForView<> taken) {
    if (const Ref<VWSPBossAward> dialog = VWSPBossAward::createFromCCB(taken)) dialog->show(aboutBoss(boss));
}

void MSPBoss::showLevelAward() {
    if (const Ref<VWSPLevelAward> dialog = VWSPLevelAward::createFromCCB()) dialog->show();
}

void MSPBoss::showRule() {
    noteRuleShown();
    VWRule::showRule({"特殊漂流规则", {"text/spboss_rule_1.png", "download/images/notice/spboss_rule.png"}});
}
