#pragma once

#include <array>
#include <string>

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Items/Equip/MEquip.h"

// The inlay in hand: gems are picked hole by hole, then sent together.
class Inlay : public Module {
public:
    enum Removal { Risky, Paid };

    void onLogout() override { m_hand = {}; }

    static void begin(MEquip::Key key, const WayBack& back) { hand() = {.key = key, .back = back}; }
    // From its page, which makes way for the choice of each gem.
    static const WayBack& back() { return hand().back; }
    static const std::string& inlayKey() { return hand().key; }
    static Gem pickedFor(int hole);  // Without an id: none.
    static std::string newAddGem(int hole) { return nameOf(pickedFor(hole)); }
    static void didSelectGem(int hole, const Gem& gem);
    static void clearAddGems() { hand().picked = {}; }
    static Gems gemsForHole(int hole);
    // Both are over when `done` runs: it hears what was picked, or whether the gem came out whole.
    static void startMosaic(ForView<std::array<Gem, MEquip::HoleCount>> done);
    static void startRemoveGem(int hole, Removal removal, ForView<bool> done);

private:
    struct Hand {
        std::string key;
        WayBack back;
        std::array<Gem, MEquip::HoleCount> picked;
    };

    static Hand& hand();
    // Of gems of one id each contracted one is told from the others by its key, as in a hole.
    static std::string nameOf(const Gem& gem) { return gem.isContracted() ? gem.key : gem.id; }

    Hand m_hand;
};
