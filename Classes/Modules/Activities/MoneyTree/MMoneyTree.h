#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "engine/core/Bounds.h"

// What the server has set for the money tree.
struct MTActivity {
    long end = 0;
    Amount price = 0, refreshCost = 0;  // Diamonds for a paid play, and for other prizes.
    Amount monsterHp = 0;
    int nature = 0;
    int seconds = 0;  // Of a game.
    JsonValue awards;
};

// The money tree, an activity: the player's five strongest heroes strike it for some seconds, as often as the
// player taps, and the server pays by the strikes. One play a day is free; a paid one is paid at its end.
class MMoneyTree : public Module {
public:
    static MMoneyTree* instance();
    static MMoneyTree* getInstance() { return instance(); }

    static MTActivity getStructData();
    static bool isOpen();
    static int getActivityUsedFreeTime() { return player().activity["used_free_times"].asInt(); }
    static int getUsedFreeTime() { return player().tree["used_free_times"].asInt(); }
    static int getUsedTime() { return player().tree["used_times"].asInt(); }
    static int playsLeft();
    static JsonValue getAwardBox() { return player().tree["award_box"]; }  // The strikes that win each prize.
    static JsonValue getShowAwardAtIndex(int box);

    // Those chosen when the page was opened, by their keys, and the damage of one strike.
    static std::vector<std::string> getArrayHeros() { return player().heroes; }
    static int getTotalZhandouli();
    // What a hero's strength counts against a tree. For the choice of heroes light and dark, which beat each
    // other, take the loss as well as the gain.
    enum class Purpose { Damage, Choice };
    static int strengthAgainst(int treeNature, int heroNature, int strength, Purpose purpose);

    // Takes the activities of this kind, by key; the first counts.
    void updateData(const JsonValue& activities) override;
    void onLogout() override { m_player = {}; }

    static void renew(ForView<> done);  // The day's tree and its heroes.
    static void refresh();
    static void endGame(int strikes, ForView<JsonValue> awarded);

    // Asks for the activity and then for the player's tree; the page opens when both have come.
    void openPage(const JsonValue& parameters, View* owner) override;
    static void enterGame();

private:
    struct Player {
        JsonValue activity, tree;
        std::vector<std::string> heroes;
    };

    static Player& player() { return instance()->m_player; }
    static void getHeros();
    static void askForTree(const std::function<void()>& done);
    static bool takeTree(const JsonValue& reply);
    static void showPage();

    Player m_player;
};
