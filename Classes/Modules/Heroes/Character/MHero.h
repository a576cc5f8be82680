#pragma once

#include <array>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Heroes/Character/Model/HeroLists.h"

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
    static bool isQuickStren() { return instance()->m_choices.isQuickStren; }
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
    // The headers of VHeroBaseDetail and VHero tell their parameters.
    void showHeroDetailOfId(Id id, const JsonValue& parameters = {}, bool isGuided = false);     // Pushed.
    void showHeroDetailOfKey(Key key, const JsonValue& parameters = {}, bool viewOnly = false);  // Pushed.
    void turnToHeroDetail(Key key, const JsonValue& parameters = {}, bool viewOnly = false);
    void showHeroSkillOfKey(Key key);
    void showFriendLeader(const std::string& uid);    // Pushed.
    void showHero(Id id);                             // The full picture, over the running page.
    void showSelection(const JsonValue& parameters);  // Equipment for {"sid": key, "type": slot}; pushed.

    void showSelectPotentialHero();
    void showHeroPotentialOfKey(Key key, bool isFromHeroPage);
    void pushHeroPotentialOfKey(Key key, bool isFromHeroPage);
    void showHeroPotPreviewOfKey(Key key);  // Over the running page.
    void showPotentialTutorial();

    void enterStren();
    void showSelectStrenHero();
    void showHeroStrengthOfKey(Key key);
    void pushHeroStrengthOfKey(Key key);
    // From a hero's page, and back to it with the same parameters; "hero" names the key.
    void quickShowStrengthOfkey(const JsonValue& parameters);
    void endQuickStren();
    // The materials' chooser lies over the strengthening. With {"from": "VExploration"} it takes the running
    // page's place, and picks the heroes of an expedition.
    void showSelectUsedCard(int place);
    void showSelectAllUsed(const JsonValue& parameters = {});

    // The player picks whom to awaken; "awake" names the one chosen so far.
    void showAwakeSelection(const JsonValue& parameters = {});
    void showAwake(Key key);  // With the way back to that choice.
    void showAwakeHero(Key key);
    void pushAwakeHero(Key key);

    void onUpdateFinished() override;
    void updateData(const JsonValue& data) override { mergeRoster(data["samurai"]); }
    void onLogout() override;

private:
    struct Choices {
        std::string mainCard;
        std::array<std::string, MaterialCount> materials;
        bool isQuickStren = false;
        JsonValue quickParameters;
        int caption = 0;
    };

    void chooseMainCard(Key key);
    void confirmStren(ForView<float> done);

    Choices m_choices;
};
