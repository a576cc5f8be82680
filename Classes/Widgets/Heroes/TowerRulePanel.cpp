#include "Classes/Widgets/Heroes/TowerRulePanel.h"

#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Widgets/Heroes/VWHero.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

namespace {

enum RuleKind { ByCareer = 1, ByNature, ByGrade, ByHero };
constexpr int mostRuleValues = 3, firstRuleIcon = 1, firstRuleSeparator = 4, firstRuleHero = 11;

void showRuleValue(At icon, int kind, const std::string& value) {
    icon.visible(kind >= ByCareer && kind <= ByGrade);
    if (kind == ByCareer) icon.as<Sprite>()->setPictureOf(*MHero::ImageOfCareer(leadingInt(value)));
    if (kind == ByNature) icon.picture("ui/battle/t_sx_" + value + ".png");
    if (kind == ByGrade) icon.picture("ui/battle/t_wj_" + value + ".png");
    if (kind == ByHero) {
        const Ref<VWHero> hero = VWHero::createFromCCB(value, 0, 0);
        hero->setLevelVisible(false);
        at(hero).place(icon.node()->position()).scale(0.55f);
        const int tag = firstRuleHero + icon.node()->tag() - firstRuleIcon;
        icon.parent().node()->removeChild(tag);
        icon.parent().node()->addChild(hero, 0, tag);
    }
}

}  // namespace

void showTowerRule(At panel, const std::string& rule, int team) {
    panel.visible(true);
    const int kind = leadingInt(MTower::get_rule_type_by_rule(rule));
    const std::vector<std::string> values = split(MTower::get_rule_icon_by_rule(rule), ",");
    const bool isKept = MTower::isMatchRule(team, rule);
    for (int i = 0; i < std::min<int>(std::ssize(values), mostRuleValues); ++i) {
        const At icon = panel.child(firstRuleIcon + i);
        showRuleValue(icon, kind, values[i]);
        if (i > 0) panel.child(firstRuleSeparator + i - 1).visible(true);
        icon.opacity(255).stop();
        if (!isKept) icon.run(act::blink(0.5, 0));
    }
}
