// The ways to the wheel, off it, and to its rules.
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"
#include "Classes/Modules/Activities/Turnplate/VTurnplate.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr const char* WheelRuleSetting = "turnplate_rule";

std::string section(const char* heading, const char* words) {
    constexpr Color Gold{255, 214, 120};
    return RichText::colored(Gold, heading) + "</Chr>" + words;
}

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
    VWRule::showRule({"命运之轮",
                      {section("转动",
                               "轮盘上挂着八盏灯。光停在哪一盏，就收下哪一盏；"
                               "停在空位上，只有一份小小的安慰。运气好的时候，光会连转两次。"),
                       section("奖励", "每收下一盏灯，就按顺序点亮一份奖励，越往后越珍贵。"),
                       section("领取", "随时可以从点亮的奖励中带走一份。领取之后奖励全部熄灭，重新开始。"),
                       section("价格", "每天有免费的次数，用完之后需要钻石。同一轮里转得越多，价格越高。"),
                       section("重置", "每天5点重新开始，没有领取的奖励不会保留。")}});
}
