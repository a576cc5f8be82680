/*
 * Lists the arena's daily awards, one row for each band of ranks, with the rule's text beside
 * them. onLoaded sets up the list, and fillAwardBand draws a row from MArena's tables whenever the
 * list needs it.
 */
#include "Classes/Modules/Competition/Arena/VWArenaAward.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Competition/Arena/MArena.h"
#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"

namespace {

void fillAwardBand(At row, int index) {
    enum { Things, Crown, Ranks };
    row.child(Crown).visible(index == 0);
    // Rows count from 0 and MArena's bands from 1: row 0 asks for band 1, both here and for the
    // things awarded.
    row.child(Ranks).text(MLanguage::getString("第%1%名", {MArena::awardRankString(index + 1)}));
    Node* things = row.child(Things).node();
    if (!things) return;
    // A row that is filled again would otherwise pile its new cells on top of the old ones.
    things->removeAllChildren();
    addCells(things, Element::elementsOfData(MArena::awaredValue(index + 1)), {.step = 112, .scale = 0.75f});
}

}  // namespace

const ViewBindings<VWArenaAward> VWArenaAward::bindings = {
    {"m_pNodeList", &VWArenaAward::m_pNodeList},
    {"m_pWardTipsLabel", &VWArenaAward::m_pWardTipsLabel},
    {"onMenuClose", &VWArenaAward::exit},
};

void VWArenaAward::onLoaded() {
    at(m_pWardTipsLabel).text(MLanguage::remarks1_Of_StringServer("jjc_rule"));
    listRows(m_pNodeList, {.cell = {860, 116},
                           .count = MArena::awardsNum,
                           .file = "battle_arena_award_cell",
                           .fill = fillAwardBand});
}
