#pragma once

#include <functional>
#include <vector>

#include "engine/Node.h"
#include "engine/draw/Image.h"
#include "engine/input/Touch.h"
#include "engine/time/Scheduler.h"

class Canvas;

// Runs the stage: the stack of scenes, the clock, the touches and the drawing of a frame. One exists at
// a time; the start-up makes it, and each test its own.
class Director {
public:
    static constexpr Size DesignSize{1280, 720};

    Director();
    ~Director();
    static Director& instance();
    // Everything leaves the stage. Before that go which pages still speak to as they leave.
    void close();

    Scheduler& scheduler() { return m_scheduler; }
    Touches& touches() { return m_touches; }

    // --- Scenes. With a fade the new scene enters at its start, the old one leaves at its end. In real
    // time it rests in the dark until the workers have decoded the new pictures.
    void run(Ref<Node> scene, double fadeSeconds = 0);  // In place of the running one.
    void push(Ref<Node> scene, double fadeSeconds = 0);
    void pop();
    // The running scene becomes the only one.
    void removeScenesBelow();
    Node* runningScene() const { return m_scenes.empty() ? nullptr : m_scenes.back().get(); }
    // Is it one of the scenes, running or below, or the overlay?
    bool holds(const Node& root) const;
    int sceneCount() const { return static_cast<int>(m_scenes.size()); }
    bool isTransiting() const { return m_transition != nullptr; }
    // What runs now does so because a scene leaves for good: its exit, or the end of what stood on it.
    bool isClearingAway() const { return m_clearingAway > 0; }
    // All that is on the stage: the overlay, the running scene, and the one that fades away.
    std::vector<Node*> rootsFromTheFront() const;

    // One node above all scenes. It survives scene changes, enters at once and keeps real time.
    void setOverlay(Ref<Node> overlay);
    Node* overlay() const { return m_overlay; }
    // Fill the bands that a window of another shape leaves: above or left, below or right.
    void setEdges(Ref<Node> first, Ref<Node> second);

    // --- The frame
    // Advances touches' consequences, timers and actions by real or made-up time.
    void step(double seconds);
    void draw(Canvas& canvas) const;
    // A part of a node's tree, in its own space, as pixels in memory; empty without graphics.
    Image picture(const Node& node, Rect part, float scale = 1) const;
    std::function<Image(const Canvas&, float scale)> painter;  // Set by the window.

    // What leaves the stage lives until the frame is over, so that whoever removes itself can finish its
    // work.
    void keepUntilFrameEnds(Ref<Object> object) { m_leaving.push_back(std::move(object)); }
    // In the background the loop rests; its time is not made up.
    void stopLoop() { m_looping = false; }
    void restartLoop() { m_looping = true; }
    bool isLooping() const { return m_looping; }

    // --- The window
    Size frameSize() const { return m_frameSize; }
    void setFrameSize(Size pixels) { m_frameSize = pixels; }
    // Pixels for one design point; the design area is shown whole, in the middle.
    float frameScale() const;
    Vec2 fromFrame(Vec2 pixelsFromTopLeft) const;

private:
    struct Transition;

    void change(Ref<Node> old, bool keepOld, double fadeSeconds);
    void advanceTransition(double seconds);
    void finishTransition();
    void clearAway(const Ref<Node>& scene);

    Scheduler m_scheduler;
    Touches m_touches;
    std::vector<Ref<Node>> m_scenes;
    std::unique_ptr<Transition> m_transition;
    Ref<Node> m_overlay;
    Ref<Node> m_edges[2];
    std::vector<Ref<Object>> m_leaving;
    Size m_frameSize = DesignSize;
    double m_sinceTidying = 0;
    int m_clearingAway = 0;
    bool m_looping = true;
};
