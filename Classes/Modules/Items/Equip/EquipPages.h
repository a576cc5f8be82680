#pragma once

#include <string>

#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/ViewBase/Guide.h"

class VWidget;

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
    static void showEquipBaseInfo(Id id);                      // Its page of the handbook, pushed.
    static void enterStren(const JsonValue& parameters = {});  // {"from": "VWMenuPage"}
    static void showSelectEquip(const JsonValue& parameters = {});
    // {"equip": key}; with "sceneType": "quick" the way back leads to "hero".
    static void quickEquipStren(const JsonValue& parameters);
    static void didSelectEquip(Key key, const JsonValue& parameters);  // With those of the chooser.
    static void showAnvil(ForView<> raised = {});
    static void selectEquip(Key key) { instance()->m_strenKey = key; }
    static void enterMosaic(const JsonValue& parameters = {});  // {"from": "vwmenupage"}
    static void showSelMosaicEquip(const JsonValue& parameters = {});
    static void didSelectMosaicEquip(Key key, const JsonValue& parameters);
    static void showEquipMosaic();                              // Of the inlay in hand.
    static void quickEquipMosaic(const JsonValue& parameters);  // As quickEquipStren().
    static void showSelGems(int hole);
    // {"filter", "from", "to"}; with `quickMerge` also "quickHero", to whom it leads back, and "equipIndx".
    static void showEquipMergeList(const JsonValue& parameters, bool firstTab, bool quickMerge);
    static void showGemMergeList();
    static void showSourcesOf(Id item, const std::string& from);  // The stages that drop it.
    static Ref<VWidget> makeMainBoard();                          // For the city to show.
    static void showEquipMergeDetail(Id recipe);

    // --- The guide that all these pages share for their lessons
    static Guide& guide() { return instance()->m_guide; }
    static void endGuideStep() { instance()->m_guide.stop(); }  // The end of its page does so too.

    // Where the list of recipes stands; it opens there again.
    struct RecipeChoice {
        int tab = MEquip::Weapon;  // 5: gems.
        int kind = 0;
        int stars = 0;
        bool isQuick = false;
        std::string quickHero;
    };
    static RecipeChoice& recipeChoice() { return instance()->m_recipes; }

private:
    static EquipPages* instance();

    std::string m_strenKey;  // The piece that was strengthened last.
    RecipeChoice m_recipes;
    Guide m_guide;
};
