/*
 * Builds a card for each chain once, in onLoaded(), and fills it from the model in showGoals(),
 * which runs again whenever the model changes. A card's button leads either to the place of the
 * goal or to claim(), depending on the goal's status. After a claim is answered, the reward is
 * shown over the page.
 */
#include "Classes/Modules/Tasks/ChallengeTask/VWChallengeTask.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/scene/SceneFile.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

namespace {

// The numbers of a card's children, which have to agree with mission_tz_cell.ccbi.
enum ChainPart { ChainPicture, ChainName, ChainGoal, ChainGlow, ChainReward, ChainGo, ChainClaim, ChainCup };

// The goal names a stage; the level view is opened by world, so the way goes from stage to scene
// to world. If that world is not available, the general view of levels opens instead.
void goToStageOfGoal(const std::string& stage) {
    const std::string world = MLevel::worldOfScene(MLevel::sceneOfStage(stage));
    MLevel::isWorldAvailable(world) ? MLevel::instance()->showView(JsonValue::object({{"world", world}}))
                                    : MCity::showLevels();
}

void goToAreaOfGoal(const std::string& area) {
    // The cast to void gives both branches of the conditional the same type, whatever showMap()
    // returns.
    MDrift::instance()->isAvailable() ? void(MDrift::showMap(area, "", false)) : MDrift::showLevelLimit();
}

// What differs between the chains. Another chain needs a row here, and a prefix in
// MChallengeTask::goalOf().
constexpr struct {
    MChallengeTask::Chain chain;
    const char *name, *picture;
    void (*go)(const std::string& place);
} ChainCards[] = {
    {MChallengeTask::Stages, "征战挑战", "ui/tasks/chain_stages.png", goToStageOfGoal},
    {MChallengeTask::Drift, "漂流挑战", "ui/tasks/chain_drift.png", goToAreaOfGoal},
};

}  // namespace

const ViewBindings<VWChallengeTask> VWChallengeTask::bindings = {
    {"m_pNodeChains", &VWChallengeTask::m_pNodeChains},
    {"onMenuClose", &VWChallengeTask::exit},
};

void VWChallengeTask::onLoaded() {
    for (const auto& form : ChainCards) {
        const Ref<Node> card = SceneFile::load("mission_tz_cell.ccbi");
        // The chain is the card's tag, by which showGoals() finds it again.
        m_pNodeChains->addChild(card, 0, form.chain);
        at(card, ChainPicture).picture(form.picture);
        at(card, ChainName).text(MLanguage::getString(form.name));
        playEffect(
            at(card, ChainGlow).node(),
            {.folder = "download/animates/city/", .name = "challenges", .blend = LightBlend, .loops = true});
    }
    showGoals();
    followModel([this] { showGoals(); });
}

void VWChallengeTask::showGoals() {
    for (const auto& form : ChainCards) {
        const At card = at(m_pNodeChains, form.chain);
        const std::optional<Task> present = MChallengeTask::goalOf(form.chain);
        // A finished chain is treated as a claimed goal without content: Claimed is neither Open
        // nor Claimable, so both buttons below are hidden.
        const Task goal = present.value_or(Task{.status = Task::Claimed});
        const Element reward = Element::elementOfData(goal.reward());
        card.child(ChainGoal).text(present ? goal.desc() : MLanguage::getString("已全部完成"));
        card.child(ChainCup).visible(!present);
        card.child(ChainGlow).visible(reward.type != Element::None);
        if (auto* cell = card.child(ChainReward).visible(reward.type != Element::None).as<VWElement>())
            cell->setElement(reward);
        // The handler keeps its own copy of the goal, since the local one ends with this pass of
        // the loop. It is set anew on each refresh, so it follows the present goal.
        card.child(ChainGo).visible(goal.status == Task::Open).pressed([go = form.go, goal] {
            go(goal.parameter().asText());
        });
        card.child(ChainClaim).visible(goal.status == Task::Claimable).pressed([this, goal] { claim(goal); });
    }
}

void VWChallengeTask::claim(const Task& goal) {
    // The goal is captured by value: by the time of the answer the model may already hold the next
    // one, with another reward.
    MChallengeTask::completeTask(goal.id, {this, [goal](VWChallengeTask& page) {
                                               if (const auto gain = VWGain::createFromCCB(VWGain::Award))
                                                   gain->addTo(&page, goal.reward());
                                           }});
}
