#pragma once

#include <functional>

// One direction in which a content moves behind its window: it follows a finger, glides on, comes back from
// beyond its ends and settles where its rules say. The position tells how far it was scrolled from its start;
// it grows as later content comes in. Times are seconds of the stage's clock, speeds points a second.
//
// A glide slows down every 0.015 s and moves evenly in between: the same way at every frame rate, and smooth
// at each.
class ScrollAxis {
public:
    struct Rules {
        double resistance = 5;  // Beyond the ends a finger has to go so many times farther,
        double reach = 1e9;     // and no farther beyond than this does the content go.
        double fastestThrow = 1200;
        double fastestGlide = 800;
        double slowing = 30;  // At every tick.
        double returning = 800;
        double settleSeconds = 0.2;
        std::function<double(double position)> settle;  // Where a glide that ran out here comes to rest.
    };
    static constexpr double Tick = 0.015;

    ScrollAxis() = default;
    explicit ScrollAxis(Rules rules) : m_rules(std::move(rules)) {}
    Rules& rules() { return m_rules; }

    // --- A finger lands, moves and lifts.
    void hold(double now);
    void drag(double way, double now);
    void letGo(double now, double held);  // So many seconds, by the finger's own clock.

    // --- What follows
    void coast();  // With the speed it has.
    void moveTo(double target, double seconds);
    void stop();
    void advance(double seconds);

    void setEnds(double first, double last);
    void setPosition(double position) { m_position = position; }
    // The content grew before its start: position and target stand for the same places as before.
    void shift(double way) { m_position += way, m_target += way; }

    double position() const { return m_position; }
    double speed() const { return m_speed; }  // As the finger left it.
    double first() const { return m_first; }
    double last() const { return m_last; }
    double within(double position) const;  // The nearest place that is not beyond the ends.
    bool isMoving() const { return m_motion != Motion::None; }

private:
    enum class Motion { None, Glide, Approach };

    double glide(double seconds);
    double approach(double seconds);

    Rules m_rules;
    double m_position = 0;
    double m_first = 0;
    double m_last = 0;
    double m_speed = 0;
    Motion m_motion = Motion::None;
    double m_untilTick = 0;
    double m_target = 0;
    double m_untilTarget = 0;

    // What the finger did in the latest frame in which it moved.
    double m_moved = 0;
    double m_interval = 0;
    double m_way = 0;
};
