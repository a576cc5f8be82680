// How scripts open the pages that are about one hero: open VHero {"key": "hero_leader"}.
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Skills/VHeroDesc.h"
#include "tools/driver/PageSteps.h"

namespace {

// A "uid" decides first: when it is there, the friend's leader is shown, and "key" and the two
// flags are not read.
void openHeroPage(const JsonValue& hero) {
    if (hero.has("uid")) return MHero::instance()->showFriendLeader(hero["uid"].asText());
    // Reached when there is no "uid"; "key" names the hero, and the flags carry over what the
    // script asked for.
    MHero::instance()->turnToHeroDetail(
        hero["key"].textView(),
        {.showsSkills = hero["showSkill"].asBool(), .teachesEquipment = hero["tutorial"].asBool()});
}

// The first column is the name a script gives to open; the same JSON value that comes with it goes
// to the function beside it.
const PageOpener heroPages[] = {
    {"VHero", openHeroPage},
    {"VHeroBaseDetail",
     [](const JsonValue& hero) { MHero::instance()->showHeroDetailOfId(hero["id"].textView(), hero); }},
    {"VHeroBag", [](const JsonValue& wanted) { MHero::instance()->showHeroBag(wanted); }},
    {"VHeroDesc",
     [](const JsonValue& hero) { VHeroDesc::createFromCCBOfKey(hero["key"].textView())->show(); }},
    {"VHeroAwake", [](const JsonValue& hero) { MHero::instance()->showAwakeHero(hero["key"].textView()); }},
    {"VHeroStrength",
     [](const JsonValue& hero) { MHero::instance()->showHeroStrengthOfKey(hero["key"].textView()); }},
    {"VHeroPotential",
     [](const JsonValue& hero) {
         // The callback holds its own text of the key, since it may run after this function has
         // returned and `hero` is gone.
         MHero::instance()->showHeroPotentialOfKey(hero["key"].textView(), [key = hero["key"].asText()] {
             MHero::instance()->turnToHeroDetail(key);
         });
     }},
    {"VStrenUsedCardSelection",
     [](const JsonValue& task) {
         // A true "expedition" leads to the choice for an expedition, anything else to the general
         // selection.
         task["expedition"].asBool() ? MHero::instance()->chooseForExpedition()
                                     : MHero::instance()->showSelectAllUsed();
     }},
};

}  // namespace
