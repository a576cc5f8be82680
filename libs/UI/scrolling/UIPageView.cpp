/*
 * Turns pages around a centre that is always the current page. showAround() lays that page at the
 * origin with its neighbours one view length away and sets both axes to 0, so axis positions count
 * from the current page. drag() locks onto one axis, letGo() glides to 0 or a full length, and
 * settled() turns that length into a new page and row and calls showAround() again. arrive() then
 * updates the indexes and tells the owner.
 */
#include "libs/UI/scrolling/UIPageView.h"

#include <algorithm>

#include "engine/At.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"

namespace {

constexpr double TurnSpeed = 400 - 0.01;  // Measured by a clock that rounds.
constexpr double GlideSpeed = 2000;

std::string countText(int index, int count) {
    return std::to_string(index + 1) + " / " + std::to_string(count);
}

}  // namespace

UIPageView::UIPageView(Pages pages)
    : ScrollPane(pages.size, {.resistance = 4}),
      m_form(std::move(pages)),
      m_page(m_form.page),
      m_row(m_form.row) {
    setPlacedByAnchor(true);
    m_x.rules().reach = size().width / 4;
    m_y.rules().reach = size().height / 4;
}

void UIPageView::onEnter() {
    ScrollPane::onEnter();
    // With a count of 0 build() leaves m_pages empty, so the next entry tries again.
    if (m_pages.empty()) build();
}

void UIPageView::build() {
    const int count = m_form.count();
    if (count <= 0) return;
    // Both row tables must be filled before showAround(), which reads them for the page and its
    // neighbours.
    for (int page = 0; page < count; ++page)
        m_rowsOfPage.push_back(m_form.rows ? std::max(1, m_form.rows(page)) : 1);
    m_rowOfPage.assign(count, 0);
    const int page = std::clamp(m_page, 0, count - 1);
    showAround(page, std::clamp(m_row, 0, m_rowsOfPage[page] - 1));
    if (m_form.links)
        makeLinks(*m_form.links);
    else
        makeLabels();
    // Comes after the labels or links are made, since showIndexes() gives them their first text
    // and state.
    arrive(m_page, m_row);
}

void UIPageView::makeLabels() {
    const float font = m_form.fontSize;
    m_pageLabel = make<Label>("", font);
    m_pageLabel->setPosition(size().width / 2, font);
    m_rowLabel = make<Label>("", Label::Style{.size = font, .box = {font, 80}});
    m_rowLabel->setPosition(size().width - font, size().height / 2);
    window().addChild(m_pageLabel, 2);
    window().addChild(m_rowLabel, 2);
}

// The wrapper stays even if the owner gives no content, so refresh() can swap the children without
// touching place or order.
Ref<Node> UIPageView::makePage(int page, int row) {
    Ref<Node> made = make<Node>();
    made->setSize(size());
    if (const Ref<Node> content = m_form.make(page, row)) made->addChild(content);
    content().addChild(made, 1);
    return made;
}

void UIPageView::showAround(int page, int row) {
    m_page = page;
    m_row = m_rowOfPage[page] = row;
    const int pages = static_cast<int>(m_rowsOfPage.size()), rows = m_rowsOfPage[page];
    // Pages already built are taken over by page and row. Going from page 1 to 2 of four
    // single-row pages keeps 1 and 2, makes 3, and leaves 0 in `old` to be removed.
    std::vector<Page> old = std::exchange(m_pages, {});
    const auto put = [&](int itsPage, int itsRow, Vec2 place) {
        const auto known = std::ranges::find_if(
            old, [&](const Page& other) { return other.page == itsPage && other.row == itsRow; });
        const Ref<Node> node = known != old.end() ? known->node : makePage(itsPage, itsRow);
        if (known != old.end()) old.erase(known);
        node->setPosition(size().at(place));
        m_pages.push_back({itsPage, itsRow, node});
    };
    put(page, row, {0, 0});
    // The pages beside it appear at the row they were last left at, not at row 0.
    if (page > 0) put(page - 1, m_rowOfPage[page - 1], {-1, 0});
    if (page < pages - 1) put(page + 1, m_rowOfPage[page + 1], {1, 0});
    if (row > 0) put(page, row - 1, {0, 1});
    if (row < rows - 1) put(page, row + 1, {0, -1});
    for (const Page& left : old) left.node->removeFromParent();

    // An axis is open only towards an existing neighbour. With none on either side both ends are
    // 0, which drag() takes as nothing to turn to.
    m_x.setEnds(page > 0 ? -size().width : 0, page < pages - 1 ? size().width : 0);
    m_y.setEnds(row > 0 ? -size().height : 0, row < rows - 1 ? size().height : 0);
    m_x.setPosition(0);
    m_y.setPosition(0);
    place();
}

void UIPageView::place() {
    content().setPosition(-static_cast<float>(m_x.position()), static_cast<float>(m_y.position()));
}

void UIPageView::drag(Vec2 way, double now) {
    const bool decides = !m_locked;
    // The first move picks the axis, sideways on a tie, and is handed on as 0, so its own way
    // isn't added to the page.
    if (decides) m_locked = std::abs(way.x) >= std::abs(way.y) ? &m_x : &m_y;
    if (m_locked->first() == m_locked->last()) {  // Nothing to turn to: the next move may go the other way.
        m_locked = nullptr;
        return;
    }
    const double along = m_locked == &m_x ? -way.x : way.y, length = lengthOf(*m_locked);
    m_locked->drag(decides ? 0 : along, now);
    // One length is the limit, so settled() never has to step over more than one page.
    m_locked->setPosition(std::clamp(m_locked->position(), -length, length));
}

void UIPageView::letGo() {
    ScrollAxis* axis = std::exchange(m_locked, nullptr);
    if (!axis) return;
    const double at = axis->position(), speed = axis->speed(), length = lengthOf(*axis);
    // A quick release turns only if it goes on in the direction already dragged. In a view 600
    // wide, 200 at speed 450 turns, 200 at speed 100 goes back, and 350 at speed -500 goes back
    // too.
    const bool turns = std::abs(speed) >= TurnSpeed ? at * speed > 0 : std::abs(at) > length / 2;
    glideTo(*axis, turns ? axis->within(std::copysign(length, at)) : 0);
}

void UIPageView::turn(ScrollAxis& axis, int way) {
    const double target = way * lengthOf(axis);
    // Where there is no neighbour the axis ends at 0, so within() changes the target and the turn
    // is refused.
    if (!isForced() && !m_pages.empty() && axis.within(target) == target) glideTo(axis, target);
}

void UIPageView::glideTo(ScrollAxis& axis, double target) {
    // The time follows from the way left: from 200 to 600 it is 400 / 2000 = 0.2 seconds.
    axis.moveTo(target, std::abs(target - axis.position()) / GlideSpeed);
    go(true);
}

void UIPageView::settled(bool) {
    const int pages = static_cast<int>(std::lround(m_x.position() / size().width));
    const int rows = static_cast<int>(std::lround(m_y.position() / size().height));
    // Back at the old page, the owner isn't told again.
    if (pages == 0 && rows == 0) return;
    // A new page comes with its remembered row; only within the same page does the row step count.
    const int page = m_page + pages, row = pages != 0 ? m_rowOfPage[page] : m_row + rows;
    showAround(page, row);
    arrive(page, row);
}

void UIPageView::showPage(int page) {
    // Before build() m_rowsOfPage is empty, so any page is refused here.
    if (isForced() || page == m_page || page < 0 || page >= static_cast<int>(m_rowsOfPage.size())) return;
    stopScrolling();
    showAround(page, m_rowOfPage[page]);
    arrive(m_page, m_row);
}

void UIPageView::refresh() {
    // The numbers of pages and rows stay as build() took them; only the contents are made anew.
    for (const Page& page : m_pages) {
        page.node->removeAllChildren();
        if (const Ref<Node> content = m_form.make(page.page, page.row)) page.node->addChild(content);
    }
}

void UIPageView::arrive(int page, int row) {
    showIndexes();
    if (m_form.turned) m_form.turned(page, row);
}

void UIPageView::setIndexesInvisible(bool shown) {
    // May be set before the first entry: the flag is kept, and arrive() applies it once the
    // indexes exist.
    m_indexesShown = shown;
    showIndexes();
}

void UIPageView::showIndexes() {
    for (std::size_t i = 0; i < m_links.size(); ++i) at(m_links[i]).enabled(static_cast<int>(i) != m_page);
    if (m_linkStrip) m_linkStrip->setVisible(m_indexesShown);
    // With links there are no labels, so the rest is only for the "2 / 5" form.
    if (!m_pageLabel) return;
    const int rows = m_rowsOfPage[m_page];
    m_pageLabel->setText(countText(m_page, static_cast<int>(m_rowsOfPage.size())));
    m_pageLabel->setVisible(m_indexesShown);
    m_rowLabel->setText(countText(m_row, rows));
    m_rowLabel->setVisible(m_indexesShown && rows > 1);
}

// First and previous to the left, next and last to the right, the pages evenly between.
void UIPageView::makeLinks(const Links& links) {
    constexpr float Step = 1.2f;
    const int pages = static_cast<int>(m_rowsOfPage.size()), count = std::min(pages, links.count);
    m_linkStrip = UIMenu::create();
    m_linkStrip->setPosition((size().width - links.width) / 2, 0);
    const auto put = [&](const Ref<MenuItem>& link, Vec2 anchor, float x, std::function<void()> go) {
        if (!link) return 0.f;
        link->setAnchor(anchor);
        link->setPosition(x, 0);
        link->setHandler([go = std::move(go)](MenuItem&) { go(); });
        m_linkStrip->addChild(link);
        return link->size().width * Step;
    };
    // For a strip 600 wide with four end buttons of 50, each takes 60, leaving 120 to 480. Three
    // page buttons then stand at 180, 300 and 420. A button left out takes no room.
    float left = 0, right = links.width;
    left += put(links.first, {0, 0}, left, [this] { showPage(0); });
    left += put(links.previous, {0, 0}, left, [this] { toLastPage(); });
    right -= put(links.last, {1, 0}, right, [this, pages] { showPage(pages - 1); });
    right -= put(links.next, {1, 0}, right, [this] { toNextPage(); });
    for (int page = 0; page < count; ++page) {
        const float share = (static_cast<float>(page) + 0.5f) / static_cast<float>(count);
        // Filled in page order, because showIndexes() compares the index with m_page.
        m_links.push_back(links.page(page));
        put(m_links.back(), {0.5f, 0}, left + (right - left) * share, [this, page] { showPage(page); });
    }
    window().addChild(m_linkStrip, 2);
}
