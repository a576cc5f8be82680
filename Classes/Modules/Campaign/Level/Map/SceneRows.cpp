/*
 * Builds and fills the rows of the scene list, for the campaign and for limited time. A row is
 * made once for its kind and may then be filled again and again, so each fill has to undo what the
 * scene before left behind. highlight works on top of that and touches only size, light and mark.
 */
#include "Classes/Modules/Campaign/Level/Map/SceneRows.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElementSmall.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIHold.h"
#include "libs/UI/UITool.h"

namespace {

// All stand on the row's plate, its child 0, which grows when it is selected.
enum RowTag {
    // The values address nodes in the loaded scene files, so this order and both files have to
    // change together. The chest and the prize are used in campaign rows; icon, tries and double
    // in limited ones.
    RowMenu,
    RowLight,
    RowMark,
    RowName,
    RowLevel,
    RowState,
    RowChest,
    RowPrize,
    RowIcon,
    RowTries,
    RowDouble
};
enum ChestTag { ChestShut, ChestReady, ChestTaken, ChestAnimation = 100 };

void showChest(At chest, const std::string& scene) {
    // Three cases: not yet earned shows the shut chest, earned and still to be opened the ready
    // one, and earned but no longer to be opened hides the chest altogether.
    const bool isEarned = MLevel::isSceneClear(scene) && MLevel::isAllStars(scene);
    const bool isReady = isEarned && MLevel::canOpenChest(scene);
    chest.onlyChild(isReady ? ChestReady : ChestShut).visible(isReady || !isEarned);
    Node* ready = chest.child(ChestReady).node();
    // A refilled row may still carry the animation of another scene. Without this it would stay,
    // or a second one would be added to it.
    ready->removeChild(ChestAnimation);
    // Takes back what openChest did to the button.
    chest.child(ChestReady, 0, 0).enabled(true);
    if (isReady)
        playEffect(ready, {.folder = "download/animates/level/",
                           .name = "xbox",
                           .animation = "run1",
                           .loops = true,
                           .tag = ChestAnimation});
}

}  // namespace

Ref<Node> SceneRows::make(bool isLimited) {
    const Ref<Node> row =
        SceneFile::load(isLimited ? "level_scene_cell_limited.ccbi" : "level_scene_cell.ccbi");
    const At plate = at(row, 0);
    // Started once here; highlight later only shows or hides the mark, as fill does with the
    // double sign.
    plate.child(RowMark).run(act::blink(0.3));
    if (isLimited) {
        plate.child(RowDouble).run(act::blink(1));
    } else {
        UITool::addGray(plate.child(RowChest, ChestShut).node());
        showWhileHeldInList(plate.child(RowChest, ChestShut).node(), plate.child(RowPrize).node(),
                            [] { toast("全部三星通关可领取"); });
    }
    return row;
}

void SceneRows::fill(At row, const std::string& scene) {
    const At plate = row.child(0);
    const int level = MLevel::limitOfScene(scene);
    // Too low a level locks only a scene that is still new. With a limit of 25 and a player of
    // level 20, a new scene is locked, but one already begun stays open.
    const bool isLocked = MPlayerData::level() < level && MLevel::isSceneNew(scene);
    plate.child(RowName).text(MLevel::nameOfScene(scene)).color(isLocked ? Color{255, 150, 130} : Color{});
    plate.child(RowLevel).text(MLanguage::getString("%1%级开放", {level})).visible(isLocked);
    // Child 0 stands for clear, 1 for new and 2 for begun but not finished.
    plate.child(RowState).onlyChild(MLevel::isSceneClear(scene) ? 0 : MLevel::isSceneNew(scene) ? 1 : 2);
    showChest(plate.child(RowChest), scene);
    // Has to follow showChest, which sets the chest's visibility itself.
    if (isLocked) plate.child(RowChest).visible(false);

    // While a finger holds the chest its prize is lifted out of the row.
    if (Node* prize = plate.node()->child(RowPrize)) {
        auto* line = at(prize, 0).as<VWElementSmall>();
        line->setElement(MLevel::awardOfScene(scene));
        line->setTouchable(false);
        line->setShowName(true);
    }
}

void SceneRows::fill(At row, const MLevel::LimitScene& scene) {
    const At plate = row.child(0);
    plate.child(RowName).text(scene.name);
    plate.child(RowIcon).picture(MLevel::iconOfLimitScene(scene.id));
    plate.child(RowTries).text(MLevel::frequencyOfLimitScene(scene.id));
    plate.child(RowDouble).visible(MLevel::isDoubleLimitScene(scene.id));
}

// Sets all three parts whatever their state, so a call with false twice also clears an earlier
// selection.
void SceneRows::highlight(At row, bool isSelected, bool isMarked) {
    row.child(0).scale(isSelected ? 1.1f : 1);
    row.child(0, RowLight).visible(isSelected);
    row.child(0, RowMark).visible(isMarked);
}

At SceneRows::buttonOf(At row) { return row.child(0, RowMenu, 0); }

At SceneRows::chestButtonOf(At row) { return row.child(0, RowChest, ChestReady, 0, 0); }

void SceneRows::openChest(At row) {
    const At chest = row.child(0, RowChest);
    // Disabled at once, so that further taps do nothing while the chest opens.
    chestButtonOf(row).enabled(false);
    // The taken chest appears only when "run2" has ended. Without an animation the row stays as it
    // is.
    if (auto* animation = chest.child(ChestReady).node()->childAs<CCHierarchiesSprite>(ChestAnimation))
        animation->play("run2", {.then = [chest] { chest.onlyChild(ChestTaken); }});
}
