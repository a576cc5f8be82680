/*
 * Lets nodes run through a clipped strip from right to left, either from a list given at once or
 * from a source asked item by item. The first entry to the stage picks the way: a list goes out
 * side by side in one go, a source's items follow each other by timer. Both ways hand each item to
 * the same sending step, which places it, moves it and answers with its travel time. That time
 * sets when the next round starts, so a round ends before its nodes are used again.
 */
#include "libs/UI/UIMarquee.h"

#include "engine/ClipNode.h"
#include "engine/time/Actions.h"

namespace {
constexpr float Gap = 10;
}

UIMarquee::UIMarquee(Size size, std::vector<Ref<Node>> items, int rounds)
    : m_content(make<ClipRect>(size)), m_items(std::move(items)), m_rounds(rounds) {
    setSize(size);
    addChild(m_content);
}

UIMarquee::UIMarquee(Size size, Source source, int rounds)
    : UIMarquee(size, std::vector<Ref<Node>>(), rounds) {
    m_source = std::move(source);
}

Ref<UIMarquee> UIMarquee::create(Size size, std::string_view text, Label::Style style, Color color,
                                 int rounds) {
    Ref<Label> label = make<Label>(text, std::move(style));
    label->setColor(color);
    return create(size, label, rounds);
}

void UIMarquee::onEnter() {
    Layer::onEnter();
    // A later entry to the stage must not start a second chain of timers beside the first.
    if (std::exchange(m_started, true)) return;
    if (!m_source.item) return startRound();
    // The count is asked for once and a negative one becomes 0; the null places are filled as
    // their turn comes.
    m_items.resize(static_cast<std::size_t>(std::max(0, m_source.count())));
    startNext();
}

// All at once, side by side.
void UIMarquee::startRound() {
    if (m_items.empty() || (m_rounds > 0 && m_round >= m_rounds)) return;
    ++m_round;
    float offset = 0;
    double travel = 0;
    for (const Ref<Node>& item : m_items) {
        // Offsets grow, so the last item has the longest way and its time is that of the whole
        // round.
        travel = send(item, offset);
        offset += item->boxSize().width + Gap;
    }
    after(travel + m_interval, &UIMarquee::startRound);
}

// The next as soon as the one before has left the gap free.
void UIMarquee::startNext() {
    if (m_rounds > 0 && m_round >= m_rounds) {
        // The copy keeps the function alive should the call destroy this strip.
        if (const auto finished = m_source.finished) finished();
        return;
    }
    if (m_items.empty()) return;
    Ref<Node>& item = m_items[m_next];
    // A node is asked for once and kept for later rounds; an empty one takes the place of null, so
    // the chain goes on.
    if (!item) item = m_source.item(static_cast<int>(m_next));
    if (!item) item = make<Node>();
    const double travel = send(item, 0);
    // With an item 200 wide at speed 80 the wait is 210 / 80 = 2.625 seconds.
    if (++m_next < m_items.size())
        return after((item->boxSize().width + Gap) / m_speed, &UIMarquee::startNext);
    m_next = 0;
    ++m_round;
    after(travel + m_interval, &UIMarquee::startNext);
}

// Lets the item pass until it is a little beyond the left edge; answers for how long.
double UIMarquee::send(Ref<Node> item, float offset) {
    item->setPlacedByAnchor(true);
    item->setAnchor({0, 0.5f});
    item->setPosition(size().width + offset, size().height / 2);
    if (!item->parent()) m_content->addChild(item);
    item->stopActions();
    // A strip of 380 and an item of 200 at offset 0 give 590: the left edge goes from 380 to -210.
    const float way = offset + size().width + item->boxSize().width + Gap;
    item->run(act::moveBy(way / m_speed, {-way, 0}));
    return way / m_speed;
}

void UIMarquee::after(double seconds, void (UIMarquee::*step)()) {
    run(act::sequence({act::wait(seconds), act::call([this, step] { (this->*step)(); })}));
}
