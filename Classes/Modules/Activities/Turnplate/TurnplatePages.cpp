// The ways to the wheel, off it, and to its rules.
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/Modules/Activities/Turnplate/VTurnplate.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"

namespace {

constexpr const char* WheelRuleSetting = "turnplate_rule";

}  // namespace

void MTurnplate::openPage(const JsonValue&, View*) {
    getData({VScene::running(), [](VScene&) { runPage<VTurnplate>(); }});
}

void MTurnplate::leavePage() {
    if (VScene::running<VTurnplate>()) goHome();
}

bool MTurnplate::hasShownRule() { return PlayerSettings::getBoolForKey(WheelRuleSetting, false); }

void MTurnplate::showRule() {
    PlayerSettings::setBoolForKey(WheelRuleSetting, true);
    VWRule::showRule({"命运之轮", {"text/cyzp_gz.png"}});
}
