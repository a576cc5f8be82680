/*
 * Collects a name and the terms to search by, and hands them to MGuild::search(). The search
 * button's caption follows the name field as it changes.
 */
#include "Classes/Modules/Guild/Joining/VWGuildSearch.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"

const ViewBindings<VWGuildSearch> VWGuildSearch::bindings = {
    {"m_pEditBoxName", &VWGuildSearch::m_pEditBoxName},
    {"m_pMenuItemJoin", &VWGuildSearch::m_pMenuItemJoin},
    {"m_pMenuItemRequest", &VWGuildSearch::m_pMenuItemRequest},
    {"m_pMenuItemSearch", &VWGuildSearch::m_pMenuItemSearch},
    {"onMenuClose", &VWGuildSearch::exit},
    {"onMenuSearch", &VWGuildSearch::onMenuSearch},
};

void VWGuildSearch::build() {
    m_choices.bind(*this, at(m_pMenuItemJoin), at(m_pMenuItemRequest));
    m_pEditBoxName->setEvents({.changed = [this] {
        at(m_pMenuItemSearch, 0)
            .text(MLanguage::getString(m_pEditBoxName->text().empty() ? "推荐公会" : "搜索"));
    }});
}

// An empty name is passed on as well: the button then offers recommended guilds instead of a
// search.
void VWGuildSearch::onMenuSearch() {
    MGuild::search(m_pEditBoxName->text(), m_choices.join(), m_choices.request());
}
