#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Two small tables that several features share: when activities are open, and how the keepers of four places
// greet the player.
class MConfig : public Module, public MUpdateDependency {
public:
    static MConfig* instance();

    // As ServerClock::getTimeStatus() reads it; null when there is none of that name.
    static const JsonValue& activity(std::string_view name) { return instance()->m_activities[name]; }
    static const JsonValue& get_Tower_Shop_value() { return activity("tower_shop"); }

    // Each time one of their lines, at random.
    static std::string greetingOfEquip() { return greeting("1"); }
    static std::string greetingOfHouse() { return greeting("2"); }
    static std::string greetingOfDrift() { return greeting("3"); }
    static std::string greetingOfTower() { return greeting("4"); }

    void onUpdateFinished() override;

private:
    static std::string greeting(std::string_view place);

    Table m_activities{"json/activity.json"};
    Table m_greetings{"json/arena_sec.json"};
};
