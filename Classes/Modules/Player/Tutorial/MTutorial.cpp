#include "Classes/Modules/Player/Tutorial/MTutorial.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/ViewBase/Home.h"
#include "engine/core/Text.h"

namespace {

constexpr const char *SmithyTrigger = "guide_zolvane_009", *SmithyEquipment = "equip_1202";

// The server names only what has changed: whoever repeats a report has missed the answer that did.
void markDone(const std::string& flag) {
    JsonValue data;
    data.edit("player").edit("guide").edit("pemoki_step").edit(flag) = 1;
    MPlayerData::instance()->updateData(data);
}

}  // namespace

MTutorial* MTutorial::instance() { return Session::manager<MTutorial>(); }

void MTutorial::updateData(const JsonValue& record) {
    const bool wasStrengthening = isForcingHeroStrenth();
    takeOver(m_player.record, record);
    m_player.isEnding = wasStrengthening && !isForcingHeroStrenth();
}

bool MTutorial::isInTutorial() {
    return isForcing() || isForcingDrift() || isDriftEnding() || is888Start() || isForcingTask() ||
           isForcingLimitLevel() || isForcing_forge_new() || isForcingFarm() || isSeedStart() ||
           isFarmSeed() || isInBathhouseGuide() || isForcingGuild() || isForcingArena() ||
           isForcingGoblin() || isForcingExplore() || isForcingTitle() || isForcing_duanzao_hecheng();
}

int MTutorial::start_newadd_StrenGuideLv() {
    return instance()->m_triggers[SmithyTrigger]["condition"].toInt();
}

std::string MTutorial::get_new_add_eqip_id() {
    for (const auto& [id, count] : instance()->m_triggers[SmithyTrigger]["item"]["equip"].members())
        return std::string(id);
    return {};
}

bool MTutorial::isStartForcing_forge(const std::string& stage) {
    if (stage != ForgeStage || !isPending("forge_new") || !MLevel::isStageNew(stage)) return false;
    const bool hasEquipment = MEquip::equipNum(SmithyEquipment) > 0;
    if (hasEquipment)
        Lessons::Forging.setPhase(Lessons::Begun);
    else
        finishTutorial("forge_new");
    return hasEquipment;
}

void MTutorial::finishTutorial(const std::string& flag, ForView<> done) {
    MNetwork::request({"Guide.update_state", flag}, {.answered = [flag, done](const JsonValue&) {
                          if (isPending(flag)) markDone(flag);
                          goOn();
                          // From the city the first step leads into the farm.
                          if (flag == "enter_farm" && isFarmResource())
                              MFarm::instance()->showView({}, nullptr);
                          done();
                      }});
}

void MTutorial::goOn() {
    endForcing();
    if (!isPending("equip") && isPending("m_equip") && !progressOf(Lessons::Merging.name).isLetGo)
        MCity::showEquMergeGuide();
    if (Lessons::Potential.isInPhase(Lessons::Begun)) MHero::instance()->showPotentialTutorial();
    if (Lessons::Strengthening.isDue()) goHome();
}

void MTutorial::reportDefeat(const std::string& leader) {
    JsonValue command = JsonValue::list({"Guide.zolvane_guide_level", triggerStep()});
    if (!leader.empty()) command.append(leader);
    MNetwork::request(MNetwork::Command(command));
}
