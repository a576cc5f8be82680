#pragma once

#include <string>

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Guide.h"

class VWidget;

// How the list of recipes is opened.
struct ForgeVisit {
    int tab = MEquip::Weapon;  // Or EquipPages::GemTab.
    int kind = 0;
    WayBack back;           // To a hero's page; without one to the city.
    bool liesOver = false;  // Pushed.
};

// The ways between the pages of equipment, where the player last was on them, and the guides that lead along
// them. Below the level for equipment nearly all ways only say so.
class EquipPages : public Module {
public:
    using Id = MEquip::Id;
    using Key = MEquip::Key;
    using Keys = MEquip::Keys;

    void onLogout() override { m_strenKey.clear(), m_recipes = {}; }

    static bool isEquipOpened();
    static void backToCity();  // With the smithy open.
    // {"from": "element", "eid": id} makes it a chooser.
    static void showEquipBag(const JsonValue& parameters = {});
    // {"equips": keys} can be turned through. Pushed, and only to look at,
    static void quickEquipDetail(Key key, const JsonValue& parameters = {});
    // or in place of the running page, with all that can be done to it.
    static void enterEquipDetail(Key key, const Keys& keys);
    static void showEquipBaseInfo(Id id);  // Its page of the handbook, pushed.
    // The piece that was strengthened last, or the choice of one.
    static void enterStren();
    // Always the choice, which lies before the strengthening then.
    static void chooseForStren();
    // The choosers hand their way back on with the piece.
    static void showSelectEquip(const WayBack& back = {});
    // Without a way back to the piece's details.
    static void quickEquipStren(Key key, const WayBack& back = {}) { didSelectEquip(key, back); }
    static void didSelectEquip(Key key, const WayBack& back = {});
    static void showAnvil();
    static void selectEquip(Key key) { instance()->m_strenKey = key; }
    static void enterMosaic();      // As enterStren(),
    static void chooseForMosaic();  // and as chooseForStren().
    static void showSelMosaicEquip(const WayBack& back = {});
    static void quickEquipMosaic(Key key, const WayBack& back = {});
    // This way back is for once: when a gem was picked, it is quickEquipMosaic()'s again.
    static void didSelectMosaicEquip(Key key, const WayBack& back = {});
    static void showEquipMosaic();  // Of the inlay in hand.
    static void showSelGems(int hole);
    static void showEquipMergeList(const ForgeVisit& visit = {});
    static void backToRecipes(bool ofGem);  // To the list as it was left.
    static void showGemMergeList();
    static void showSourcesOf(Id item, const WayBack& back = {});  // The stages that drop it.
    static Ref<VWidget> makeMainBoard();                           // For the city to show.
    static void showEquipMergeDetail(Id recipe);

    // --- The guide that all these pages share for their lessons
    static Guide& guide() { return instance()->m_guide; }
    static void endGuideStep() { instance()->m_guide.stop(); }  // The end of its page does so too.

    static constexpr int GemTab = 5;
    // Where the list of recipes stands; it opens there again.
    struct RecipeChoice {
        int tab = MEquip::Weapon;
        int kind = 0;
        int stars = 0;
        WayBack heroPage;  // From where a piece is forged for a hero.
    };
    static RecipeChoice& recipeChoice() { return instance()->m_recipes; }

private:
    static EquipPages* instance();

    std::string m_strenKey;  // The piece that was strengthened last.
    RecipeChoice m_recipes;
    Guide m_guide;
};
