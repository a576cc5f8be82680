/*
 * Turns a tower rule into up to three icons on a panel whose children are found by tag. MTower
 * gives the rule's type and a comma-separated list of values, and the type decides which picture a
 * value stands for. Both public functions fill the icons the same way; one then lets them blink by
 * the team's lineup, the other adds the words.
 */
#include "Classes/Widgets/Heroes/TowerRulePanel.h"

#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/TowerRules.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"

namespace {

// Tags: the icons are 1 to 3, the separators between them 4 and 5.
constexpr int mostRuleValues = 3, firstRuleIcon = 1, firstRuleSeparator = 4, ruleWords = 11;
constexpr float ruleIconWidth = 60;

void showRuleValue(At icon, int type, const std::string& value) {
    auto* sprite = icon.as<Sprite>();
    if (!sprite) return;
    if (type == towerRules::Careers) icon.picture(HeroTypes::ImageOfCareer(leadingInt(value)));
    if (type == towerRules::Natures) icon.picture("ui/battle/t_sx_" + value + ".png");
    if (type == towerRules::Grade) icon.picture("ui/battle/t_wj_" + value + ".png");
    if (type == towerRules::Heroes) icon.picture(HeroTypes::pathHeadOfId(value));
    // Shrinks wide pictures but enlarges none: 120 points give a scale of 0.5, while 40 give 1. It
    // has to follow the change of picture, whose width it reads.
    icon.scale(ruleIconWidth / std::max(sprite->size().width, ruleIconWidth));
}

void showRuleValues(At panel, const std::string& rule) {
    const int type = leadingInt(MTower::get_rule_type_by_rule(rule));
    const std::vector<std::string> values = split(MTower::get_rule_icon_by_rule(rule), ",");
    for (int i = 0; i < mostRuleValues; ++i) {
        // A type outside the known range hides all icons, as do missing values; this needs the
        // types from Careers to Heroes to be consecutive.
        const bool isShown =
            i < std::ssize(values) && type >= towerRules::Careers && type <= towerRules::Heroes;
        const At icon = panel.child(firstRuleIcon + i).visible(isShown);
        if (isShown) showRuleValue(icon, type, values[i]);
        // The separator before an icon goes with it: icon 1 has tag 4, icon 2 has tag 5. With a
        // single value neither is seen.
        if (i > 0) panel.child(firstRuleSeparator + i - 1).visible(isShown);
    }
}

}  // namespace

void showTowerRule(At panel, const std::string& rule, int team) {
    showRuleValues(panel.visible(true), rule);
    for (int i = 0; i < mostRuleValues; ++i) {
        // Clears the blink of the previous call, so that a rule which is now kept stands still at
        // full opacity.
        const At icon = panel.child(firstRuleIcon + i).opacity(255).stop();
        if (!MTower::isMatchRule(team, rule)) icon.run(act::blink(0.5, 0));
    }
}

void describeTowerRule(At panel, const std::string& rule) {
    showRuleValues(panel, rule);
    panel.child(ruleWords).text(MTower::get_rule_desc_by_rule(rule));
}
