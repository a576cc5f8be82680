/*
 * Plays the way in and out in two steps of 0.2 seconds: the backdrop darkens and then the board
 * rises; on leaving, the board sinks and then the backdrop clears.
 */
#include "Classes/ViewBase/Pieces/SlidingBoard.h"

#include "Classes/ViewBase/Toolbox.h"
#include "engine/time/Actions.h"

namespace {
constexpr int BoardTag = 0, BackdropTag = 10;
constexpr double SlideTime = 0.2;
constexpr Vec2 BelowStage{0, -720};
}  // namespace

void SlidingBoard::onEnter() {
    VWidget::onEnter();
    Node *board = at(this, BoardTag).node(), *backdrop = at(this, BackdropTag).node();
    if (!isFirstEntry() || !board || !backdrop) return;
    const int darkness = backdrop->opacity();
    backdrop->setOpacity(0);
    backdrop->run(act::fadeTo(SlideTime, darkness));
    blockTouchesFor(*this, 2 * SlideTime);  // No tap gets ahead of a guide.
    board->setPosition(BelowStage);
    board->run(
        act::sequence({act::wait(SlideTime), act::moveTo(SlideTime, {}), act::call([this] { onSlidIn(); })}));
}

void SlidingBoard::exit() {
    // Further calls while it slides away do nothing, so it leaves once.
    if (std::exchange(m_isSlidingAway, true)) return;
    if (Node* board = child(BoardTag)) {
        // Ends a way in that still runs, and with it the call of onSlidIn().
        board->stopActions();
        board->run(act::sequence({act::moveTo(SlideTime, BelowStage), act::hide()}));
    }
    if (Node* backdrop = child(BackdropTag))
        backdrop->run(act::sequence({act::wait(SlideTime), act::fadeTo(SlideTime, 0)}));
    once(2 * SlideTime, "leave", [this] { VWidget::exit(); });
}
