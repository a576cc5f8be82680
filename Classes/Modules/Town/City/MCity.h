#pragma once

#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// What goes on in the city, to which goHome() leads. What it asks of the city's page happens only while
// that is the one that runs.
class MCity : public Module {
public:
    static MCity* instance();

    void showView(const JsonValue& parameters = {}, View* owner = nullptr) override;
    static void showLevels();  // The campaign, where the player would go on.
    static void showFormation();
    static void showCheckIn();
    static void gotoCZ();  // Top-up; who has never paid sees the gift for it first.

    static void getPacksByCode(const std::string& code, ForView<JsonValue> awarded);

    // --- Of the running city
    static void showEgg();
    static void showEggHeroDetail(int index);
    static void showEquMergeGuide();
    static void showEquWearGuide();
    static void showEquStrenGuide();
    static void showExpGuide();
    static void setTitleTutorial();  // It looks anew which guide is due.
    static void canMove();           // Its guide is over.
    // Its marks follow within a second by themselves; these spare the wait.
    static void refreshMarks();
    static void refreshDesIcon() { refreshMarks(); }
    static void setActivityTips() { refreshMarks(); }
    static void update_activity_ani_button() { refreshMarks(); }
    static void setTitleArrow() { refreshMarks(); }

    // Whether the announcements may open by themselves.
    static void set_isTutorial_toCheck(bool allows) { instance()->m_guideAllowsBoard = allows; }
    static bool get_isTutorial_toCheck() { return instance()->m_guideAllowsBoard; }

private:
    bool m_guideAllowsBoard = true;
};
