// Where each task is done.
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Level/Map/VLevelDetails.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Equip/EquipPages.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"

namespace {

// An empty text gives an empty list without asking split, so callers can go by the number of
// parts: "3,12" gives two, "" gives none.
std::vector<std::string> argumentsOf(const JsonValue& row) {
    const std::string text = row["parameters1"].asText();
    return text.empty() ? std::vector<std::string>() : split(text, ",");
}

// The world is looked up from the scene, so the two handed on belong together.
void toLastPerfectScene() {
    const std::string scene = MLevel::getRecentFullStarStage();
    MLevel::showSceneStage({.world = MLevel::worldOfScene(scene), .scene = scene, .isMarked = true});
}

// While the tutorial forces exploring, this enters the farm instead of the expeditions.
void toExpeditions() { (MTutorial::isForcingExplore() ? Features::Farm : Features::Expeditions).enter(); }

// A player without a guild gets a toast, and the jump still counts as done, because task_goto
// returns true after any route of this kind.
void toGuildMissions() {
    MGuild::hasGuild() ? MGuild::showGuild({.opens = GuildHall::Missions}) : toast("请先加入公会");
}

// "world,scene", with or without a stage, or "hd,scene" for one of limited time.
bool toStage(const JsonValue& row, const WayBack& back) {
    const std::vector<std::string> parts = argumentsOf(row);
    // The size is tested first, so parts[0] isn't read from an empty list. The same test then
    // parts the two cases: no scene named enters the campaign, and "hd,7" opens the limited scene
    // "7".
    if (parts.size() < 2 || parts[0] == "hd") {
        parts.size() < 2 ? Features::Campaign.enter() : MLevel::openLimit(parts[1]);
        return true;
    }

    // Stage and scene know where they lie. A row may be newer than the tables, and name none that they have.
    const std::string stage = parts.size() > 2 ? parts[2] : "";
    // With a stage the row's own world and scene are passed over: for "1,4,32" the scene is looked
    // up from 32, and the world from that scene.
    const std::string scene = stage.empty() ? parts[1] : MLevel::sceneOfStage(stage);
    const StageVisit visit{
        .world = MLevel::worldOfScene(scene), .scene = scene, .stage = stage, .isMarked = true};
    // The narrowest place named decides: the stage if there is one, otherwise the scene.
    if (stage.empty() ? !MLevel::isSceneAvailable(scene) : !MLevel::isStageAvailable(stage)) {
        toast("关卡尚未开启!");
        return false;
    }
    // With a way back the stage's details open as a dialog, before the AP are looked at, so too
    // few AP don't stop this path. A row without a stage has no details to show and goes on to the
    // map.
    if (back && !stage.empty()) {
        showDialog<VLevelDetails>({}, visit, back);
        return true;
    }
    // Having just the cost is enough: 6 AP pass for a stage of 6, while 5 bring the offer of more
    // and stop the jump. A scene alone costs nothing here.
    if (!stage.empty() && PlayerPoints::AP() < MLevel::costOfStage(stage)) {
        MBag::offerMore(Pool::AP);
        return false;
    }
    MLevel::showSceneStage(visit);
    return true;
}

// Of several items the first that the player is short of.
bool toSourcesOfItem(const JsonValue& row, const WayBack& back) {
    std::string wanted;
    for (const auto& [item, count] : row["parameters"]["item"].members()) {
        const bool isShort = MBag::countOfId(std::string(item)) < count.asInt();
        // The first item is taken in any case, and a later one replaces it only if it is short.
        // Needing 5 of A and 3 of B with 5 and 1 in the bag, A is taken, then B, and the search
        // ends. If nothing is short, A stays.
        if (wanted.empty() || isShort) wanted = item;
        if (isShort) break;
    }
    EquipPages::showSourcesOf(wanted, back);
    return true;
}

// "area", or "area,sub-area".
bool toDriftMap(const JsonValue& row, const WayBack&) {
    const std::vector<std::string> parts = argumentsOf(row);
    // Also keeps the next line from reading parts[0] of an empty list.
    if (parts.size() != 1 && parts.size() != 2) return false;
    return MDrift::showMap(parts[0], parts.size() == 2 ? parts[1] : "", true);
}

// The feature is part of the type, so each door is a plain function without captures and fits
// Route::go. It needs features that live as long as the program.
template <const Feature& feature>
void door() {
    feature.enter();
}

// A route sets one of the two functions. The lambdas in the table must capture nothing, or they
// wouldn't turn into these pointers.
struct Route {
    int number;
    void (*go)() = nullptr;
    bool (*follow)(const JsonValue& row,
                   const WayBack& back) = nullptr;  // For those that read their row, and may stop.
};

// Found by number and not by position, so the order is free, but of two routes with one number the
// later would never be reached.
constexpr Route Routes[] = {
    {1, door<Features::Campaign>},
    {2, [] { MLevel::openLimit({}); }},
    {3, door<Features::Strengthening>},
    {4, [] { MGuild::showGuild({.opens = GuildHall::Search}); }},
    {5, [] { MDrift::instance()->showView(); }},
    {6, [] { Features::Farm.open(); }},
    {7, door<Features::Summoning>},
    {8, MEgg::showExchange},
    {9, door<Features::GuildStore>},
    {10, door<Features::Handbook>},
    {11, [] { EquipPages::showSelectEquip(); }},
    {12, door<Features::Friends>},
    {13, [] { MGuild::showGuard(true); }},
    {14, [] { MFormation::instance()->showView(); }},
    {15, toLastPerfectScene},
    {16, [] { goHome("equip"); }},
    {17, [] { MPayMentVip::instance()->showView(); }},
    {18, door<Features::Arena>},
    {.number = 19, .follow = toStage},
    {20, door<Features::InlayChoice>},
    {21, toExpeditions},
    {22, [] { MGoblin::showGoblin(""); }},
    {23, door<Features::SpiritExchange>},
    {.number = 24, .follow = toSourcesOfItem},
    {.number = 25, .follow = toDriftMap},
    {26, [] { MFarmKitchen::instance()->showView(); }},
    {27, door<Features::Potential>},
    {28, toGuildMissions},
    {29, [] { EquipPages::showEquipMergeList({.tab = EquipPages::GemTab}); }},
    {30, door<Features::Titles>},
};

}  // namespace

// False comes only from a route that reads its row and stops, such as a closed stage. A number
// without a route does nothing and still gives true.
bool MTask::task_goto(const JsonValue& task, const WayBack& back) {
    const JsonValue row = task;  // The page that holds it may go.
    const auto route = std::ranges::find(Routes, row["route"].toInt(), &Route::number);
    if (route == std::end(Routes)) return true;
    if (route->follow) return route->follow(row, back);
    route->go();
    return true;
}
