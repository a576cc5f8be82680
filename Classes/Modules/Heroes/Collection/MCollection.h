#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Settings.h"

// The handbooks: what the player has ever owned. Two files add to what the server says: which heroes each
// player has looked at, and which items were ever seen on this device.
class MCollection : public Module {
public:
    using Id = const std::string&;
    using Ids = std::vector<std::string>;

    // In the writable directory. It lies among the downloads, but is none of them.
    static constexpr const char* ObtainedFile = "download/json/obtained.json";

    static MCollection* instance();
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

    static bool isHeroCollected(Id id) { return !player().heroes[id].isNull(); }
    static bool isEquipCollected(Id id) { return !player().equips[id].isNull(); }
    // One that is found in the bag is recorded: it stays collected when it has been used up.
    static bool isItemCollected(Id id);
    static bool equipObtained(Id id) { return !id.empty() && !obtained().get(id).isNull(); }
    static void recordObtained(Id id);

    static Ids collectedHeros();
    static Ids collectedHerosForTrial();  // Those that can fight.
    // By MHero's filters and orders.
    static Ids collectedHerosOrder(Ids ids, int filter, int order);
    static Ids collectedHerosOrder(int filter, int order) {
        return collectedHerosOrder(collectedHeros(), filter, order);
    }
    static Ids collectedHerosForTrialOrder(int filter, int order) {
        return collectedHerosOrder(collectedHerosForTrial(), filter, order);
    }

    // A hero is new until the handbook of the trial arena has shown it.
    static bool isNewHeroCollection(Id id);
    static bool hasNewHeroCollection();
    static void setNewHeroCollection(Id id);  // It has been seen;
    static void flushNewHeroCollection();     // and that lasts from here on.

    static void showHeroCollection(const JsonValue& parameters = {});  // {"from": "trial_arena"}
    static void showEquipCollection();
    // Else that handbook shows the spirits.
    static bool isShowEquipCollection() { return instance()->m_showsEquipment; }
    static void switchEquipCollection() { instance()->m_showsEquipment = !isShowEquipCollection(); }

private:
    struct Player {
        JsonValue heroes, equips, items;  // By id.
    };

    static Player& player() { return instance()->m_player; }
    static Settings& seenHeroes();
    static Settings& obtained();

    Player m_player;
    std::optional<Settings> m_seenHeroes, m_obtained;  // Read at the first use.
    bool m_showsEquipment = true;
};
