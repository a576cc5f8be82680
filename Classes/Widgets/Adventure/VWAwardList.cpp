/*
 * Opens a dialog over a page that shows lists of awards under a translated title; closing it goes
 * to the inherited exit().
 */
#include "Classes/Widgets/Adventure/VWAwardList.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"

const ViewBindings<VWAwardList> VWAwardList::bindings = {
    {"m_pLabelTitle", &VWAwardList::m_pLabelTitle},
    {"m_pAwards", &VWAwardList::m_pAwards},
    {"onMenuClose", &VWAwardList::exit},
};

void VWAwardList::showOver(Node* page, const char* title, std::vector<AwardTabs::Page> lists) {
    const Ref<VWAwardList> dialog = loadView<VWAwardList>("award_list.ccbi");
    // If the scene file fails to load, the page simply stays as it was.
    if (!dialog) return;
    at(dialog->m_pLabelTitle).text(MLanguage::getString(title));
    dialog->addTo(page);
    dialog->m_pAwards->show(std::move(lists));
}
