#pragma once

#include <algorithm>
#include <limits>

#include "engine/core/Ref.h"

class Node;

// Something that changes a node over time. Runs once, on the node it is given to; a copy may run on another.
class Action : public Object {
public:
    static constexpr double Never = std::numeric_limits<double>::infinity();
    // Moments this close are one. Adding up frames for days loses less.
    static constexpr double SameMoment = 1e-6;

    void start(Node& node) {
        m_node = &node;
        m_stopped = false;
        begin();
    }
    // Given to the node by itself, and not as a step of another action.
    virtual void startAlone(Node& node) { start(node); }
    // From any callback, also its own: nothing more of it runs.
    virtual void stop() { m_stopped = true; }
    // Goes on by `seconds`. Answers the time that it did not need once it is finished, else a negative
    // number.
    virtual double advance(double seconds) = 0;
    // Time until the next moment that others could notice: an end, a call, the next step of a sequence.
    virtual double untilEvent() const = 0;
    virtual Ref<Action> copy() const = 0;

    // In seconds; writable before it runs.
    virtual double length() const = 0;
    virtual void setLength(double seconds) = 0;
    double speed() const { return m_speed; }
    void setSpeed(double factor) { m_speed = factor > 0 ? factor : 0; }
    int tag() const { return m_tag; }
    virtual void takeSettings(const Action& other) { m_speed = other.m_speed, m_tag = other.m_tag; }
    Action* setTag(int tag) {
        m_tag = tag;
        return this;
    }

protected:
    virtual void begin() {}
    Node& node() const { return *m_node; }
    bool isStopped() const { return m_stopped; }

    // Time as those outside see it, from time as this action's own speed makes it.
    double outer(double seconds) const { return m_speed > 0 ? seconds / m_speed : Never; }
    // For copy(): the settings that every action has.
    template <class T>
    Ref<Action> like(Ref<T> other) const {
        other->takeSettings(*this);
        return other;
    }
    static constexpr double Still = -1;
    double m_speed = 1;

private:
    Node* m_node = nullptr;  // The scheduler keeps the node alive while its action goes on.
    int m_tag = -1;
    bool m_stopped = false;
};

using Easing = float (*)(float t, float parameter);

// An action with a length: told to begin, to be at t from 0 to 1, and to end. Write new ones from this.
class TimedAction : public Action {
public:
    explicit TimedAction(double seconds) : m_length(seconds > 0 ? seconds : 0) {}

    double advance(double seconds) override;
    double untilEvent() const override { return outer(std::max(0.0, m_length - m_elapsed)); }
    double length() const override { return m_length; }
    void setLength(double seconds) override { m_length = seconds > 0 ? seconds : 0; }

    void takeSettings(const Action& other) override;

    // Bends the course of t; see Easing.h.
    TimedAction* ease(Easing easing, float parameter = 0) {
        m_easing = easing;
        m_easingParameter = parameter;
        return this;
    }

protected:
    void begin() override { m_elapsed = 0; }
    virtual void step(float t) = 0;
    virtual void end() {}
    virtual bool isDone() const;
    double elapsed() const { return m_elapsed; }

private:
    double m_length;
    double m_elapsed = 0;
    Easing m_easing = nullptr;
    float m_easingParameter = 0;
};
