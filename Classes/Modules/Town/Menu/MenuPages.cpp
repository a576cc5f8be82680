/*
 * Creates and shows the menu page, giving back null if none could be created.
 */
#include "Classes/Modules/Town/Menu/MMenu.h"
#include "Classes/Modules/Town/Menu/VWMenuPage.h"

Ref<VWidget> MMenu::showPage() {
    const Ref<VWMenuPage> page = VWMenuPage::createFromCCB();
    if (page) page->show();
    return page;
}

bool MMenu::hasNew() { return VWMenuPage::hasNew(); }
