/*
 * Lets the lord of a floor look through its rules, set one or cancel the one in force. The rule in
 * force is not stored here but asked of MTower whenever it is needed, both for the panel and for
 * each row. Setting leads through the formation view, while cancelling is requested directly and
 * refreshes the dialog on the answer.
 */
#include "Classes/Modules/Competition/Tower/Floor/VWTowerRuleSet.h"

#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/TowerRulePanel.h"

const ViewBindings<VWTowerRuleSet> VWTowerRuleSet::bindings = {
    {"m_pNodeTable", &VWTowerRuleSet::m_pNodeTable},
    {"m_pNodeEmpty", &VWTowerRuleSet::m_pNodeEmpty},
    {"m_pNodeCurrent", &VWTowerRuleSet::m_pNodeCurrent},
    {"m_pNodeRule", &VWTowerRuleSet::m_pNodeRule},
    {"m_pNodeNoRule", &VWTowerRuleSet::m_pNodeNoRule},
    {"m_pNodeTips", &VWTowerRuleSet::m_pNodeTips},
    {"onMenuFormation", &VWTowerRuleSet::onMenuFormation},
    {"onMenuTips", &VWTowerRuleSet::onMenuTips},
    {"onMenuClose", &VWTowerRuleSet::exit},
};

Ref<VWTowerRuleSet> VWTowerRuleSet::createFromCCB(int floor) {
    const auto dialog = loadView<VWTowerRuleSet>("tower_RuleSet");
    if (!dialog) return nullptr;
    // Taken once and copied into the table's callbacks, so the list of rules stays fixed while the
    // dialog is open.
    const std::vector<std::string> rules = MTower::get_rules_by_floor(floor);
    dialog->m_floor = floor;
    // With floor 0 the part about the current rule stays hidden.
    at(dialog->m_pNodeCurrent).visible(floor > 0);
    at(dialog->m_pNodeEmpty).visible(rules.empty());
    // The table must exist before setTowerRule, which refreshes it. The callback holds a plain
    // pointer, as a Ref would let the dialog and its own table keep each other alive.
    dialog->m_table = listRows(
        dialog->m_pNodeTable,
        {.cell = {860, 88},
         .count = [count = rules.size()] { return count; },
         .file = "tower_RuleSet_cell",
         .fill = [rules, self = dialog.get()](At row, int index) { self->fill(row, rules[index]); }});
    dialog->setTowerRule();
    return dialog;
}

// Refreshing the table makes each visible row compare itself with the rule in force again, which
// swaps its buttons.
void VWTowerRuleSet::setTowerRule() {
    const std::string rule = MTower::get_occupy_rule_Oftower();
    describeTowerRule(at(m_pNodeRule).visible(!rule.empty()), rule);
    at(m_pNodeNoRule).visible(rule.empty());
    m_table->refresh();
}

// With rule A in force, A's row shows Cancel and the mark, and the others show Set but not ready.
// With none in force, Set is ready on the rows.
void VWTowerRuleSet::fill(At row, const std::string& rule) {
    enum { Rule, Set = 14, Cancel, InForce = 21 };
    const std::string current = MTower::get_occupy_rule_Oftower();
    describeTowerRule(row.child(Rule), rule);
    row.child(InForce).visible(rule == current);
    row.child(Cancel).visible(rule == current).pressed([this] { cancelRule(); });
    row.child(Set).visible(rule != current).ready(current.empty()).pressed([this, rule] {
        onMenuSetRule(rule);
    });
}

// One rule must be cancelled before another is chosen. Nothing is set here; the rule and the floor
// go to the formation view.
void VWTowerRuleSet::onMenuSetRule(const std::string& rule) {
    if (!MTower::get_occupy_rule_Oftower().empty()) return toast("请您先取消设定");
    MFormation::instance()->showView(
        JsonValue::object({{"team", MFormation::TowerTeam}, {"rule", rule}, {"floor", m_floor}}), nullptr);
}

// An empty rule stands for cancelling. The message follows what MTower holds after the answer, so
// it reports a cancellation only if the rule is really gone.
void VWTowerRuleSet::cancelRule() {
    MTower::tower_set_rule(
        "", {this, [](VWTowerRuleSet& dialog) {
                 toast(MTower::get_occupy_rule_Oftower().empty() ? "取消设定成功" : "设定成功");
                 dialog.setTowerRule();
             }});
}

// Passes the floor but no rule, unlike onMenuSetRule.
void VWTowerRuleSet::onMenuFormation() {
    MFormation::instance()->showView(JsonValue::object({{"team", MFormation::TowerTeam}, {"floor", m_floor}}),
                                     nullptr);
}
