/*
 * Builds the actions that move, scale, fade and time nodes, and the groups that combine them. Most
 * effects are a Change, which looks at its node when it begins and gets back a function of t.
 * Groups drive their steps by what advance() answers: a negative number means that a step goes on,
 * else it is the time left over, which a sequence or repeat passes to the next step so that joins
 * lose none. Time is multiplied by the speed on its way in and divided by it on the way out. The
 * functions at the end only put these parts together.
 */
#include "engine/time/Actions.h"

#include <algorithm>
#include <cmath>

#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Random.h"

namespace act {

namespace {

// An action told by one function: given the node at the start, it answers what to do at t.
class Change : public TimedAction {
public:
    using Course = std::function<void(float t)>;
    using Start = std::function<Course(Node&)>;

    Change(double seconds, Start start) : TimedAction(seconds), m_start(std::move(start)) {}
    // The copy takes the start function and not the running course, so it reads the state of the
    // node it is given to.
    Ref<Action> copy() const override { return like(make<Change>(length(), m_start)); }

private:
    void begin() override {
        TimedAction::begin();
        // Called at each begin, so in a sequence or a repeat the start values are those the node
        // has when its turn comes.
        m_course = m_start(node());
    }
    void step(float t) override { m_course(t); }

    Start m_start;
    Course m_course;
};

Timed change(double seconds, Change::Start start) { return make<Change>(seconds, std::move(start)); }

// Exactly `to` at the end. An easing may lead beyond it in between.
template <class T>
T mix(T from, T to, float t) {
    // The sum may miss `to` by a rounding error, so the end is given directly.
    return t == 1 ? to : from + (to - from) * t;
}

// Moves along `way(t)` from where the node stands. Several such actions on one node add up.
Timed moveAlong(double seconds, std::function<Vec2(float t)> way) {
    return change(seconds, [way](Node& node) {
        return [&node, way, start = node.position(), last = node.position()](float t) mutable {
            // Whatever moved the node since the last step is added to the start. If this action
            // put it at 50 and another added 10, the start shifts by 10 and a way of 100 ends at
            // 110.
            start = start + (node.position() - last);
            last = start + way(t);
            node.setPosition(last);
        };
    });
}

// A cubic Bézier curve whose first point is zero, so its term drops out. The other points are
// therefore relative to the start.
Vec2 curve(Vec2 control1, Vec2 control2, Vec2 end, float t) {
    const float u = 1 - t;
    return control1 * (3 * u * u * t) + control2 * (3 * u * t * t) + end * (t * t * t);
}

// Each jump is a parabola that peaks halfway: with two jumps of height 30, t = 0.25 is the middle
// of the first, and the node is 30 above its way.
Vec2 jump(Vec2 way, float height, int jumps, float t) {
    const float part = std::fmod(t * static_cast<float>(jumps), 1.f);
    return way * t + Vec2{0, t == 1 ? 0 : height * 4 * part * (1 - part)};
}

// Swings grow with t, from nothing to the full strength. Each step sets the place from the
// remembered start, so other movements of the node during a shake are overwritten.
class Shake : public TimedAction {
public:
    Shake(double seconds, Vec2 strength) : TimedAction(seconds), m_strength(strength) {}
    Ref<Action> copy() const override { return like(make<Shake>(length(), m_strength)); }
    // Stopping also puts the node back, or it would stay wherever the last swing left it.
    void stop() override {
        TimedAction::stop();
        end();
    }

private:
    void begin() override {
        TimedAction::begin();
        m_shaken = &node();
        m_start = node().position();
    }
    void step(float t) override {
        const auto swing = [t](float strength) {
            return static_cast<float>(randomUnit() * 2 - 1) * strength * t;
        };
        const float x = swing(m_strength.x);
        node().setPosition(m_start + Vec2{x, swing(m_strength.y)});
    }
    void end() override {
        if (Node* shaken = m_shaken) shaken->setPosition(m_start);
        // Cleared so that a later stop() can't pull the node back to a place it has since left.
        m_shaken = nullptr;
    }

    Vec2 m_strength;
    Vec2 m_start;
    Weak<Node> m_shaken;  // Only while it lasts: a sequence stops also what has ended.
};

// Calls its function and gives back all the time it was handed, so the next step of a sequence
// goes on in the same frame.
class Instant : public Action {
public:
    explicit Instant(std::function<void(Node&)> function) : m_function(std::move(function)) {}
    double advance(double seconds) override {
        // The function may drop the last reference to this action, which has to outlive the call.
        const Ref<Instant> keep(this);
        m_function(node());
        return seconds;
    }
    double untilEvent() const override { return 0; }
    double length() const override { return 0; }
    void setLength(double) override {}
    Ref<Action> copy() const override { return like(make<Instant>(m_function)); }

private:
    std::function<void(Node&)> m_function;
};

class Wait : public TimedAction {
public:
    using TimedAction::TimedAction;
    double advance(double seconds) override {
        // A wait of no length holds until a later frame than the one it began in, and passes no
        // time on. Without this it would end at once.
        if (length() <= 0) return Director::instance().scheduler().frame() > m_frame ? 0 : Still;
        return TimedAction::advance(seconds);
    }
    Ref<Action> copy() const override { return like(make<Wait>(length())); }

private:
    void begin() override {
        TimedAction::begin();
        m_frame = Director::instance().scheduler().frame();
    }
    void step(float) override {}
    long m_frame = 0;
};

// What several steps have in common: a length that can be stretched by running faster or slower.
class Group : public Action {
public:
    explicit Group(std::vector<Step> steps) : m_steps(std::move(steps)) {
        // Steps may be null when handed in; the groups rely on their being gone afterwards.
        std::erase_if(m_steps, [](const Step& step) { return !step; });
    }
    // length() already counts the speed, so their product is the plain length. 4 seconds at speed
    // 1 set to 2 gives speed 2, and set back to 4 gives speed 1. A length of 0 on either side
    // changes nothing.
    void setLength(double seconds) override {
        if (seconds > 0 && length() > 0) setSpeed(speed() * length() / seconds);
    }
    // Reaches all steps, also those that have ended or not yet begun, so a step's stop() must bear
    // being called at any time.
    void stop() override {
        Action::stop();
        for (const Step& step : m_steps) step->stop();
    }

protected:
    // Steps hold the state of their run, so two groups must not share them.
    std::vector<Step> copies() const {
        std::vector<Step> others;
        for (const Step& step : m_steps) others.push_back(step->copy());
        return others;
    }

    std::vector<Step> m_steps;
};

class Sequence : public Group {
public:
    using Group::Group;
    double length() const override {
        double sum = 0;
        for (const Step& step : m_steps) sum += step->length();
        // The steps count in the sequence's own time; outer() turns the sum into that of its
        // caller.
        return outer(sum);
    }
    double untilEvent() const override {
        return m_current < m_steps.size() ? outer(m_steps[m_current]->untilEvent()) : 0;
    }
    // Runs as many steps as the time allows. With two steps of 0.5 seconds and an advance of 0.7,
    // the first gives back 0.2 and the second begins with that.
    double advance(double seconds) override {
        double left = seconds * m_speed;
        while (m_current < m_steps.size()) {
            left = m_steps[m_current]->advance(left);
            // A callback within the step may have stopped the sequence, so this is checked before
            // the next one starts.
            if (left < 0 || isStopped()) return Still;
            // Started only now, so that the step finds the node as the one before left it.
            if (++m_current < m_steps.size()) m_steps[m_current]->start(node());
        }
        return outer(left);
    }
    Ref<Action> copy() const override { return like(make<Sequence>(copies())); }

private:
    void begin() override {
        m_current = 0;
        if (!m_steps.empty()) m_steps[0]->start(node());
    }
    std::size_t m_current = 0;
};

class Together : public Group {
public:
    using Group::Group;
    double length() const override {
        double longest = 0;
        for (const Step& step : m_steps) longest = std::max(longest, step->length());
        return outer(longest);
    }
    // The soonest event among the steps still running, or 0 when none is left.
    double untilEvent() const override {
        double soonest = m_running.empty() ? 0 : Never;
        for (const Step& step : m_running) soonest = std::min(soonest, step->untilEvent());
        return outer(soonest);
    }
    double advance(double seconds) override {
        // A copy, since finished steps are erased from m_running during the loop.
        const std::vector<Step> running = m_running;
        for (const Step& step : running) {
            const double left = step->advance(seconds * m_speed);
            if (isStopped()) return Still;
            if (left < 0) continue;
            std::erase(m_running, step);
            // The smallest rest belongs to the step that ended last: of 0.2 and 0.5 seconds
            // advanced by 0.6, the rests are 0.4 and 0.1, and 0.1 is left over.
            m_left = std::min(m_left, left);
        }
        if (!m_running.empty()) {
            m_left = Never;  // Only what ends last tells how much time is left over.
            return Still;
        }
        // If no step has set m_left, as in an empty group, all the time is given back.
        return outer(std::min(m_left, seconds * m_speed));
    }
    Ref<Action> copy() const override { return like(make<Together>(copies())); }

private:
    void begin() override {
        m_left = Never;
        m_running = m_steps;
        for (const Step& step : m_steps) step->start(node());
    }
    std::vector<Step> m_running;
    double m_left = Never;
};

// Runs the same step object over and over, so a step's begin() has to reset everything from the
// pass before.
class Repeat : public Group {
public:
    static constexpr int Endless = -1;

    Repeat(std::vector<Step> steps, int times = Endless) : Group(std::move(steps)), m_times(times) {}
    double length() const override {
        return m_times == Endless ? Never : isOver() ? 0 : outer(m_times * m_steps[0]->length());
    }
    double untilEvent() const override { return isOver() ? 0 : outer(m_steps[0]->untilEvent()); }
    double advance(double seconds) override {
        double left = seconds * m_speed;
        while (!isOver()) {
            const double before = left;
            // What one pass leaves over goes into the next. A counted repeat of steps without
            // length therefore makes all its passes in one call.
            left = m_steps[0]->advance(left);
            if (left < 0 || isStopped()) return Still;
            ++m_done;
            // Leaves before the step is started again, or the last pass would begin once too
            // often.
            if (isOver()) break;
            m_steps[0]->start(node());
            // A pass that takes no time is made once a frame.
            if (left > before - SameMoment && m_times == Endless) return Still;
        }
        return outer(left);
    }
    Ref<Action> copy() const override { return like(make<Repeat>(copies(), m_times)); }

private:
    // True also without a step, which keeps the callers from touching m_steps[0] in an empty list.
    bool isOver() const { return m_steps.empty() || (m_times != Endless && m_done >= m_times); }
    void begin() override {
        m_done = 0;
        if (!isOver()) m_steps[0]->start(node());
    }
    int m_times;
    int m_done = 0;
};

Step instant(std::function<void(Node&)> function) { return make<Instant>(std::move(function)); }

}  // namespace

// Sets the place outright at each step, so it overrides other movements. moveBy adds to them
// instead.
Timed moveTo(double seconds, Vec2 place) {
    return change(seconds, [place](Node& node) {
        return [&node, start = node.position(), place](float t) { node.setPosition(mix(start, place, t)); };
    });
}
Timed moveBy(double seconds, Vec2 way) {
    return moveAlong(seconds, [way](float t) { return way * t; });
}
Timed scaleTo(double seconds, float scale) { return scaleTo(seconds, scale, scale); }
Timed scaleTo(double seconds, float scaleX, float scaleY) {
    return change(seconds, [=](Node& node) {
        return [&node, x = node.scaleX(), y = node.scaleY(), scaleX, scaleY](float t) {
            node.setScale(mix(x, scaleX, t), mix(y, scaleY, t));
        };
    });
}
// Multiplies the scale found at the start; scaleTo leads to a fixed one.
Timed scaleBy(double seconds, float factor) {
    return change(seconds, [factor](Node& node) {
        return [&node, x = node.scaleX(), y = node.scaleY(), factor](float t) {
            const float grown = mix(1.f, factor, t);
            node.setScale(x * grown, y * grown);
        };
    });
}
Timed rotateTo(double seconds, float degrees) {
    return change(seconds, [degrees](Node& node) {
        // The shorter way round, at most 180 degrees: from 350 to 10 it is 20 and not -340. The
        // last step sets 10 itself and not 370.
        const float start = node.rotation(), way = std::remainder(degrees - start, 360.f);
        return
            [&node, start, way, degrees](float t) { node.setRotation(t == 1 ? degrees : start + way * t); };
    });
}
// Goes the full way given: 720 makes two turns.
Timed rotateBy(double seconds, float degrees) {
    return change(seconds, [degrees](Node& node) {
        return [&node, start = node.rotation(), degrees](float t) { node.setRotation(start + degrees * t); };
    });
}
Timed skewBy(double seconds, float degreesX, float degreesY) {
    return change(seconds, [=](Node& node) {
        return [&node, start = node.skew(), way = Vec2{degreesX, degreesY}](float t) {
            node.setSkew(start + way * t);
        };
    });
}
Timed fadeTo(double seconds, int opacity) {
    return change(seconds, [opacity](Node& node) {
        return [&node, start = node.opacity(), opacity](float t) {
            // Fractions are cut off on the way, but the last step gives exactly `opacity`.
            node.setOpacity(static_cast<int>(mix(static_cast<float>(start), static_cast<float>(opacity), t)));
        };
    });
}
// Leads to full opacity, whatever the node had before.
Timed fadeIn(double seconds) {
    return change(seconds, [](Node& node) {
        node.setOpacity(0);  // It may be drawn once before its first step.
        return [&node](float t) { node.setOpacity(static_cast<int>(255 * t)); };
    });
}
Timed fadeOut(double seconds) { return fadeTo(seconds, 0); }
Timed jumpBy(double seconds, Vec2 way, float height, int jumps) {
    return moveAlong(seconds, [=](float t) { return jump(way, height, jumps, t); });
}
Timed jumpTo(double seconds, Vec2 place, float height, int jumps) {
    return change(seconds, [=](Node& node) {
        // The way is counted from the start to a fixed place, so unlike jumpBy it ends there even
        // if something else moved the node.
        return [&node, start = node.position(), place, height, jumps](float t) {
            node.setPosition(start + jump(place - start, height, jumps, t));
        };
    });
}
Timed curveTo(double seconds, Vec2 control1, Vec2 control2, Vec2 place) {
    return change(seconds, [=](Node& node) {
        return [&node, start = node.position(), control1, control2, place](float t) {
            // The control points are given like positions; curve() wants them relative to the
            // start.
            node.setPosition(start + curve(control1 - start, control2 - start, place - start, t));
        };
    });
}
Timed percent(double seconds, float from, float to) {
    return change(seconds, [=](Node& node) {
        // The cast is made once at the start. On a node that is no Bar the action runs its time
        // without effect.
        return [bar = dynamic_cast<Bar*>(&node), from, to](float t) {
            if (bar) bar->setPercent(mix(from, to, t));
        };
    });
}
Timed shake(double seconds, float strengthX, float strengthY) {
    return make<Shake>(seconds, Vec2{strengthX, strengthY});
}
Timed custom(double seconds, std::function<void(Node&, float)> step) {
    // The course holds its own copy of the function, because the start function may be called
    // again for a repeat or a copy.
    return change(seconds,
                  [step = std::move(step)](Node& node) { return [&node, step](float t) { step(node, t); }; });
}

Step wait(double seconds) { return make<Wait>(seconds); }
Step place(Vec2 place) {
    return instant([place](Node& node) { node.setPosition(place); });
}
Step show() {
    return instant([](Node& node) { node.setVisible(true); });
}
Step hide() {
    return instant([](Node& node) { node.setVisible(false); });
}
Step flipX(bool flipped) {
    return instant([flipped](Node& node) {
        // Any other kind of node is left as it is.
        if (auto* shown = dynamic_cast<PictureNode*>(&node)) shown->setFlipX(flipped);
    });
}
Step flipY(bool flipped) {
    return instant([flipped](Node& node) {
        if (auto* shown = dynamic_cast<PictureNode*>(&node)) shown->setFlipY(flipped);
    });
}
Step remove() {
    return instant([](Node& node) { node.removeFromParent(); });
}
Step call(std::function<void()> function) {
    return instant([function = std::move(function)](Node&) { function(); });
}
Step callWith(std::function<void(Node&)> function) { return instant(std::move(function)); }
Step sequence(std::vector<Step> steps) { return make<Sequence>(std::move(steps)); }
Step together(std::vector<Step> steps) { return make<Together>(std::move(steps)); }
// Negative counts become 0, since -1 would mean Endless.
Step repeat(int times, Step step) { return make<Repeat>(std::vector<Step>{step}, std::max(0, times)); }
Step forever(Step step) { return make<Repeat>(std::vector<Step>{step}); }

// One round takes twice `seconds`. The first fade begins at whatever opacity the node has.
Step blink(double seconds, int low, int high) {
    return forever(sequence({fadeTo(seconds, low), fadeTo(seconds, high)}));
}
// The second half undoes the first: 1.25 is followed by 0.8. `scale` must not be 0.
Step pulse(double seconds, float scale) {
    return forever(sequence({scaleBy(seconds, scale), scaleBy(seconds, 1 / scale)}));
}
// Built on moveBy, so the node can be moved elsewhere while it bobs.
Step bob(double seconds, Vec2 way) {
    return forever(sequence({moveBy(seconds, way), moveBy(seconds, way * -1)}));
}
Step spin(double seconds) {
    // Each round ends at the angle it began with: a sum would grow until it lost its fractions.
    return forever(change(seconds, [](Node& node) {
        return
            [&node, start = node.rotation()](float t) { node.setRotation(t == 1 ? start : start + 360 * t); };
    }));
}
// A swing takes 0.2 seconds and comes three times; with the waits a round lasts 4.1 seconds. It
// ends at rotation 0, whatever the angle was before.
Step wiggle() {
    const Step swing = sequence({rotateTo(0.05, 10), rotateTo(0.1, -10), rotateTo(0.05, 0)});
    return forever(sequence({wait(0.5), repeat(3, swing), wait(3)}));
}

}  // namespace act
