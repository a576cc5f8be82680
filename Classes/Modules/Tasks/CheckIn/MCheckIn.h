#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Awards for logging in: one for each of the first seven days in a row, and one for each day of the month on
// which the player has come. The counts and what was taken ride in the player's record.
class MCheckIn : public Module, public MUpdateDependency {
public:
    struct Day {
        int number = 0;  // From 1 on.
        JsonValue award;
    };

    static MCheckIn* instance();

    // It turns with its first day, at 5:00, as the player's count of days does.
    static int presentMonth();
    // What opens by itself once for each day of play, by its setting on the device.
    static constexpr const char* CheckInShown = "current_accumulate_login";
    static bool isShownToday(const std::string& setting);
    static void markShownToday(const std::string& setting);
    // --- Of the present month, in order; days without such an award are left out.
    static std::vector<Day> get_array_continue_qiri() { return daysWith("continuity_award"); }
    static std::vector<Day> get_qiri_data();  // The same, those that were taken first.
    static std::vector<Day> get_qd_data();    // The sign-in's, for the player's leader.
    static JsonValue awardOfLoginDay(int day);
    void onUpdateFinished() override { m_months.load(); }

    static bool isLoginDayTaken(int day);
    static bool isLoginDayDue(int day);
    static bool hasQIRI_reward();
    void onLogout() override { m_signedUntil = 0; }

    static void loginAward(int day, ForView<> claimed);
    // Signs in, unless that was done today. `granted` hears of the days whose awards came.
    static void checkAward(ForView<std::vector<int>> granted = {});

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    static std::vector<Day> daysWith(std::string_view column);

    Table m_months{"json/entry.json"};
    long m_signedUntil = 0;
};
