#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Activities/Activity/Activity.h"

// The server's activities and the player's claims, and the two rewards by level: the fund and the packs.
// What a single activity allows is Activity's to say.
class MActivity : public Module, public MUpdateDependency {
public:
    static constexpr int NoStep = -1;
    static MActivity* instance();

    // --- Time-limited activities
    static Activity activityOf(std::string_view key);  // Of no kind when there is none.
    // Their keys as the hall lists them: first those with something to claim, else by kind and key.
    static std::vector<std::string> listedKeys();
    static bool hasBadge(const Activity& activity);  // In that list.
    static int numOfShortActiviy();                  // Those with something to claim now.
    static bool isHasNewHuodong();

    static void renew(ForView<> done = {});  // Asks for all of them.
    // `goods` names what an exchange takes.
    static void complete_activity(ForView<> done, const Activity& activity, int step = NoStep,
                                  const JsonValue& goods = {});

    // --- The lucky wheel's button
    static bool isTurnplateOpen() { return !openWheel().isNull(); }
    static int timesForFreeTurnplate() { return openWheel()["free_time"].asInt(); }
    static void setTimesForFreeTurnplate(int times);

    // --- Rewards by level: lists of rows, the lowest "lv" first
    static const JsonValue& get_activity_lj() { return instance()->m_fund; }   // With "gold".
    static const JsonValue& get_activity_lb() { return instance()->m_packs; }  // With "present".
    static bool hasLjAward();
    static bool hasLbAward();

    // Claims: the kind is "cash" for the fund, "present" for a pack.
    static void get_activity_lj(ForView<> done, int level, const std::string& kind);
    static void buy_activity_lj(ForView<> done);

    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    // --- Pages
    static void get_activity_client_data();        // Opens the hall; without any activity, on its forecast.
    static void show_VWActivity_personal_kuang();  // The exchange that was left for a sweep.

private:
    struct Player {
        JsonValue claims;   // By kind and key: {"c0": …, "c1": …}, one counter a step.
        JsonValue limited;  // The time-limited activities, by key.
        JsonValue wheels;
    };

    static const JsonValue& openWheel();
    static std::vector<Activity> all();  // By key.

    JsonValue m_fund, m_packs;
    Player m_player;
};
