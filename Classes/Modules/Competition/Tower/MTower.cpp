#include "Classes/Modules/Competition/Tower/MTower.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/ViewBase/NotYet.h"
#include "engine/core/Text.h"

namespace {

enum RuleType { Careers = 1, Natures, Grade };
constexpr int FrontSlots = 3, AllSlots = 5;

}  // namespace

MTower* MTower::instance() { return Session::manager<MTower>(); }

bool MTower::isMatchRule(int team, Rule rule) {
    const int type = leadingInt(get_rule_type_by_rule(rule));
    if (type != Careers && type != Natures && type != Grade) return true;
    std::vector<int> held, wanted;
    for (int slot = 0; slot < (type == Grade ? AllSlots : FrontSlots); ++slot) {
        const std::string hero = MFormation::heroInFormation(team, slot);
        if (hero.empty()) continue;
        held.push_back(type == Careers   ? MHero::careerOfKey(hero)
                       : type == Natures ? MHero::natureOfKey(hero)
                                         : MHero::gradeOfKey(hero));
    }
    for (const std::string& value : split(get_rule_icon_by_rule(rule), ","))
        wanted.push_back(leadingInt(value));
    if (type == Grade) wanted.assign(AllSlots, int{wanted.empty() ? 0 : wanted.front()});
    // Each value needs a hero of its own.
    std::ranges::sort(held);
    std::ranges::sort(wanted);
    return std::ranges::includes(held, wanted);
}

void MTower::showView(const JsonValue&, View*) { notYet("通天塔", Instead::City); }
void MTower::tower_isopen() { notYet("竞技"); }
void MTower::tower_set_rule(const JsonValue&) { notYet("通天塔", Instead::City); }
void MTower::showTowerRuleView() { notYet("通天塔", Instead::City); }

void MTower::showEggView() {
    MEgg::showSummon(JsonValue::object({{"from", "VTower"}, {"from_sub", "drift_entry"}}));
}
