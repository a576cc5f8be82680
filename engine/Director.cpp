/*
 * Keeps the stack of scenes and turns the time of each frame into work and a picture. run(),
 * push() and pop() alter the stack first and then call change(), which lets the new top enter. A
 * fade is carried on by step() until finishTransition() settles what becomes of the old scene.
 * Nodes that leave for good are parked in m_leaving, which step() empties as its last act.
 */
#include "engine/Director.h"

#include <algorithm>
#include <utility>

#include "engine/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/text/Font.h"
#include "engine/work/MainQueue.h"

namespace {

constexpr double LongestRestInTheDark = 1, TimeBetweenTidyings = 1;
// Of pictures that nobody shows, so much is kept: the next page may want them.
constexpr std::size_t SparedPictureBytes = 8 << 20;

Director* current = nullptr;

// What a keyboard has lifted a page off shows its mirror image, as dark water would. Not that of one that
// only shakes.
void drawPage(const Node& page, Canvas& canvas) {
    const float lift = page.position().y;
    if (lift <= 0 || page.isActing()) return page.visit(canvas);
    const Rect below{0, 0, Director::DesignSize.width, lift};
    canvas.clip(below);
    // Mirrors at the page's lower edge: y becomes 2 · lift - y. With a lift of 300, what stands at
    // 400 appears at 200.
    const Transform outer = canvas.enter({.d = -1, .ty = 2 * lift});
    page.visit(canvas);
    canvas.leave(outer);
    canvas.unclip();
    canvas.fill(below, {0, 0, 0}, 130);
    // Keeps whatever the page has below its own edge from covering the reflection.
    canvas.clip({0, lift, Director::DesignSize.width, Director::DesignSize.height});
    page.visit(canvas);
    canvas.unclip();
}

}  // namespace

// Exists from change() to finishTransition(). `old` is null for the first scene; `rested` counts
// the seconds spent waiting in full darkness.
struct Director::Transition {
    Ref<Node> old;
    bool keepOld;
    double length;
    double elapsed = 0;
    double rested = 0;
    bool showsNew = false;

    double course() const { return elapsed / length; }
};

Director::Director() { current = this; }

Director::~Director() {
    // Before `current` is cleared, since nodes that leave may still ask for instance().
    close();
    current = nullptr;
}

void Director::close() {
    ++m_clearingAway;  // A page that arrives only now leads no further.
    finishTransition();
    setOverlay(nullptr);
    while (!m_scenes.empty()) {
        // From the top down, so that a scene leaves before those it stood on.
        const Ref<Node> scene = m_scenes.back();
        scene->exit();
        m_scenes.pop_back();
    }
    // Finishing the fade and removing the overlay may have parked nodes here, and no further
    // step() is sure to free them.
    m_leaving.clear();
    m_edges[0] = m_edges[1] = nullptr;
    --m_clearingAway;
}

Director& Director::instance() {
    CHECK(current);
    return *current;
}

// --- Scenes

void Director::run(Ref<Node> scene, double fadeSeconds) {
    if (!scene || scene == runningScene()) return;
    finishTransition();
    // Read only after the fade is finished, as that calls into scenes, which may change the stack.
    Ref<Node> old = runningScene();
    if (old)
        m_scenes.back() = scene;
    else
        m_scenes.push_back(scene);
    change(old, false, fadeSeconds);
}

void Director::push(Ref<Node> scene, double fadeSeconds) {
    if (!scene || scene == runningScene()) return;
    finishTransition();
    Ref<Node> old = runningScene();
    m_scenes.push_back(scene);
    change(old, true, fadeSeconds);
}

void Director::pop() {
    if (m_scenes.size() < 2) return;
    finishTransition();
    Ref<Node> old = m_scenes.back();
    // The scene below is now on top, and change() lets it enter again.
    m_scenes.pop_back();
    change(old, false, 0);
}

void Director::removeScenesBelow() {
    while (m_scenes.size() > 1) {
        const Ref<Node> below = m_scenes.front();
        // Taken off the stack first, so that holds() already denies it while it is cleared away.
        // `below` keeps it alive meanwhile.
        m_scenes.erase(m_scenes.begin());
        clearAway(below);
    }
}

void Director::change(Ref<Node> old, bool keepOld, double fadeSeconds) {
    const Ref<Node> scene = m_scenes.back();
    m_transition = std::make_unique<Transition>(Transition{old, keepOld, fadeSeconds});
    // The first scene has nothing to fade from and is there at once, whatever fade was asked for.
    const bool fades = old && fadeSeconds > 0;
    if (old && !fades) {
        // Adds 1 only if the old scene leaves for good; under a pushed scene it merely exits and
        // stays on the stack.
        m_clearingAway += !keepOld;
        old->exit();
        m_clearingAway -= !keepOld;
    }
    if (scene != runningScene()) return;  // The old one, leaving, led to yet another.
    scene->enter();
    if (!fades) finishTransition();
}

void Director::advanceTransition(double seconds) {
    Transition& fade = *m_transition;
    fade.elapsed += seconds;
    if (!fade.showsNew && fade.course() >= 0.5) {
        fade.showsNew =
            Clock::isMadeUp() || fade.rested >= LongestRestInTheDark || !Tile::areAnyInTheMaking();
        // Set back to the middle, where draw() paints full black, until the pictures are ready or
        // a second has been rested. In a fade of 0.4 s, a step that reaches 0.21 returns to 0.2.
        if (!fade.showsNew) fade.elapsed = fade.length / 2, fade.rested += seconds;
    }
    // Has to come last: it destroys what `fade` refers to.
    if (fade.elapsed >= fade.length) finishTransition();
}

void Director::finishTransition() {
    if (!m_transition) return;
    // Moved out before any scene is called, so that one which starts another change from here
    // doesn't finish this one twice.
    const std::unique_ptr<Transition> done = std::move(m_transition);
    const Ref<Node> scene = runningScene();
    if (done->old && done->keepOld) done->old->exit();
    if (done->old && !done->keepOld) clearAway(done->old);
    if (scene) scene->finishEntering();
}

void Director::clearAway(const Ref<Node>& scene) {
    // A count, not a flag: close() gets here with it already raised.
    ++m_clearingAway;
    scene->exit();
    scene->end(nullptr);
    --m_clearingAway;
    keepUntilFrameEnds(scene);
}

void Director::setOverlay(Ref<Node> overlay) {
    if (m_overlay) {
        // The member is emptied first, so that overlay() gives null while the old one leaves.
        const Ref<Node> old = std::exchange(m_overlay, nullptr);
        old->exit();
        old->end(nullptr);
        keepUntilFrameEnds(old);
    }
    m_overlay = overlay;
    if (!overlay) return;
    overlay->keepRealTime();
    overlay->enter();
    overlay->finishEntering();
}

// Edges are only held and drawn. They never enter the stage, and rootsFromTheFront() leaves them
// out.
void Director::setEdges(Ref<Node> first, Ref<Node> second) {
    m_edges[0] = first;
    m_edges[1] = second;
}

bool Director::holds(const Node& root) const {
    return m_overlay.get() == &root || std::find(m_scenes.begin(), m_scenes.end(), &root) != m_scenes.end();
}

std::vector<Node*> Director::rootsFromTheFront() const {
    std::vector<Node*> roots{m_overlay, runningScene(), m_transition ? m_transition->old.get() : nullptr};
    std::erase_if(roots, [](const Node* root) { return !root || !root->isOnStage(); });
    return roots;
}

// --- The frame

void Director::step(double seconds) {
    // While the loop is stopped only the main queue is served; these seconds are dropped.
    if (!m_looping) {
        MainQueue::runOneForStopped();
        return;
    }
    Clock::advance(seconds);
    MainQueue::runOne();
    Audio::update(seconds);
    m_scheduler.step(seconds);
    // After the scheduler, so a fade begun by a timer already counts this step.
    if (m_transition) advanceTransition(seconds);
    if ((m_sinceTidying += seconds) >= TimeBetweenTidyings) {
        m_sinceTidying = 0;
        Picture::dropUnusedBeyond(SparedPictureBytes);
        Tile::gather();
        Font::tidy();
    }
    // Freed as `left` goes out of scope. What is parked during that lands in the fresh list and
    // lives until the next step.
    const std::vector<Ref<Object>> left = std::exchange(m_leaving, {});
}

void Director::draw(Canvas& canvas) const {
    const Size frame = m_frameSize * (1 / frameScale());
    const Rect design{0, 0, DesignSize.width, DesignSize.height};
    // A window of 1600 × 720 has the scale 1 and the band {160, 0}: 160 points on the left and as
    // many on the right.
    const Vec2 band{(frame.width - DesignSize.width) / 2, (frame.height - DesignSize.height) / 2};
    canvas.clear({-band.x, -band.y, frame.width, frame.height});
    canvas.clip(design);
    const bool fadingOut = m_transition && !m_transition->showsNew;
    if (const Node* scene = fadingOut ? m_transition->old.get() : runningScene()) drawPage(*scene, canvas);
    if (m_transition) {
        // Rises from 0 to 1 at the middle of the fade and falls again: a quarter of the way gives
        // 0.5, an alpha of 127.
        const double dark = 1 - std::abs(1 - 2 * std::min(1.0, m_transition->course()));
        canvas.fill(design, {0, 0, 0}, static_cast<int>(255 * dark));
    }
    // Drawn after the black, so no fade darkens it.
    if (m_overlay) m_overlay->visit(canvas);
    canvas.unclip();

    // The bands: above and below, or left and right. There the pictures stand upright, with the same border
    // towards the game.
    const bool upright = band.y < 0.5f;
    if (upright && band.x < 0.5f) return;
    // Length and thickness of a band, in that order, whichever way it runs.
    const Size room = upright ? Size{design.height, band.x} : Size{design.width, band.y};
    for (const int side : {0, 1}) {
        // An empty size would be a division by zero in the scale below.
        if (!m_edges[side] || m_edges[side]->size().width <= 0 || m_edges[side]->size().height <= 0) continue;
        Node& edge = *m_edges[side];
        // From the middle of the stage to that of the band. With 160 points at the sides it is
        // (1280 + 160) / 2 = 720, which puts the left edge at 640 - 720 = -80.
        const float away =
            (side == 0 ? 1 : -1) * ((upright ? design.width : design.height) + room.height) / 2;
        edge.setRotation(upright ? -90.f : 0.f);
        edge.setPosition(DesignSize.middle() + (upright ? Vec2{-away, 0} : Vec2{0, away}));
        edge.setScale(room.width / edge.size().width, room.height / edge.size().height);
        edge.visit(canvas);
    }
}

float Director::frameScale() const {
    // The lower limit keeps 1 / frameScale() finite for a window without size.
    return std::max(0.01f,
                    std::min(m_frameSize.width / DesignSize.width, m_frameSize.height / DesignSize.height));
}

Vec2 Director::fromFrame(Vec2 pixels) const {
    // Pixels count downwards, the stage upwards. In a frame of 1600 × 720 the pixel (800, 0)
    // becomes (640, 720).
    const Vec2 fromMiddle{pixels.x - m_frameSize.width / 2, m_frameSize.height / 2 - pixels.y};
    return DesignSize.middle() + fromMiddle * (1 / frameScale());
}

Image Director::picture(const Node& node, Rect part, float scale) const {
    if (!painter) return {};
    Canvas canvas;
    canvas.clear(part);
    // Cancels the node's own place in its parent, which visit() applies, so that `part` is meant
    // in the node's space.
    canvas.enter(node.toParent().inverse());
    node.visit(canvas);
    return painter(canvas, scale);
}
