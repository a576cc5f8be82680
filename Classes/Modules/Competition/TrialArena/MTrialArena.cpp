#include "Classes/Modules/Competition/TrialArena/MTrialArena.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/ViewBase/NotYet.h"

MTrialArena* MTrialArena::instance() { return Session::manager<MTrialArena>(); }

bool MTrialArena::isInFormation(std::string_view heroId) {
    for (int slot = 0; slot < 5; ++slot)
        if (heroInFormation(slot) == heroId) return true;
    return false;
}

CombinationHero MTrialArena::combinationHeroOfFormation() {
    return MSkill::combinationHeroOfFormation({heroInFormation(0), heroInFormation(1), heroInFormation(2)});
}

CombinationCareer MTrialArena::combinationCareerOfFormation() {
    return MSkill::combinationCareerOfFormation({heroInFormation(0), heroInFormation(1), heroInFormation(2)});
}

bool MTrialArena::isCombinationAvailable() {
    return !combinationHeroOfFormation().skill.empty() || !combinationCareerOfFormation().skill.empty();
}

void MTrialArena::updateData(const JsonValue& data) {
    mergeMember(m_player, data, "trialarena");
    // Slots that are no longer named are empty.
    if (const JsonValue& sent = data["trialarena"]["lineup"]; sent.has("list"))
        m_player.edit("lineup").set("list", sent["list"]);
}

void MTrialArena::showView(const JsonValue&, View*) { notYet("体验馆", Instead::City); }
void MTrialArena::showBoss(int) { notYet("体验馆", Instead::City); }
void MTrialArena::showFormation(const JsonValue&) { notYet("体验馆"); }
