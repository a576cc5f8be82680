#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The tower: the rules that the lord of a floor may set for lineups, and the player's prestige. Its pages
// aren't built yet.
class MTower : public Module, public MUpdateDependency {
public:
    static MTower* instance();

    using Rule = const std::string&;

    // "1" careers, "2" natures, "3" a grade; and which of them, parted by commas.
    static std::string get_rule_type_by_rule(Rule rule) { return instance()->m_rules[rule]["type"].asText(); }
    static std::string get_rule_icon_by_rule(Rule rule) { return instance()->m_rules[rule]["icon"].asText(); }
    static bool isMatchRule(int team, Rule rule);
    void onUpdateFinished() override { m_rules.load(); }

    static int get_prestige_oftower() { return instance()->m_player["prestige"].asInt(); }
    void updateData(const JsonValue& data) override { mergeMember(m_player, data, "tower"); }
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;
    static void tower_isopen();  // Leads to the hall of all competitions.
    static void tower_set_rule(const JsonValue& parameters);
    static void showTowerRuleView();
    static void showEggView();  // Summons for prestige.

private:
    Table m_rules{"json/tower_rule.json"};
    JsonValue m_player;
};
