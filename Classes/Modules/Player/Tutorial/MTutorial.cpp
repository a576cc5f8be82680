#include "Classes/Modules/Player/Tutorial/MTutorial.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/Home.h"
#include "engine/Sprite.h"

namespace {

bool isDue(const Gate& gate, const char* flag) { return gate.isOpen() && MTutorial::isPending(flag); }

// Whoever is further than this has found the smithy alone.
bool isNewToSmithy() {
    return Gates::SmithyMerge.isOpen() && MPlayerData::level() <= Gates::SmithyMerge.level() + 3;
}

// The server names only what has changed: whoever repeats a report has missed the answer that did.
void markDone(const std::string& flag) {
    JsonValue data;
    data.edit("player").edit("guide").edit("pemoki_step").edit(flag) = 1;
    MPlayerData::instance()->updateData(data);
}

}  // namespace

MTutorial* MTutorial::instance() { return Session::manager<MTutorial>(); }

int MTutorial::levelOfTrigger(const char* trigger) {
    return instance()->m_triggers[trigger]["condition"].toInt();
}

std::string MTutorial::get_new_add_eqip_id() {
    for (const auto& [id, count] : instance()->m_triggers["guide_zolvane_009"]["item"]["equip"].members())
        return std::string(id);
    return {};
}

void MTutorial::updateData(const JsonValue& guide) {
    const bool wasStrengthening = isForcingHeroStrenth();
    updateData(m_player.guide, guide);
    m_player.isEnding = wasStrengthening && !isForcingHeroStrenth();
}

bool MTutorial::isInTutorial() {
    return isForcing() || isForcingDrift() || isDriftEnding() || is888Start() || isForcingTask() ||
           isForcingLimitLevel() || isForcing_forge_new() || isForcingFarm() || isSeedStart() ||
           isFarmSeed() || isInBathhouseGuide() || isForcingGuild() || (isForcingArena() && isArenaApply()) ||
           isForcingGoblin() || isForcingExplore() || isForcingTitle() || isForcing_duanzao_hecheng();
}

bool MTutorial::isForcingDrift() {
    return Gates::Drift.isOpen() &&
           (isDriftStart() || isDriftEye() || isDriftSlide() || isDriftChest() || isDriftBoss());
}

bool MTutorial::is888Start() { return isDue(Gates::Event888, "guide888") && MTask::remained_7rrw_Day() > 0; }

bool MTutorial::isForcingTask() { return Gates::GrowthTasks.isOpen() && isTaskStart(); }

bool MTutorial::isForcingLimitLevel() { return Gates::LimitedStages.isOpen() && isLimitLevelStart(); }

bool MTutorial::isSwearEquipStart() {
    return isPending("swear_new") && (!isPending("forge_new") || !MLevel::isStageNew(ForgeStage)) &&
           !state().isForging;
}

bool MTutorial::shouldTutorialFormationBack() {
    const int team = MFormation::defaultFormation();
    const bool hasRoom =
        MFormation::heroInFormation(team, 3).empty() || MFormation::heroInFormation(team, 4).empty();
    return isFormationBackStart() && hasRoom && MFormation::canJoinMore(team);
}

bool MTutorial::isForcingFarm() { return Gates::Farm.isOpen() && (isFarmStart() || isFarmResource()); }

bool MTutorial::isForcingSeed() {
    return Gates::Farm.isOpen() && MFarm::isAssarted(1) && !isSeedStart() && isFarmSeed();
}

bool MTutorial::isForcingGuild() { return isDue(Gates::Guild, "clan") && MPlayerData::myGuildId().empty(); }

bool MTutorial::isForcingPotential() { return isDue(Gates::Potential, "samurai_wash"); }

bool MTutorial::isForcingArena() { return isDue(Gates::Arena, "arena"); }

bool MTutorial::isForcingArenaNewQiri() {
    return isPending("guide_task") && MTask::remained_7rrw_Day() == 7 && MExtraTask::todaysGoalNum() == 1;
}

bool MTutorial::isForcingExplore() { return isDue(Gates::Expeditions, "explore"); }

bool MTutorial::isForcingTitle() { return isDue(Gates::Titles, "title"); }

bool MTutorial::isForcing_forge_award() {
    return MPlayerData::level() >= start_newadd_StrenGuideLv() && isPending("forge_award");
}

bool MTutorial::isForcing_duanzao_hecheng() { return isNewToSmithy() && isEquipForge(); }

bool MTutorial::isForcing_duanzao_hecheng_facailiao() { return isNewToSmithy() && isEquipStart(); }

bool MTutorial::isForcingGoblin() {
    return Gates::Spirits.isOpen() && (isGoblinExchange() ? MGoblin::canExchange() : isGoblinEquip());
}

bool MTutorial::isStartForcing_forge(const std::string& stage) {
    if (stage != ForgeStage || !isPending("forge_new") || !MLevel::isStageNew(stage)) return false;
    const bool hasEquipment = MEquip::equipNum(guideEquipId()) > 0;
    if (hasEquipment)
        state().isForging = true;
    else
        finishTutorial("forge_new");
    return hasEquipment;
}

void MTutorial::finishTutorial(const std::string& flag, ForView<> done) {
    MNetwork::request({"Guide.update_state", flag}, {.answered = [flag, done](const JsonValue&) {
                          if (isPending(flag)) markDone(flag);
                          goOn();
                          done();
                      }});
}

void MTutorial::requestStartGuide() {
    MNetwork::request({"guide.zolvane_guide_level"}, {.answered = [](const JsonValue&) { goOn(); }});
}

void MTutorial::goOn() {
    endForcing();
    if (!isFarmStart() && isFarmResource()) MFarm::instance()->showView({}, nullptr);
    if (!isEquipStart() && isEquipForge() && !progressOf(Lessons::Merging.name).isLetGo)
        MCity::showEquMergeGuide();
    if (isPotentialApply()) MHero::instance()->showPotentialTutorial();
    if (Lessons::Strengthening.isDue()) goHome();
}

Ref<Node> MTutorial::spotlight() { return GuideStep::spriteOf(GuideStep::Round); }
Ref<Node> MTutorial::spotlightSquare() { return GuideStep::spriteOf(GuideStep::Square); }
Ref<Node> MTutorial::spotlightSquareThin() { return GuideStep::spriteOf(GuideStep::Thin); }
Ref<Sprite> MTutorial::indicator() { return GuideStep::spriteOf(GuideStep::Hand); }
Ref<Sprite> MTutorial::indicatorUp() { return GuideStep::spriteOf(GuideStep::Up); }
Ref<Sprite> MTutorial::indicatorMiddle() { return GuideStep::spriteOf(GuideStep::Right); }
Ref<Sprite> MTutorial::indicatorDown() { return GuideStep::spriteOf(GuideStep::Down); }

void MTutorial::reportDefeat(const std::string& leader) {
    JsonValue command = JsonValue::list({"Guide.zolvane_guide_level", triggerStep()});
    if (!leader.empty()) command.append(leader);
    MNetwork::request(MNetwork::Command(command));
}
