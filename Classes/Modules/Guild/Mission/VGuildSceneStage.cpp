/*
 * Draws the map of one guild dungeon with its stages as markers, and opens the dialog of a stage.
 * build() sets the fixed parts, while updateStages() does the changing ones: it empties the slots,
 * lays the markers anew through addMarker() and lets one of them blink. A tap on a marker and a
 * stage given to the page both end in onMenuSelectStage(), which checks the tries left and hands
 * scene, stage and lineup to VWGuildStage.
 */
#include "Classes/Modules/Guild/Mission/VGuildSceneStage.h"

#include <algorithm>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Level/Map/StageMap.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/MGuildMission.h"
#include "Classes/Modules/Guild/Mission/VWGuildStage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITool.h"

namespace {

constexpr int PlacesOnDungeonMap = 8;

bool isDungeonOpenToday(const std::string& scene) {
    for (int i = 0; i < MLevel::countOfGuildScene(); ++i)
        if (MLevel::guildSceneAtIndex(i) == scene) return true;
    return false;
}

}  // namespace

const ViewBindings<VGuildSceneStage> VGuildSceneStage::bindings = {
    {"m_pSpriteIcon", &VGuildSceneStage::m_pSpriteIcon},
    {"m_pLabelName", &VGuildSceneStage::m_pLabelName},
    {"m_pLabelRemain", &VGuildSceneStage::m_pLabelRemain},
    {"m_pLabelCount", &VGuildSceneStage::m_pLabelCount},
    {"m_pSpriteMap", &VGuildSceneStage::m_pSpriteMap},
    {"m_pNodeStages", &VGuildSceneStage::m_pNodeStages},
    {"onMenuBack", &VGuildSceneStage::onMenuBack, PressSound{"higher.mp3"}},
};

void VGuildSceneStage::build() {
    at(m_pLabelName).text(MLevel::nameOfScene(scene()));
    at(m_pSpriteIcon).picture(MLevel::iconOfGuildScene(scene()));
    // The picture is set only if its file exists; otherwise the sprite stays as the layout has it.
    if (const std::string map = "download/images/level/map_" + scene() + ".png"; Files::exists(map))
        at(m_pSpriteMap).picture(map);
    StageMap::decorate(at(m_pNodeStages, StageMap::CompassPlace).node(), StageMap::CompassPlace);
    updateStages();
    followModel([this] { updateStages(); });
    // Comes after updateStages(), which has MLevel load the guild's scenes that
    // isDungeonOpenToday() searches. A stage that belongs to another scene is ignored.
    if (isDungeonOpenToday(scene()) && MLevel::sceneOfStage(m_stage) == scene()) onMenuSelectStage(m_stage);
}

void VGuildSceneStage::updateStages() {
    MLevel::loadGuildScene();
    const int inAll = MGuildMission::triesLeftInDungeon(), here = MLevel::remainTimesOfGuildScene(scene());
    showShortage(at(m_pLabelCount).text(inAll), inAll < 1);
    showShortage(at(m_pLabelRemain).text(here), here < 1);
    // Each run adds new markers, so the old ones have to go first or they would pile up in the
    // slots.
    for (int place = 0; place < PlacesOnDungeonMap; ++place)
        if (Node* slot = at(m_pNodeStages, place).node()) slot->removeAllChildren();

    At furthest;
    // A scene that isn't open gets no markers at all. One with 10 stages shows the first 8, as the
    // map has no more places.
    const int count =
        isDungeonOpenToday(scene()) ? std::min(MLevel::countOfGuildStage(scene()), PlacesOnDungeonMap) : 0;
    for (int index = 0; index < count; ++index) {
        const std::string stage = MLevel::guildStageAtIndex(scene(), index);
        const At marker = addMarker(stage, index);
        if (marker && here < 1) UITool::setOpacityWith(marker.node(), 128);
        // The last marker within the player's level wins. With stages of level 10, 20 and 30 and a
        // player of level 25, the second one blinks; below level 10 none does.
        if (marker && MLevel::levelOfGuildStage(stage) <= MPlayerData::level()) furthest = marker;
    }
    if (furthest) furthest.child(HaloTag).visible(true).run(act::blink(0.3, 128));
}

// index and place are different things: index only gives the number on the sign, counted from 1,
// while place comes from the stage and picks the slot. The first stage at place 5 shows a 1 in
// slot 5. The result is empty if the place is off the map or the cell doesn't load, and the caller
// tests for that.
At VGuildSceneStage::addMarker(const std::string& stage, int index) {
    const int place = MLevel::positionOfStage(stage), level = MLevel::levelOfGuildStage(stage);
    Node* slot = place >= 0 && place < PlacesOnDungeonMap ? at(m_pNodeStages, place).node() : nullptr;
    const Ref<Node> marker = slot ? SceneFile::load("guild_stage_cell") : nullptr;
    if (!marker) return {};
    StageMap::decorate(slot, place);
    slot->addChild(marker);
    // stage is captured as a copy, since the caller's string is gone after its turn of the loop.
    at(marker, SignTag).pressed("stage_bot.MP3", [=, this] { onMenuSelectStage(stage); });
    at(marker, NumberTag).picture(formatText("ui/battle/num/gq_%1%.png", {index + 1}));
    at(marker, LevelTag)
        .text(MTool::toStringLevel(level))
        .style(level <= MPlayerData::level() ? "good" : "bad");
    at(marker, NameTag).text(MLevel::nameOfStage(stage));
    at(marker, CostTag)
        .text(MLanguage::getString("%1%场 战力%2%",
                                   {MLevel::battleOfStage(stage), MLevel::BPOfGuildStage(stage)}));
    return at(marker);
}

void VGuildSceneStage::onMenuSelectStage(const std::string& stage) {
    // Two counts must both leave a try: the one for the guild's dungeons as a whole, then the one
    // for this scene. With 2 left in all but 0 here, the second message appears.
    if (MGuildMission::triesLeftInDungeon() < 1) return toast("今日公会副本次数已用完");
    if (MLevel::remainTimesOfGuildScene(scene()) < 1) return toast("公会副本次数已用完");
    const JsonValue wanted = JsonValue::object({{"scene", scene()}, {"stage", stage}});
    addDialog<VWGuildStage>(*this, {}, BattleLaunch{&MGuildMission::StageFight, wanted, m_team});
}

void VGuildSceneStage::onMenuBack() { MGuild::showGuild({.opens = GuildHall::Dungeons, .refresh = false}); }
