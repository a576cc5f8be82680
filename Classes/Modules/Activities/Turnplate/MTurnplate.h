#pragma once

#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Items/Item/Element.h"

// The lucky wheel; MActivity knows when it turns. Its prizes are a ladder: n lit slots open the first n, and
// taking one of them ends the cycle. Whichever reply finds the wheel closed says so and leads off its page.
class MTurnplate : public Module {
public:
    static constexpr int Slots = 8;
    struct Roll {
        std::vector<int> stops;  // The slots, in order.
        Element award;           // What it gave besides; may be of no kind.
    };

    static MTurnplate* instance();

    bool isAvailable() override { return !m_player.data.isNull(); }
    static long timeOfRefresh() { return cycle()["refresh"].asTime(); }
    static bool isCycleOver();
    static int timesForFree() { return cycle()["free_time"].asInt(); }
    static int timesOfPurchase() { return cycle()["roll_num"].asInt(); }
    static int countOfLighting();
    static bool isOpenAtIndex(int slot);
    static int position() { return slotOf(cycle()["last_pos"]); }
    static Amount costOfTurn();
    static Element awardAtIndex(int cell) { return Element::elementOfData(cycle()["list"][cell]); }

    static void getData(ForView<> loaded);
    static void turn(ForView<Roll> rolled);
    static void takeAward(int cell, ForView<JsonValue> taken);

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    void openPage(const JsonValue& parameters, View* owner) override;
    static void showRule();
    static bool hasShownRule();

private:
    struct Player {
        JsonValue config, data;
    };

    static const JsonValue& cycle() { return instance()->m_player.data; }
    static int slotOf(const JsonValue& number) { return (number.toInt() % Slots + Slots) % Slots; }
    // False when the wheel has closed.
    static bool accept(const JsonValue& data);
    static void leavePage();

    Player m_player;
};
