// How MEquip dresses a hero with one tap.

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/ForgeGuide.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

// The hero's career is looked up among the member names of the row's "limit", so a piece without
// that entry is refused.
bool MEquip::checkCareerLimit(Key key, const std::string& heroKey) {
    return usableOfCareer(idOfKey(key), MHero::careerOfKey(heroKey));
}

// Family treasures raise different things, so one that the player chose stays. Among equals the worn one
// does.
std::string MEquip::betterEquip(const std::string& heroKey, int type) {
    const std::string worn = MHero::usedEquipOfKey(heroKey, type);
    if (type == Treasure && !worn.empty()) return {};
    std::string best;
    // Starting at -1 lets even a piece worth 0 fill an empty place.
    int bestValue = isExist(worn) ? propValueOfKey(worn) : -1;
    for (Key key : myEquips()) {
        if (isWorn(key) || typeOfKey(key) != type || !checkCareerLimit(key, heroKey)) continue;
        // Being strictly greater matters: with 50 worn and 50 and 60 free, the 60 wins, and among
        // equal free pieces the first in the store does.
        if (const int value = propValueOfKey(key); value > bestValue) {
            best = key;
            bestValue = value;
        }
    }
    return best;
}

bool MEquip::checkBetterEquip(const std::string& heroKey) {
    for (int type = Weapon; type <= Treasure; ++type)
        if (!betterEquip(heroKey, type).empty()) return true;
    return false;
}

void MEquip::autoEquip(const std::string& heroKey, ForView<> changed) {
    if (!checkBetterEquip(heroKey)) toast("无其他更合适的装备");
    // When nothing better was found, this loop sends nothing. The pieces are looked up again for
    // each place, not carried over from the check above.
    for (int type = Weapon; type <= Treasure; ++type)
        if (const std::string better = betterEquip(heroKey, type); !better.empty())
            MHero::instance()->startEquip(heroKey, better, changed);
    // Reached even if no piece was changed, and without waiting for the answers.
    if (ForgeGuide::isSwearEquipStart()) MTutorial::finishTutorial("swear_new");
}

void MEquip::autoUnload(const std::string& heroKey, ForView<> changed) {
    // Empty places are skipped, so a hero who wears nothing causes no request.
    for (int type = Weapon; type <= Treasure; ++type)
        if (const std::string worn = MHero::usedEquipOfKey(heroKey, type); !worn.empty())
            MHero::instance()->quickUnload(heroKey, worn, changed);
}
