/*
 * Shows award lists in a dialog, with a column of tabs when there are several and wider awards
 * when there is one. build() picks the layout and opens list 0; from then on a pressed tab saves
 * the inner tab of the list being left and shows the new one.
 */
#include "Classes/Modules/Guild/Shared/VWGuildPrizes.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Pieces/Tabs.h"

const ViewBindings<VWGuildPrizes> VWGuildPrizes::bindings = {
    {"m_pLabelTitle", &VWGuildPrizes::m_pLabelTitle},
    {"m_pNodeLists", &VWGuildPrizes::m_pNodeLists},
    {"m_pSpriteChest", &VWGuildPrizes::m_pSpriteChest},
    {"m_pSpriteRank", &VWGuildPrizes::m_pSpriteRank},
    {"m_pAwards", &VWGuildPrizes::m_pAwards},
    {"m_pLabelPrompt", &VWGuildPrizes::m_pLabelPrompt},
    {"onMenuClose", &VWGuildPrizes::exit},
};

void VWGuildPrizes::build() {
    at(m_pLabelTitle).text(MLanguage::getString(m_form.title));
    showWarGrade(at(m_pSpriteRank), m_form.grade);
    if (m_form.lists.empty() || !m_pAwards || !m_pNodeLists) return;
    m_form.lists.size() > 1 ? addTabs() : fillColumnOfTabs();
    showList(0);
}

// Without names there is nothing to stand beside the awards.
void VWGuildPrizes::fillColumnOfTabs() {
    at(m_pSpriteChest).visible(false);
    // With the awards at x = 200 the column is 156: they grow by that much and move left to 44, so
    // their right edge stays put. The prompt moves along.
    const float column = m_pAwards->position().x - 44;
    m_pAwards->setSize({m_pAwards->size().width + column, m_pAwards->size().height});
    for (Node* part : {static_cast<Node*>(m_pAwards), static_cast<Node*>(m_pLabelPrompt)})
        at(part).place(part->position() - Vec2{column, 0});
}

void VWGuildPrizes::addTabs() {
    Tabs::Form tabs{.step = {0, -78}, .chosen = [this](int list) {
                        // Has to come before showList(), which overwrites m_list; until then it
                        // still names the list being left.
                        m_form.lists[m_list].selected = m_pAwards->current();
                        showList(list);
                    }};
    for (const List& list : m_form.lists) tabs.names.push_back(list.name);
    m_pNodeLists->addChild(Tabs::create(std::move(tabs)));
}

void VWGuildPrizes::showList(int list) {
    const List& shown = m_form.lists[m_list = list];
    // Taken over all lists, not just this one, so the row count stays the same on every switch.
    // Three lists whose longest tab has five awards give 5.
    std::size_t rows = m_form.lists.size();  // Beside their tabs and the chest.
    for (const List& each : m_form.lists)
        for (const AwardTabs::Page& tab : each.tabs) rows = std::max(rows, tab.awards.size());
    m_pAwards->show(shown.tabs, shown.selected, rows);
    at(m_pLabelPrompt).text(MLanguage::remarks1_Of_StringServer(shown.explanation));
}
