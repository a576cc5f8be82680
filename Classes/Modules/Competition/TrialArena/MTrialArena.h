#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

struct CombinationCareer;
struct CombinationHero;

// The trial arena, where a lineup of its own fights, made of hero types from the handbook. Its pages aren't
// built yet.
class MTrialArena : public Module {
public:
    static MTrialArena* instance();

    static std::string heroInFormation(int slot) {
        return lineup()["list"][std::to_string(slot + 1)].asText();
    }
    static bool isInFormation(std::string_view heroId);
    static int leader() { return lineup()["leader"].asInt() - 1; }
    static int strength() { return lineup()["strength"].asInt(); }
    static CombinationHero combinationHeroOfFormation();
    static CombinationCareer combinationCareerOfFormation();
    static bool isCombinationAvailable();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    void showView(const JsonValue& parameters, View* owner) override;
    static void showBoss(int tab);
    static void showFormation(const JsonValue& parameters);

private:
    static const JsonValue& lineup() { return instance()->m_player["lineup"]; }

    JsonValue m_player;
};
