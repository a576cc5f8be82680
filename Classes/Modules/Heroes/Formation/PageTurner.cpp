/*
 * Moves one sheet so that it looks like a row of pages. A turn, asked for by turn() or by the end
 * of a drag, goes through slide(), which counts the page, lets the owner refill the sheet out of
 * sight and ends in switchFinished(). That either starts the next waiting step or reports that the
 * sheet has settled. While a turn runs no drag can begin, so finger and action don't pull at the
 * sheet together.
 */
#include "Classes/Modules/Heroes/Formation/PageTurner.h"

#include <cmath>

#include "engine/input/Touch.h"
#include "engine/time/Actions.h"

namespace {

constexpr float LongDrag = 600, FlickSpeed = 1500, DecidedSpeed = 1000;
constexpr float ResistanceAtEnds = 5;
constexpr double SlideSeconds = 0.2, RestSeconds = 0.1;

}  // namespace

// A short drag turns by a fast flick alone: 300 points at 1600 a second do, at 1400 they don't.
// Past 600 points the speed decides from 1000 on, else the distance: -700 at 400 leads to the next
// page, but -700 at 1200 to the one before, as the finger had turned round.
int PageTurner::stepOfDrag(float distance, float speed) {
    const auto along = [](float way) { return way < 0 ? 1 : -1; };
    if (std::abs(distance) <= LongDrag) return std::abs(speed) > FlickSpeed ? along(speed) : 0;
    return along(std::abs(speed) >= DecidedSpeed ? speed : distance);
}

PageTurner::PageTurner(Form form) : m_form(std::move(form)) { setTouchEnabled(true); }

void PageTurner::turn(int step) {
    // During a turn this counts from the page that comes; the waiting steps are checked again when
    // their time comes.
    if (!canTurn(step)) return;
    if (m_isTurning)
        m_waitingSteps += step;
    else
        slide(step);
}

void PageTurner::dropDrag() {
    // Without a live drag the sheet stays alone, so a running slide isn't disturbed.
    if (std::exchange(m_drag, {}).touch && m_form.sheet) m_form.sheet->setPosition(0, 0);
}

void PageTurner::onExit() {
    dropDrag();
    Layer::onExit();
}

bool PageTurner::touchBegan(Touch& touch) {
    if (m_isTurning || !m_form.sheet || !m_form.area.contains(fromWorld(touch.place()))) return false;
    // A second finger takes the drag over, and the sheet starts from rest again.
    dropDrag();
    m_drag = {.touch = &touch, .timedPlace = touch.place().x, .timedAt = ownTime()};
    return true;
}

void PageTurner::touchMoved(Touch& touch) {
    if (m_drag.touch != &touch) return;
    const float way = touch.place().x - touch.previous().x;
    // Where there is no further page the sheet follows at a fifth: 50 points of the finger move it
    // by 10.
    const float share = canTurn(way < 0 ? 1 : -1) ? 1 : 1 / ResistanceAtEnds;
    m_form.sheet->setPosition(m_form.sheet->position() + Vec2{way * share, 0});

    // The moves of one frame have the same time, and count with the next.
    const double seconds = ownTime() - m_drag.timedAt;
    if (seconds <= 0) return;
    // This is the speed of the sheet, not of the finger, so pulling at an end counts for less.
    m_drag.speed = static_cast<float>((touch.place().x - m_drag.timedPlace) * share / seconds);
    m_drag.timedPlace = touch.place().x;
    m_drag.timedAt = ownTime();
}

void PageTurner::touchEnded(Touch& touch) {
    if (m_drag.touch != &touch) return;
    const float way = touch.place().x - touch.start().x;
    const Drag drag = std::exchange(m_drag, {});
    // If the place was not retaken since the start, there is no measured speed and the average of
    // the whole touch stands in.
    const bool isTimed = drag.timedPlace != touch.start().x;
    const float average = way / static_cast<float>(touch.seconds());
    const int step = stepOfDrag(way, isTimed ? drag.speed : average);
    // A tap that left the sheet at rest starts no slide, which would block touches for a while.
    if (step != 0 || m_form.sheet->position().x != 0) slide(canTurn(step) ? step : 0);
}

// By no step: back to where it rests.
void PageTurner::slide(int step) {
    if (!m_form.sheet) return;
    m_drag = {};
    m_isTurning = true;
    // Counted before the sheet moves, so that turned() already finds the new page.
    m_form.page += step;
    const float away = size().width * step;
    // For step 1 the sheet leaves to the left by a full width, jumps to the right edge, is
    // refilled there and comes in. With step 0 just the way home and the rest are run.
    const Ref<Action> change = act::sequence({act::moveBy(SlideSeconds, {-away, 0}), act::place({away, 0}),
                                              act::call([this] { m_form.turned(); })});
    m_form.sheet->run(act::sequence({step != 0 ? change : nullptr, act::moveTo(SlideSeconds, {}),
                                     act::wait(RestSeconds), act::call([this] { switchFinished(); })}));
}

void PageTurner::switchFinished() {
    // Waiting steps go one by one: of 3, one is taken and 2 remain. Opposite ones have cancelled
    // out in the sum.
    const int step = std::clamp(m_waitingSteps, -1, 1);
    if (step != 0 && canTurn(step)) {
        m_waitingSteps -= step;
        return slide(step);
    }
    // Steps beyond the last page are dropped here, and the flag falls before settled() so that the
    // owner may turn again.
    m_waitingSteps = 0;
    m_isTurning = false;
    if (m_form.settled) m_form.settled();
}
