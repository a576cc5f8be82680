/*
 * Shows one page of the guide book and turns to its neighbours. The bookmark at creation and both
 * turning buttons go through setPage(), which stores the place before it redraws. Since a turn may
 * cross into another topic, the title is set again along with the page.
 */
#include "Classes/Modules/Town/Raiders/VWRaiders.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Home.h"
#include "engine/core/Text.h"

const ViewBindings<VWRaiders> VWRaiders::bindings = {
    {"m_pSprite_gl", &VWRaiders::m_pSprite_gl},
    {"m_pLabelTitle", &VWRaiders::m_pLabelTitle},
    {"m_pLabelPage", &VWRaiders::m_pLabelPage},
    {"m_pUIMenuItemLastPage", &VWRaiders::m_pUIMenuItemLastPage},
    {"m_pUIMenuItemNextPage", &VWRaiders::m_pUIMenuItemNextPage},
    {"m_pUIMenuItemMain", &VWRaiders::m_pUIMenuItemMain},
    {"onMenuLastPage", &VWRaiders::onMenuLastPage, PressSound{"slide.mp3"}},
    {"onMenuNextPage", &VWRaiders::onMenuNextPage, PressSound{"slide.mp3"}},
    {"onMenuMain", &VWRaiders::exit},
    {"onMenuBackCity", &VWRaiders::onMenuBackCity},
};

Ref<VWRaiders> VWRaiders::createFromCCB(int topic) {
    const Ref<VWRaiders> viewer = loadView<VWRaiders>("raiders_details.ccbi");
    if (viewer) viewer->setPage(MRaiders::bookmarkOf(topic));
    return viewer;
}

void VWRaiders::setPage(MRaiders::Bookmark place) {
    m_place = place;
    MRaiders::remember(place);
    const MRaiders::Topic& topic = MRaiders::topics()[place.topic];
    at(m_pLabelTitle).text(topic.title);
    // The count goes in as text, just as the table has it: page 2 of "5" fills the pattern as "2 /
    // 5页".
    at(m_pLabelPage).text(formatPrintf(MLanguage::getString("%d / %s页"), {place.page, topic.pageCount}));
    at(m_pSprite_gl).picture(MRaiders::pictureAt(place));
    // At the start of the book previous() returns the place it was given, which hides the button.
    // Page 1 of a later topic still shows it.
    at(m_pUIMenuItemLastPage).visible(MRaiders::previous(place) != place);
    at(m_pUIMenuItemNextPage).visible(MRaiders::next(place) != place);
}

void VWRaiders::onMenuBackCity() { goHome(); }
