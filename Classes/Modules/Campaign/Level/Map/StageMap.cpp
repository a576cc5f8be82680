/*
 * Draws the stages of a scene as cells in the fixed places of a landscape, for the campaign and
 * for limited time. setUp comes first, as the other methods rely on the nodes and the tap callback
 * that it stores. Showing stages empties the slots, puts a cell into the slot that each stage
 * names, and ends with reveal, which fades the cells in and dims the places without one. A cell
 * carries its stage's id in its notes, which is how buttonOf finds it again.
 */
#include "Classes/Modules/Campaign/Level/Map/StageMap.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/input/Menu.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"

namespace {

// Bounds the slots, the stages taken from the limited list and the campaign's number pictures.
// Places count from 0, so the last is 7.
constexpr int placeCount = 8;
enum PlaceTag { PlaceGround, PlaceLights };
// Both kinds of stage have these; a campaign stage has stars, a limited one its level.
enum StageTag { StageMenu, StageNumber, StageHalo = 4, StageStars = 6, StageLevel };
enum StageButtonTag { StageSign, StagePlate };
enum PlateTag { PlateName = 10, PlateWaves, PlateCost };

constexpr std::pair<int, const char*> decorations[] = {
    {2, "checkpoint_3"}, {3, "checkpoint_6"}, {4, "checkpoint_5"},
    {5, "checkpoint_4"}, {7, "checkpoint_g"}, {StageMap::CompassPlace, "checkpoint_gear"}};

void blinkHalo(At cell, int low) {
    cell.child(StageHalo).visible(true);
    cell.child(StageHalo).run(act::blink(0.3, low));
}

}  // namespace

void StageMap::setUp(Nodes nodes, std::function<void(const std::string&)> tapped) {
    m_nodes = std::move(nodes);
    m_tapped = std::move(tapped);
    // Calls decorate once per row of the table, and decorate plays every row of that place. A
    // place listed twice would therefore get its effects twice.
    for (const auto& [place, name] : decorations)
        decorate(at(m_nodes.places, place, PlaceLights).node(), place);
    showEmpty("");
}

void StageMap::decorate(Node* holder, int place) {
    constexpr int MistyPlace = 2;
    // A place may lack the node for its lights; it then stays undecorated.
    if (!holder) return;
    for (const auto& [litPlace, name] : decorations)
        if (litPlace == place)
            playEffect(holder, {.folder = "download/animates/level/", .name = name, .loops = true});
    if (place != MistyPlace) return;
    if (const Ref<Particles> mist = Particles::create("particles/checkpoint_3.plist")) {
        mist->setScale(0.5f);
        holder->addChild(mist);
    }
}

void StageMap::showEmpty(const std::string& scene) {
    const std::string own = "download/images/level/map_" + scene + ".png";
    // A scene without a picture of its own keeps the landscape that was shown before.
    if (Files::exists(own)) at(m_nodes.landscape).picture(own);
    for (int place = 0; place < placeCount; ++place)
        if (Node* const slot = at(m_nodes.slots, place).node()) slot->removeAllChildren();
    // With the slots empty this dims all grounds and hides their lights; the opacity passed only
    // matters for cells.
    reveal(255);
}

void StageMap::showStages(const Showing& showing) {
    showEmpty(showing.scene);
    // Below the scene's level the map stays as showEmpty left it: landscape, but no stages.
    if (MPlayerData::level() < MLevel::limitOfScene(showing.scene)) return;
    for (int i = 0; i < MLevel::countOfStage(showing.scene); ++i) {
        const std::string stage = MLevel::stageAtIndex(showing.scene, i);
        const At cell = put(MLevel::stageOfId(stage), "level_stage_cell.ccbi");
        if (!cell) continue;

        // The boss face wins over the new one, so a last stage that is new shows as the boss, and
        // without a number.
        const bool isBoss = MLevel::isLastStage(stage), isNew = MLevel::isStageNew(stage);
        const char* face = isBoss  ? "ui/stage/boss.png"
                           : isNew ? "ui/battle/gq_an_red.png"
                                   : "ui/battle/gq_an.png";
        cell.child(StageMenu, StageSign).as<MenuItem>()->setFace(MenuItem::Normal, Sprite::create(face));
        // The index 0 shows number 1. Numbers stop at 8, so a later stage would borrow that
        // picture.
        cell.child(StageNumber)
            .visible(!isBoss)
            .picture(formatText("ui/battle/num/gq_%1%.png", {std::min(i + 1, placeCount)}));
        cell.child(StageStars).firstChildren(MLevel::starOfStage(stage));
        // While a stage is being marked only that one blinks, and new stages don't. Otherwise each
        // new stage blinks, with its halo going down to 0 instead of 128.
        if (showing.isMarking ? showing.marked == stage : isNew) blinkHalo(cell, showing.isMarking ? 128 : 0);
    }
    // showEmpty has revealed the empty map already; the new cells need a second pass to light
    // their places and fade in.
    reveal(255);
}

void StageMap::showLimitStages(const Showing& showing) {
    showEmpty(showing.scene);
    std::vector<MLevel::Stage> stages = MLevel::getLimitStages();
    // Cut before the search below, so that the best stage is one that the loop reaches.
    if (std::ssize(stages) > placeCount) stages.resize(placeCount);
    const auto isReached = [](const MLevel::Stage& stage) { return stage.level <= MPlayerData::level(); };
    // Searches from the end for the last stage within the player's level. With levels 10, 20 and
    // 30 and a player of level 25 that is the second; with a player of level 5 it is none.
    const auto best = std::find_if(stages.rbegin(), stages.rend(), isReached);

    for (int i = 0; i < std::ssize(stages); ++i) {
        const MLevel::Stage& stage = stages[i];
        const At cell = put(stage, "level_stage_cell_limit.ccbi");
        if (!cell) continue;
        // There are five faces: the fifth stage and those after it share the last.
        const std::string face = formatText("text/gq_an_r%1%.png", {std::min(i + 1, 5)});
        cell.child(StageMenu, StageSign).as<MenuItem>()->setFace(MenuItem::Normal, Sprite::create(face));
        // Child 0 is the label for a reached level and child 1 that for one still ahead. Only the
        // one shown gets its text.
        cell.child(StageLevel).onlyChild(isReached(stage) ? 0 : 1);
        cell.child(StageLevel, isReached(stage) ? 0 : 1)
            .text(MLanguage::getString("%1%级开放", {stage.level}));
        // The end has to be ruled out first, as there is no stage to read when none is reached.
        const bool isBest = best != stages.rend() && best->id == stage.id;
        // Unlike in the campaign, marking doesn't silence the other halo: the best stage and the
        // marked one can blink together.
        if (isBest || (showing.isMarking && showing.marked == stage.id)) blinkHalo(cell, 128);
    }
    // Half opacity is only a look; the cells keep their handlers and can still be tapped.
    reveal(MLevel::isTimeUsed(showing.scene) ? 255 : 128);
}

At StageMap::put(const MLevel::Stage& stage, const char* file) {
    // Expects a position of 0 or more. From 8 on there is no slot, and the empty result tells the
    // caller to skip the stage.
    if (stage.position >= placeCount) return {};
    const Ref<Node> cell = SceneFile::load(file);
    cell->notes().text = stage.id;
    at(m_nodes.slots, stage.position).node()->addChild(cell, 0, 0);
    const At plate = at(cell, StageMenu, StagePlate);
    plate.child(PlateName).text(stage.name);
    plate.child(PlateWaves).text(MLanguage::getString("%1%场", {stage.waves}));
    plate.child(PlateCost).text(stage.cost);
    // Sign and plate both open the stage. The id is copied into the handler because the stage
    // itself may be a temporary, but the map is captured by pointer and has to outlive its cells.
    for (const int button : {StageSign, StagePlate})
        at(cell, StageMenu, button).pressed("stage_bot.MP3", [this, id = stage.id] { m_tapped(id); });
    // The local reference ends here; the cell lives on as a child of its slot.
    return cell.get();
}

void StageMap::reveal(int opacity) {
    for (int place = 0; place < placeCount; ++place) {
        // Looks only at the first child of a slot, so a slot is meant to hold one cell at most.
        Node* cell = m_nodes.slots->child({place, 0});
        at(m_nodes.places, place, PlaceGround).opacity(cell ? 255 : 128);
        at(m_nodes.places, place, PlaceLights).visible(cell);
        if (!cell) continue;
        // Starts from invisible, so the cells fade in over 0.1 seconds each time the map is shown.
        UITool::setOpacityWith(cell, 0);
        UITool::fadeToWith(cell, 0.1, opacity);
    }
}

bool StageMap::isEmpty() const {
    return std::ranges::all_of(m_nodes.slots->children(),
                               [](const Ref<Node>& slot) { return slot->childCount() == 0; });
}

// Gives null when no cell carries this id, for instance while the map is empty or when put found
// no place for the stage.
Node* StageMap::buttonOf(const std::string& stage) const {
    for (const Ref<Node>& slot : m_nodes.slots->children())
        if (Node* cell = slot->child(0); cell && cell->notes().text == stage)
            return cell->child({StageMenu, StageSign});
    return nullptr;
}
