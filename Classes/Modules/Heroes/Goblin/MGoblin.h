#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinFeeding.h"

// Spirits, which the code calls goblins: artefacts that a hero wears, one at most, and whose values add to
// the hero's. Everybody asks here: MGoblin::nameOfId(id), MGoblin::levelOfKey(key). The queries stand in the
// three headers of Model/: types, roster, feeding.
class MGoblin : public Module, public MUpdateDependency, public GoblinFeeding {
public:
    static MGoblin* instance();
    bool isAvailable() override;
    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override;
    void onLogout() override;

    static bool isForcingGoblin();  // Does the spirits' guide hold the player?

    // --- Rerolls
    static Element costOfBaptize(Key key);
    static Element costOfMutate(int tierFilter);
    // Between what the last reroll of growth drew, whichever spirit's that was.
    struct Range {
        int lowest = 0, highest = 0;
    };
    static Range hpRange() { return rangeOf("hp"); }
    static Range attackRange() { return rangeOf("attack"); }
    static Range defenseRange() { return rangeOf("defense"); }

    // --- Requests. They test nothing; `done` runs after a good answer.
    static void exchange(Id id, ForView<std::string> done);  // Hears the new key; empty when none came.
    static void equip(std::string_view heroKey, Key key, ForView<> done);
    static void unequip(std::string_view heroKey, Key key, ForView<> done);
    static void feed(Key key, const GoblinMaterials& materials, ForView<> done);
    static void baptize(Key key, ForView<> done);
    static void mutate(Key key, int tierFilter, ForView<> done);

    // --- Pages (GoblinPages.cpp). Below the level for spirits each of them only says so.
    static void showLevelLimit();
    static void showGoblin(Key key);  // Empty: the first of the bag.
    static void pushGoblin(Key key);
    static void showGoblinBag();
    static void showGoblinExchange();
    // What the hero is to wear. It leads to the hero's page, which gets `heroPage` as its parameters.
    static void showGoblinSelection(std::string_view heroKey, const WayBack& heroPage = {});
    // Dialogs on `page`, or else on the running one.
    static void showGoblinFeed(Key key, View* page);
    static void showGoblinBaptize(Key key, View* page);
    static void showGoblinMutate(Key key, View* page);

private:
    static Range rangeOf(std::string_view value);

    JsonValue m_growthRanges;
};
