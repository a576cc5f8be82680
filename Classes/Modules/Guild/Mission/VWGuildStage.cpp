/*
 * Shows what a stage gives and costs, and starts the way into its fight. The launch m_fight
 * carries the stage's id: build() looks the stage up by it and fills the labels and drops, and
 * onMenuStart() reads it again for the checks. Once those pass, the same launch goes on to MFriend
 * for the choice of assistants.
 */
#include "Classes/Modules/Guild/Mission/VWGuildStage.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VWGuildStage> VWGuildStage::bindings = {
    {"m_pLabelName", &VWGuildStage::m_pLabelName},
    {"m_pLabelDes", &VWGuildStage::m_pLabelDes},
    {"m_pLabelTjCombat", &VWGuildStage::m_pLabelTjCombat},
    {"m_pLabelExp", &VWGuildStage::m_pLabelExp},
    {"m_pLabelWjExp", &VWGuildStage::m_pLabelWjExp},
    {"m_pNodeDrops", &VWGuildStage::m_pNodeDrops},
    {"m_pMenuItemStart", &VWGuildStage::m_pMenuItemStart},
    {"m_pPrice", &VWGuildStage::m_pPrice},
    {"onMenuClose", &VWGuildStage::exit},
    {"onMenuStart", &VWGuildStage::onMenuStart, PressSound{"stage_bot.MP3"}},
};

void VWGuildStage::build() {
    const MLevel::Stage stage = MLevel::stageOfId(m_fight.text("stage"));
    at(m_pLabelName).text(stage.name);
    fitText(at(m_pLabelDes), stage.desc, 24);
    at(m_pLabelTjCombat).text(stage.power);
    at(m_pLabelExp).text(stage.playerExp);
    at(m_pLabelWjExp).text(stage.teamExp);
    addCells(m_pNodeDrops, Element::elementsOfData(stage.drop),
             {.first = {0, -8}, .step = 132, .scale = 0.85f, .isCentred = true});
    // The lambda outlives build() as a follower of the model, so it holds its own copy of the
    // stage. The cost is asked anew at each call and not kept with the copy.
    const auto showCost = [=, this] {
        showPrice(at(m_pPrice), {.type = Element::BP, .count = MLevel::BPOfGuildStage(stage.id)});
    };
    showCost();
    followModel(showCost);
    VWButton::layOn(m_pMenuItemStart, "kszd");
}

void VWGuildStage::onMenuStart() {
    const std::string stage = m_fight.text("stage");
    // The same cost as on the price tag is tested first, with the pool left out; a failure ends
    // the press before the level is looked at.
    if (!MGuild::checkBP(MLevel::BPOfGuildStage(stage), {.includesPool = false})) return;
    // The stage's level itself is enough: a stage of level 30 opens at 30, while 29 gets the
    // toast.
    if (MPlayerData::level() < MLevel::levelOfGuildStage(stage)) return toast("您的等级不足!");
    MFriend::getAssistants(m_fight);
}
