/*
 * Turns pages sideways and rows up and down, holding just the current page and its direct
 * neighbours. The first entry with a delegate asks for counts and size and builds the pages around
 * the wanted place. From then on both axes measure from the current page: 0 is that page, plus one
 * length is the next, minus one the one before. A drag locks one axis, letting go picks a target,
 * and the glide's end makes the page reached the new centre, with both axes back at 0. Index
 * labels or links are then brought up to date and the delegate is told.
 */
#include "libs/UI/UIPageView.h"

#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"

namespace {

constexpr double FlickSpeed = 400 - 0.01;  // Measured by a clock that rounds.
constexpr double GlideSpeed = 2000;

// Counts from one for the reader: index 0 of 4 gives "1 / 4".
std::string countText(int index, int count) {
    return std::to_string(index + 1) + " / " + std::to_string(count);
}

}  // namespace

// The size stays empty until the delegate gives it. Page and row are only wishes here and are
// brought into range when the view is built.
UIPageView::UIPageView(int page, int row, float fontSize)
    : ScrollPane({}, {.resistance = 4}), m_page(page), m_row(row), m_fontSize(fontSize) {
    setPlacedByAnchor(true);
}

void UIPageView::onEnter() {
    ScrollPane::onEnter();
    // With no pages to show nothing is built, so the next entry asks again.
    if (m_pages.empty() && m_delegate) build();
}

void UIPageView::build() {
    // Row counts and size must be known before the first pages are made: each page takes the
    // view's size, and the neighbours depend on the counts. A page counts as having at least one
    // row.
    const int count = m_delegate->UIPageView_numberOfPage(this);
    if (count <= 0) return;
    for (int page = 0; page < count; ++page)
        m_rowsOfPage.push_back(std::max(1, m_delegate->UIPageView_numberOfRow(this, page)));
    m_rowOfPage.assign(count, 0);
    setSize(m_delegate->UIPageView_sizeOfPage(this));
    m_x.rules().reach = size().width / 4;
    m_y.rules().reach = size().height / 4;

    // A wish for page 9 of 4 leads to the last, index 3.
    const int page = std::clamp(m_page, 0, count - 1);
    showAround(page, std::clamp(m_row, 0, m_rowsOfPage[page] - 1));
    const int indexType = m_delegate->UIPageView_typeOfIndex(this);
    if (indexType == 1) {
        m_pageLabel = make<Label>("", m_fontSize);
        m_pageLabel->setPosition(size().width / 2, m_fontSize);
        m_rowLabel = make<Label>("", Label::Style{.size = m_fontSize, .box = {m_fontSize, 80}});
        m_rowLabel->setPosition(size().width - m_fontSize, size().height / 2);
        window().addChild(m_pageLabel, 2);
        window().addChild(m_rowLabel, 2);
    } else if (indexType == 2) {
        makeLinks();
    }
    // Comes after labels and links are made, as it fills the ones and marks the others. For other
    // index types it finds neither.
    showIndexes();
    m_delegate->UIPageView_didSelect(this, m_page, m_row);
}

Ref<UIPage> UIPageView::createPage(int page, int row) {
    Ref<UIPage> made = m_delegate ? m_delegate->UIPageView_pageOfRowOfPage(this, page, row) : nullptr;
    // An empty page fills in for a missing one. The page and row written here are what a later
    // search for pages to keep goes by.
    if (!made) made = UIPage::create();
    made->page = page;
    made->row = row;
    made->setSize(size());
    return made;
}

// Makes the given page the centre. Pages already there are found by page and row and only moved;
// new ones are created, and those no longer near are removed.
void UIPageView::showAround(int page, int row) {
    m_page = page;
    m_row = m_rowOfPage[page] = row;
    const int pages = static_cast<int>(m_rowsOfPage.size()), rows = m_rowsOfPage[page];
    std::vector<Ref<UIPage>> old = std::exchange(m_pages, {});
    const auto put = [&](int itsPage, int itsRow, Vec2 place) {
        const auto known = std::find_if(old.begin(), old.end(), [&](const Ref<UIPage>& other) {
            return other && other->page == itsPage && other->row == itsRow;
        });
        // Taking a page out leaves null in the old list, so whatever is not null at the end is no
        // longer needed.
        m_pages.push_back(known != old.end() ? std::exchange(*known, nullptr) : createPage(itsPage, itsRow));
        m_pages.back()->setPosition(size().at(place));
        if (!m_pages.back()->parent()) content().addChild(m_pages.back(), 1);
    };
    put(page, row, {0, 0});
    // A neighbouring page appears with the row it last showed, not with the present row.
    if (page > 0) put(page - 1, m_rowOfPage[page - 1], {-1, 0});
    if (page < pages - 1) put(page + 1, m_rowOfPage[page + 1], {1, 0});
    if (row > 0) put(page, row - 1, {0, 1});
    if (row < rows - 1) put(page, row + 1, {0, -1});
    for (const Ref<UIPage>& left : old)
        if (left) left->removeFromParent();

    // Where there is no neighbour the end is 0. On the first of several pages 600 wide the ends
    // are 0 and 600; with a single page both are 0, and a drag finds nothing to turn to.
    m_x.setEnds(page > 0 ? -size().width : 0, page < pages - 1 ? size().width : 0);
    m_y.setEnds(row > 0 ? -size().height : 0, row < rows - 1 ? size().height : 0);
    // The pages have moved by the same length, so going back to 0 is not seen.
    m_x.setPosition(0);
    m_y.setPosition(0);
    place();
}

void UIPageView::place() {
    content().setPosition(-static_cast<float>(m_x.position()), static_cast<float>(m_y.position()));
}

void UIPageView::drag(Vec2 way, double now) {
    const bool decides = !m_locked;
    // The first move chooses the axis for the whole drag; an equal way in both directions counts
    // as sideways.
    if (decides) m_locked = std::abs(way.x) >= std::abs(way.y) ? &m_x : &m_y;
    if (m_locked->first() == m_locked->last()) {  // Nothing to turn to: the next move may go the other way.
        m_locked = nullptr;
        return;
    }
    // A finger going left or up leads on to the next page or row, hence the sign of x.
    const double along = m_locked == &m_x ? -way.x : way.y, length = lengthOf(*m_locked);
    // The move that chooses the axis counts as 0, so the page does not jump by it.
    m_locked->drag(decides ? 0 : along, now);
    // No more than one page per drag, since nothing exists beyond the neighbours.
    m_locked->setPosition(std::clamp(m_locked->position(), -length, length));
}

void UIPageView::letGo() {
    ScrollAxis* axis = std::exchange(m_locked, nullptr);
    if (!axis) return;
    const double at = axis->position(), speed = axis->speed(), length = lengthOf(*axis);
    // A quick finger turns only if it moves away from the centre. With a length of 600, at 200
    // with speed 500 it turns; with speed 100 it goes back, as 200 is less than 300; with speed
    // -500 it goes back too.
    const bool turns = std::abs(speed) >= FlickSpeed ? at * speed > 0 : std::abs(at) > length / 2;
    glideTo(*axis, turns ? axis->within(std::copysign(length, at)) : 0);
}

void UIPageView::turn(ScrollAxis& axis, int way) {
    const double target = way * lengthOf(axis);
    // Does nothing before the pages exist or where the target lies beyond the ends, as with the
    // next page on the last one.
    if (!isForced() && !m_pages.empty() && axis.within(target) == target) glideTo(axis, target);
}

void UIPageView::glideTo(ScrollAxis& axis, double target) {
    // The time follows the way left: 300 points take 0.15 seconds.
    axis.moveTo(target, std::abs(target - axis.position()) / GlideSpeed);
    go(true);
}

void UIPageView::settled(bool) {
    // Rounding gives whole pages, so 599.9 of 600 still counts as one.
    const int pages = static_cast<int>(std::lround(m_x.position() / size().width));
    const int rows = static_cast<int>(std::lround(m_y.position() / size().height));
    // Back at the same page: the delegate hears nothing.
    if (pages == 0 && rows == 0) return;
    const int page = m_page + pages;
    // A new page comes with its remembered row; within a page the row moves on by the way gone.
    showAround(page, pages != 0 ? m_rowOfPage[page] : m_row + rows);
    showIndexes();
    if (m_delegate) m_delegate->UIPageView_didSelect(this, m_page, m_row);
}

void UIPageView::setIndexesInvisible(bool shown) {
    m_indexesShown = shown;
    showIndexes();
}

void UIPageView::showIndexes() {
    showLinks(m_page);
    // Labels exist only for index type 1, and both are made together.
    if (!m_pageLabel) return;
    const int rows = m_rowsOfPage[m_page];
    m_pageLabel->setText(countText(m_page, static_cast<int>(m_rowsOfPage.size())));
    m_pageLabel->setVisible(m_indexesShown);
    m_rowLabel->setText(countText(m_row, rows));
    m_rowLabel->setVisible(m_indexesShown && rows > 1);
}

// First and previous to the left, next and last to the right, the pages evenly between.
void UIPageView::makeLinks() {
    constexpr float Step = 1.2f;
    Ref<UIMenu> menu = UIMenu::create();
    menu->setPosition(0, 0);
    const float width = m_delegate->UIPageView_widthOfLinks(this);
    float left = 0, right = width;
    const auto put = [&](const Ref<MenuItem>& link, Vec2 anchor, float x) {
        link->setAnchor(anchor);
        link->setPosition(x, 0);
        menu->addChild(link);
    };
    // The outermost link comes first on each side. Two links 50 wide on the left bring `left` to
    // 120, as each takes 1.2 times its width.
    for (const Ref<MenuItem>& link :
         {m_delegate->UIPageView_linkOfFirst(this), m_delegate->UIPageView_linkOfPrev(this)}) {
        if (!link) continue;
        put(link, {0, 0}, left);
        left += link->size().width * Step;
    }
    for (const Ref<MenuItem>& link :
         {m_delegate->UIPageView_linkOfLast(this), m_delegate->UIPageView_linkOfNext(this)}) {
        if (!link) continue;
        put(link, {1, 0}, right);
        right -= link->size().width * Step;
    }
    const int count = std::max(3, m_delegate->UIPageView_numberOfShownIndex(this));
    for (int i = 0; i < count; ++i) {
        Ref<MenuItem> link = m_delegate->UIPageView_linkOfPage(this, i);
        if (!link) continue;
        // The number ties the link to a page; marking the current page compares with it.
        link->notes().number = i;
        // Each link stands in the middle of its share. From 120 to 380 with five links a share is
        // 52, so the first stands at 146. A missing link leaves its share empty.
        put(link, {0.5f, 0},
            left + (right - left) * (static_cast<float>(i) + 0.5f) / static_cast<float>(count));
        m_links.push_back(link);
    }
    m_linkStrip = make<Node>();
    m_linkStrip->setPosition((size().width - width) / 2, 0);
    m_linkStrip->addChild(menu);
    window().addChild(m_linkStrip, 2);
}

void UIPageView::showLinks(int selected) {
    for (const Ref<MenuItem>& link : m_links) link->setSelected(link->notes().number == selected);
}
