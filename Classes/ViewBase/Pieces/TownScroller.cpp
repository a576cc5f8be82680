/*
 * Scrolls a front layer and moves the ones behind it in proportion, after each placing and each
 * jump, so that all reach their ends together.
 */
#include "Classes/ViewBase/Pieces/TownScroller.h"

TownScroller::TownScroller(Node& front, std::vector<Weak<Node>> behind) : m_behind(std::move(behind)) {
    setAnchor({});
    enableScrollY(false);
    for (const Weak<Node>& layer : m_behind) window().addChild(layer.get(), -1);
    setContainerSize(front.size());
    addNode(&front);
}

void TownScroller::scrollTo(float progress) {
    stopScrolling();
    setScrollProgressX(progress);
    follow();
}

void TownScroller::place() {
    UIScroll::place();
    follow();
}

void TownScroller::follow() {
    // With 640 to show and a layer 1000 wide, progress 0.5 gives x = -180 and progress 1 gives
    // -360.
    for (const Weak<Node>& layer : m_behind)
        layer->setPosition((size().width - layer->size().width) * getScrollProgressX(), 0);
}
