/*
 * Shows one of several award lists at a time, with tabs to choose between them. show() stores the
 * pages, fits the dialog's height and builds the strip and the list anew; a pressed tab goes to
 * select(), which changes m_current and has both tables read again. The tables reach m_pages and
 * m_current through callbacks, so both must be set before the tables are built.
 */
#include "Classes/Widgets/Awards/AwardTabs.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"

namespace {

constexpr Size TabRoom{176, 76};
constexpr float AwardRowHeight = 130;

}  // namespace

// The header only declares UITable, so the constructor and destructor, which deal with Refs to it,
// stand here where the type is complete.
AwardTabs::AwardTabs() = default;
AwardTabs::~AwardTabs() = default;

void AwardTabs::show(std::vector<Page> pages, int current, std::size_t leastRows) {
    removeAllChildren();
    m_pages = std::move(pages);
    if (m_pages.empty()) return;
    // An index outside the pages falls back to the first: with three pages, both -1 and 3 give 0.
    m_current = current >= 0 && current < std::ssize(m_pages) ? current : 0;
    const float strip = m_pages.size() > 1 || !m_pages[0].name.empty() ? TabRoom.height : 0;
    // The size at the first call is the limit from the scene file. It is kept because fitting
    // changes the size, and a later, longer list must not be held to a shrunken one.
    if (m_highest == 0) m_highest = size().height;
    std::size_t rows = leastRows;
    for (const Page& page : m_pages) rows = std::max(rows, page.awards.size());
    // With a strip and two rows this asks for 76 + 260 = 336; five rows would ask for 726 and are
    // cut to the limit, and the list scrolls.
    fitDialog(this, std::min(m_highest, strip + AwardRowHeight * static_cast<float>(rows)));
    if (strip > 0) addStrip();
    // The height is read again, as fitting may have changed it.
    addList(size().height - strip);
}

void AwardTabs::addStrip() {
    const auto fill = [this](At cell, int page) {
        const At tab = cell.child(0).picture(page == m_current ? "ui/kit/tab_on.png" : "ui/kit/tab.png");
        tab.pressed([=, this] { select(page); }).child(0).text(MLanguage::getString(m_pages[page].name));
    };
    m_strip = UITable::create({.size = {size().width, TabRoom.height},
                               .cell = TabRoom,
                               .columns = UITable::OneRow,
                               .count = [this] { return static_cast<int>(m_pages.size()); },
                               .file = "award_tab",
                               .fill = fill});
    m_strip->addTo(this);
    m_strip->setPosition(0, size().height - TabRoom.height);
    m_strip->revalidate(false);
    // Brings the chosen tab into view: the third of five gives 2 / 4 = 0.5. A current page above 0
    // means at least two pages, so the divisor isn't 0.
    if (m_current > 0)
        m_strip->setScrollProgressX(static_cast<float>(m_current) / static_cast<float>(m_pages.size() - 1));
}

void AwardTabs::addList(float height) {
    const auto makeRow = [this] {
        enum { Words = 2, Kind = 3, Plate = 9 };
        const float width = size().width;
        Ref<Node> row = SceneFile::load("award_row");
        // The row's file has a fixed width, so its parts are fitted to this list: the words leave
        // 170 free, and the mark at the right stands 20 from the edge.
        if (Node* plate = at(row, Plate).node()) plate->setSize({width, plate->size().height});
        if (Node* words = at(row, Words).node()) words->setSize({width - 170, 64});
        at(row, Kind).place({width - 20, 98});
        return row;
    };
    m_list = UITable::create({.size = {size().width, height},
                              .cell = {size().width, AwardRowHeight},
                              .count = [this] { return static_cast<int>(m_pages[m_current].awards.size()); },
                              .make = makeRow,
                              .fill = [this](At row, int i) { showAward(row, m_pages[m_current].awards[i]); },
                              .style = 1,
                              .bar = "ui/common/gundongtiao.png"});
    m_list->addTo(this);
}

void AwardTabs::select(int page) {
    // Pressing the open tab again must not throw the list back to its top.
    if (page == m_current) return;
    m_current = page;
    m_strip->refresh();
    // The other page may have another number of rows, so the list counts again and starts at the
    // top.
    m_list->revalidate(false);
}
