/*
 * Builds two pieces for the area pages: a window with an area's awards, and a block about the
 * player's super boss. addTo() adds the block unseen and asks the server for the boss's status;
 * the answer starts show(), which is repeated every second so that the words follow the boss's
 * state. The pages for rank, reports and the boss are given what they need of m_place, where the
 * block stands.
 */
#include "Classes/Modules/Adventure/Drift/Areas/AreaPieces.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/VWAwardList.h"

void showAwardsOfArea(Node* page, const std::string& area) {
    // Each tab pairs a translated title with the elements in one column of the area's table row.
    const auto list = [&](const char* name, const char* column) {
        return AwardTabs::Page{MLanguage::getString(name),
                               Element::elementsOfData(MDrift::row(area)[column])};
    };
    VWAwardList::showOver(page, "漂流奖励",
                          {list("任务奖励", "passthrough"), list("BOSS掉落", "passthrough1"),
                           list("探索发现", "passthrough2")});
}

const ViewBindings<SuperBossBlock> SuperBossBlock::bindings = {
    {"m_pLabelSPRank", &SuperBossBlock::m_pLabelSPRank},
    {"m_pLabelAppear", &SuperBossBlock::m_pLabelAppear},
    {"m_pMenuItemSPAppear", &SuperBossBlock::m_pMenuItemSPAppear},
    {"m_pMenuItemSPRequest", &SuperBossBlock::m_pMenuItemSPRequest},
    {"onMenuSPRank", &SuperBossBlock::onMenuSPRank},
    {"onMenuSPAward", &SuperBossBlock::onMenuSPAward},
    {"onMenuSPAppear", &SuperBossBlock::onMenuSPAppear},
    {"onMenuSPRequest", &SuperBossBlock::onMenuSPRequest},
};

void SuperBossBlock::addTo(Node* holder, const JsonValue& place) {
    const Ref<SuperBossBlock> block = loadView<SuperBossBlock>("super_boss_block");
    if (!block || !holder) return;
    block->m_place = place;
    block->setVisible(false);
    holder->addChild(block);
    const auto ask = [node = block.get()] {
        MSPBoss::getStatus({node, [](SuperBossBlock& self) { everySecond(self, [&self] { self.show(); }); }});
    };
    // Whether it was beaten in its last minute only the server knows.
    keepAsking(*block, ask, [](long asked) {
        // An ask made before the boss expires gives the time of expiry as the next one to ask at;
        // an ask made then or later gives 0. With an end at 160, asking at 100 gives 160 and
        // asking at 160 gives 0.
        const long end = SuperBoss::own().timeOfExpiring();
        return asked < end ? end : 0;
    });
}

void SuperBossBlock::show() {
    setVisible(true);
    at(m_pLabelSPRank).text(MSPBoss::textOfRank());
    const SuperBoss::Status status = SuperBoss::own().status();
    // The chain ends in the words for a boss that has appeared, so a status other than the three
    // named here is shown as that.
    const char* words = status == SuperBoss::Gone      ? "尚未乱入"
                        : status == SuperBoss::Killed  ? "讨伐成功"
                        : status == SuperBoss::Escaped ? "讨伐失败"
                                                       : "乱入出现";
    at(m_pLabelAppear).text(MLanguage::getString(words));
    showDot(at(m_pMenuItemSPAppear).ready(status != SuperBoss::Gone), status != SuperBoss::Gone);
    showDot(at(m_pMenuItemSPRequest), MSPBoss::hasRequest());
}

void SuperBossBlock::showReport(int tab) const {
    MSPBoss::showReport(JsonValue::object({{"tab", tab}, {"area", m_place["area"]}}));
}

void SuperBossBlock::onMenuSPRank() {
    // "from" is set on a copy, so m_place stays as it was for the other menus.
    JsonValue parameters = m_place;
    parameters.set("from", "drift");
    MSPBoss::showRank(parameters);
}

void SuperBossBlock::onMenuSPAward() { MSPBoss::showLevelAward(); }

void SuperBossBlock::onMenuSPAppear() {
    if (SuperBoss::own().status() == SuperBoss::Gone) return showReport(MSPBoss::OwnReports);
    MSPBoss::showMyBoss(JsonValue::object({{"area", m_place["area"]}}));
}

void SuperBossBlock::onMenuSPRequest() {
    // A waiting call for help opens the guild's reports first; otherwise the player's own are
    // shown.
    showReport(MSPBoss::hasRequest() ? MSPBoss::GuildReports : MSPBoss::OwnReports);
}
