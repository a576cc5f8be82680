#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// What goes on in the city, to which goHome() leads. What it asks of the city's page happens only while
// that is the one that runs.
class MCity : public Module {
public:
    static MCity* instance();

    void openPage(const JsonValue& parameters, View* owner) override;
    static void showLevels();  // The campaign, where the player would go on.
    static void showFormation();
    static void showCheckIn();
    static void gotoCZ();  // Top-up; who has never paid sees the gift for it first.

    // Once a session the shell is told who plays.
    static void reportRole();

    static void getPacksByCode(const std::string& code, ForView<JsonValue> awarded);

    // --- Of the running city
    static void showEgg();
    static void showEggHeroDetail(int index);
    static void showEquMergeGuide();
    static void setTitleTutorial();  // It looks anew which guide is due.

    void onLogout() override { m_isRoleReported = false; }

private:
    bool m_isRoleReported = false;
};
