/*
 * Fills the card of one commission in one of two states. While the commission is held it shows the
 * request and the promised awards, and follows the model so that the request and the main button
 * keep up with what the player owns. Once it is no longer held, showDone() swaps in the thanks,
 * the award given and the BP bar. The main button serves both states, and its caption is set along
 * with them.
 */
#include "Classes/Modules/Adventure/Drift/Task/VWDriftTaskSummary.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/ViewBase/Pieces/Marks.h"

const ViewBindings<VWDriftTaskSummary> VWDriftTaskSummary::bindings = {
    {"m_pSpriteNpc", &VWDriftTaskSummary::m_pSpriteNpc},
    {"m_pLabelTitle", &VWDriftTaskSummary::m_pLabelTitle},
    {"m_pLabelNpc", &VWDriftTaskSummary::m_pLabelNpc},
    {"m_pLabelDesc", &VWDriftTaskSummary::m_pLabelDesc},
    {"m_pLabelBP", &VWDriftTaskSummary::m_pLabelBP},
    {"m_pLabelDo", &VWDriftTaskSummary::m_pLabelDo},
    {"m_pLabelClose", &VWDriftTaskSummary::m_pLabelClose},
    {"m_pNodeAccept", &VWDriftTaskSummary::m_pNodeAccept},
    {"m_pNodeDone", &VWDriftTaskSummary::m_pNodeDone},
    {"m_pNodeRequest", &VWDriftTaskSummary::m_pNodeRequest},
    {"m_pNodeDefinite", &VWDriftTaskSummary::m_pNodeDefinite},
    {"m_pNodeRandom", &VWDriftTaskSummary::m_pNodeRandom},
    {"m_pNodeAward", &VWDriftTaskSummary::m_pNodeAward},
    {"m_pSpriteBP", &VWDriftTaskSummary::m_pSpriteBP},
    {"m_pMenuItemAbandon", &VWDriftTaskSummary::m_pMenuItemAbandon},
    {"onMenuDo", &VWDriftTaskSummary::onMenuDo},
    {"onMenuAbandon", &VWDriftTaskSummary::onMenuAbandon},
    {"onMenuClose", &VWDriftTaskSummary::exit, silent},
};

void VWDriftTaskSummary::fill() {
    at(m_pSpriteNpc).picture(HeroTypes::imageOfId(m_commission.card()));
    at(m_pLabelTitle).text(m_commission.name());
    at(m_pLabelNpc).text(MLanguage::getString("来自  %1%  的请求", {m_commission.npc()}));
    // A finished card returns here and so follows no model; revalidate() would overwrite its inbox
    // caption.
    if (!m_commission.isHeld()) return showDone();
    fitText(at(m_pLabelDesc), m_commission.desc(), 24);
    listIn(m_pNodeDefinite, m_commission.definiteAward());
    listIn(m_pNodeRandom, m_commission.randomAwards());
    revalidate();
    // Only the request and the button depend on the player's stock, so the awards above are listed
    // just once.
    followModel([this] { revalidate(); });
}

void VWDriftTaskSummary::revalidate() {
    listIn(m_pNodeRequest, m_commission.request(), true);
    // Three captions are possible: deliver when satisfied, otherwise go there or obtain, depending
    // on whether the commission leads to a place.
    const char* help = m_commission.leadsToPlace() ? "前往" : "获取";
    at(m_pLabelDo).text(MLanguage::getString(m_commission.isSatisfied() ? "交付" : help));
}

void VWDriftTaskSummary::showDone() {
    at(m_pNodeAccept).visible(false);
    at(m_pNodeDone).visible(true);
    at(m_pMenuItemAbandon).visible(false);
    at(m_pLabelDesc).text(MLanguage::getString("谢谢您完成我的委托，奖励已发往您的收件箱。"));
    at(m_pLabelDo).text(MLanguage::getString("收件箱"));
    // The walk opens the flow with "from" set to "drift", and closing then means drifting on; from
    // elsewhere it just closes.
    at(m_pLabelClose).text(MLanguage::getString(value()["from"].textView() == "drift" ? "继续漂流" : "关闭"));
    // Read from what MDrift keeps for this id, as the commission itself tells only what was
    // promised.
    listIn(m_pNodeAward, Element::elementsOfData(MDrift::awardOfTask(m_commission.id)));
    at(m_pSpriteBP).percent(PlayerPoints::BP(), PlayerPoints::BPMax());
    // The label repeats the two numbers given to the bar: 30 BP of 120 read "30/120".
    at(m_pLabelBP).text(std::to_string(PlayerPoints::BP()) + '/' + std::to_string(PlayerPoints::BPMax()));
}

void VWDriftTaskSummary::onMenuDo() {
    // A shortfall leads to where the things come from without recording a choice. Do covers the
    // two other cases, which the flow tells apart: a commission no longer held opens the inbox, a
    // satisfied one its delivery dialog.
    if (m_commission.isHeld() && !m_commission.isSatisfied())
        MTask::task_goto(m_commission.row);
    else
        leaveWith(Choice::Do);
}
