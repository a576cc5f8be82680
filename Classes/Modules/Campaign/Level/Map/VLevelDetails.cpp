/*
 * Fills a dialog with what one stage costs and gives, and starts its battle or its sweep. The
 * first entry looks the stage up by the visit's id and kind, and everything after that reads the
 * copy kept in the page. Limited stages differ throughout: they show no stars and no sweep
 * buttons, may wait for a player level, and need a try left before the battle. The start button
 * leads to the choice of an assistant, while sweeping and closing go through MRaids together with
 * the way back.
 */
#include "Classes/Modules/Campaign/Level/Map/VLevelDetails.h"

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Level/Launch/StageGuide.h"
#include "Classes/Modules/Campaign/Level/Raids/MRaids.h"
#include "Classes/Modules/Items/Bag/BagRoom.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Friend/MFriend.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void VLevelDetails::onEnter() {
    VWidget::onEnter();
    // A page may be entered again after another has lain over it. Filling it twice would add the
    // drop cells and the glow a second time.
    if (!isFirstEntry()) return;

    // Limited stages have a lookup of their own, so the visit's flag has to pick it. Everything
    // below needs the result.
    m_stage = m_visit.isLimited ? MLevel::limitStageOfId(m_visit.stage) : MLevel::stageOfId(m_visit.stage);
    initAllData();
    showTutorial();
    // A stage that is still locked gets no glow. onMenuStart tests the same condition again and
    // answers with a message.
    if (opensLater()) {
        at(m_pMenuItemStart).ready(false);
        return;
    }
    Node* glow = playEffect(m_pMenuItemStart, {.folder = "download/animates/button/",
                                               .name = "kszd",
                                               .place = m_pMenuItemStart->size().middle(),
                                               .pause = 5,
                                               .loops = true});
    if (glow) glow->setScale(1.24f, 1);  // The button is wider by its price.
}

bool VLevelDetails::opensLater() const { return m_visit.isLimited && MPlayerData::level() < m_stage.level; }

void VLevelDetails::initAllData() {
    at(m_pLabelName).text(m_stage.name);
    fitText(at(m_pLabelDes), m_stage.desc, 24);
    // The bonus for the first clear counts until the stage is clear: with 10 and a bonus of 20 the
    // label says 30 before and 10 after.
    at(m_pLabelExp).text(m_stage.playerExp + (MLevel::isStageClear(m_stage.id) ? 0 : m_stage.firstExp));
    at(m_pLabelWjExp).text(m_stage.teamExp);
    at(m_pLabelTjCombat).text(m_stage.power);
    at(m_pLabelCost).text(m_stage.cost);
    at(m_pLabelLimit).text(MLanguage::getString("%1%级开放", {m_stage.level})).visible(opensLater());
    at(m_pNodeStars).firstChildren(MLevel::starOfStage(m_stage.id)).parent().visible(!m_visit.isLimited);
    addCells(m_pNodeDrops, Element::elementsOfData(m_stage.drop), {.step = 128, .scale = 0.8f});
    m_pNodeSweeps->setVisible(!m_visit.isLimited);
    // whyNoSweep gives a reason or nothing; the buttons are ready when there is none.
    for (const Ref<Node>& button : m_pNodeSweeps->children())
        at(button).ready(!MRaids::whyNoSweep(m_stage.id));
}

void VLevelDetails::showTutorial() {
    if (!StageGuide::isDue()) return;
    m_guide.start({{.lit = m_pMenuItemStart,
                    .clickable = true,
                    .pointer = GuideStep::Right,
                    .seat = 1,
                    .delay = 0.5,
                    .speech = guideSays("yd_zc1_8")}});
}

// The checks run from stamina to tries to level, and the first that fails ends the press. If the
// page is still here after the request for assistants, a player on the first stage gets the lesson
// back that was stopped at the top.
void VLevelDetails::onMenuStart() {
    m_guide.stop();
    if (!MRaids::hasStamina(m_stage.cost)) return;
    if (m_visit.isLimited && !MLevel::isTimeUsed(m_visit.scene)) return toast("您的次数已用完!");
    if (opensLater()) return toast("您的等级不足!");
    MFriend::getAssistants(MLevel::fightFor(m_visit));
    ifStillHere(*this, [this] {
        if (StageGuide::isFirstStage()) showTutorial();
    });
}

// Room for the rewards and the right to sweep must both be given; when the first check fails, the
// second isn't asked.
void VLevelDetails::onMenuOne() {
    if (hasRoomFor(Venture::Sweep) && MRaids::maySweep(m_stage.id))
        MRaids::sweepFrom(*this, m_stage.id, 1, m_back);
}

void VLevelDetails::onMenuTen() {
    if (MRaids::maySweep(m_stage.id) && hasRoomFor(Venture::Sweep))
        MRaids::sweepFrom(*this, m_stage.id, 10, m_back);
}

void VLevelDetails::menuClose() { MRaids::leave(*this, m_back); }

const ViewBindings<VLevelDetails> VLevelDetails::bindings = {
    {"m_pLabelName", &VLevelDetails::m_pLabelName},
    {"m_pLabelDes", &VLevelDetails::m_pLabelDes},
    {"m_pLabelExp", &VLevelDetails::m_pLabelExp},
    {"m_pLabelWjExp", &VLevelDetails::m_pLabelWjExp},
    {"m_pLabelTjCombat", &VLevelDetails::m_pLabelTjCombat},
    {"m_pLabelLimit", &VLevelDetails::m_pLabelLimit},
    {"m_pLabelCost", &VLevelDetails::m_pLabelCost},
    {"m_pNodeStars", &VLevelDetails::m_pNodeStars},
    {"m_pNodeDrops", &VLevelDetails::m_pNodeDrops},
    {"m_pNodeSweeps", &VLevelDetails::m_pNodeSweeps},
    {"m_pMenuItemStart", &VLevelDetails::m_pMenuItemStart},
    {"onMenuStart", &VLevelDetails::onMenuStart, PressSound{"stage_bot.MP3"}},
    {"onMenuOne", &VLevelDetails::onMenuOne},
    {"onMenuTen", &VLevelDetails::onMenuTen},
    {"menuClose", &VLevelDetails::menuClose},
};
