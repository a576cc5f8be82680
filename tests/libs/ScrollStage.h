#pragma once

#include <vector>

#include "tests/support/Stage.h"

// A widget at the lower left corner of a scene, and a finger on it.
class ScrollTest : public StageTest {
protected:
    ScrollTest() { director.run(scene); }

    template <class T>
    T* show(Ref<T> widget) {
        widget->setAnchor({0, 0});
        scene->addChild(widget);
        return widget;
    }
    void down(Vec2 place) { touch(FingerEvent::Kind::Began, finger = place, FingerEvent::Mouse); }
    // One move in a frame of its own.
    void move(Vec2 way, int framesPerSecond = 60) {
        director.step(1.0 / framesPerSecond);
        touch(FingerEvent::Kind::Moved, finger = finger + way, FingerEvent::Mouse);
    }
    void up() { touch(FingerEvent::Kind::Ended, finger, FingerEvent::Mouse); }
    // At an even speed, in points a second.
    void fling(Vec2 from, Vec2 way, float speed, int framesPerSecond = 60) {
        down(from);
        const int moves =
            std::max(1, static_cast<int>(way.length() / speed * static_cast<float>(framesPerSecond)));
        for (int i = 0; i < moves; ++i) move(way * (1 / static_cast<float>(moves)), framesPerSecond);
        up();
    }
    // Moves so far, rests and lifts: nothing is thrown.
    void put(Vec2 from, Vec2 way) {
        down(from);
        move(way);
        pass(0.2);
        up();
    }

    Ref<Node> scene = make<Node>();
    Vec2 finger;
};
