#pragma once

#include <array>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Heroes/Character/Model/HeroLists.h"

// How a hero's own page is opened.
struct HeroVisit {
    WayBack back;              // Without one to the hero bag, or what it lies over.
    int slot = 0;              // Of the equipment whose menu is open.
    bool isSingle = false;     // A swipe turns to no other hero.
    bool isOnlyShown = false;  // To look at, with less to press.
    bool showsSkills = false;
    bool teachesEquipment = false;
    bool liesOver = false;  // It was pushed, also if it has made way for others since.
};

// Heroes. Everybody asks here: MHero::nameOfId(id), MHero::levelOfKey(key), MHero::myHeros(filter, order).
// The queries stand in the four headers of Model/: types, roster, formulas, lists. This one has what changes
// heroes, and the ways into the hero pages with the choices that these hand to each other.
class MHero : public Module, public MUpdateDependency, public HeroLists {
public:
    static MHero* instance();

    // --- Requests. `done` runs after a good answer, when the roster has changed already.
    // Feeds the chosen materials to the main card; asks first when one of them is rare or wears something.
    // `done` hears by what luck multiplied the experience.
    void startStren(ForView<float> done);
    void awake(const std::string& key, const std::string& material, ForView<> done);
    void startEquip(Key key, std::string_view equip, ForView<> done = {});
    void quickUnload(Key key, std::string_view equip, ForView<> done = {});
    void startSell(const Keys& keys, ForView<> done);
    void requestPotential(Key key, int times, ForView<> done);
    void requestPotentialForget(Key key, int beads, ForView<int> done);  // Hears how many potions came back.
    void requestLock(Key key, LockType lock, ForView<> done);
    void expand(ForView<> done = {});
    void expandNoCallback() { expand(); }

    // --- What is chosen for strengthening; "" for an empty place
    static const std::string& mainCard() { return instance()->m_choices.mainCard; }
    static const std::string& usedCardAtIndex(int place) { return instance()->m_choices.materials.at(place); }
    static Keys usedCards();
    static bool isThereUsedCard() { return !usedCards().empty(); }
    static bool isSelMainCard(Key key) { return !key.empty() && key == mainCard(); }
    static bool isInSelCard(Key key);  // As main card or material.
    static bool isQuickStren() { return bool(instance()->m_choices.back); }
    void setUsedCards(const Keys& keys);
    void setUsedCard(int place, Key key) { m_choices.materials.at(place) = key; }
    void dropUnfitMaterials();  // Those that have gone, are in use, or are the main card.
    void clearUsedCards() { setUsedCards({}); }

    // What the icons of all hero lists show: one of VWHero::Caption.
    static int SelPropType() { return instance()->m_choices.caption; }
    static void setSelPropType(int caption) { instance()->m_choices.caption = caption; }

    // --- Pages. "show" takes the place of the running page unless it says otherwise, "push" lies over it.
    void showHeroBag(const JsonValue& parameters = {});  // Pushed for {"from": "element"}.
    void showHeroBagAndSell();
    // The header of VHeroBaseDetail tells its parameters.
    void showHeroDetailOfId(Id id, const JsonValue& parameters = {}, bool isGuided = false);  // Pushed.
    void showHeroDetailOfKey(Key key, HeroVisit visit = {});                                  // Pushed.
    void turnToHeroDetail(Key key, const HeroVisit& visit = {});
    void showHeroSkillOfKey(Key key);
    void showFriendLeader(const std::string& uid);  // Pushed.
    void showHero(Id id);                           // The full picture, over the running page.
    // The equipment for a slot; pushed. From the forge, to which it leads, the way is back to the hero's
    // page.
    void showSelection(Key key, int slot, const WayBack& heroPage);

    void showSelectPotentialHero();
    // Without a way back the hero can be changed, and the choice of a hero lies before it.
    void showHeroPotentialOfKey(Key key, const WayBack& back = {});
    void showHeroPotPreviewOfKey(Key key, const WayBack& heroPage);  // Over the running page.
    void showPotentialTutorial();

    void enterStren();
    void showSelectStrenHero();
    void showHeroStrengthOfKey(Key key);
    void quickShowStrengthOfkey(Key key, WayBack heroPage);  // From a hero's page, and back to it.
    void endQuickStren() { m_choices.back(); }
    // The materials' chooser lies over the strengthening.
    void showSelectUsedCard(int place);
    void showSelectAllUsed();
    void chooseForExpedition();  // The same page, for an expedition's heroes.

    // The player picks whom to awaken; "awake" names the one chosen so far.
    void showAwakeSelection(const JsonValue& parameters = {});
    void showAwake(Key key);                                // With the way back to that choice.
    void showAwakeHero(Key key, const WayBack& back = {});  // Without one to the hero's page.

    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override { mergeRoster(data["samurai"]); }
    void onLogout() override;

private:
    struct Choices {
        std::string mainCard;
        std::array<std::string, MaterialCount> materials;
        WayBack back;  // From the strengthening to a hero's page.
        int caption = 0;
    };

    void chooseMainCard(Key key);
    void confirmStren(ForView<float> done);

    Choices m_choices;
};
