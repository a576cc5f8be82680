#pragma once

#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class Node;

// A finger from its landing to its lifting. Places are in design points of the stage.
class Touch : public Object {
public:
    Touch(int finger, long began, Vec2 place)
        : m_finger(finger), m_began(began), m_start(place), m_place(place), m_previous(place) {}

    int finger() const { return m_finger; }
    // The same for all touches that began together, another one for every later beginning.
    long beganSerial() const { return m_began; }
    Vec2 start() const { return m_start; }
    Vec2 place() const { return m_place; }
    Vec2 previous() const { return m_previous; }
    // For a handler that decides touch by touch; asked right after its touchBegan().
    void setSwallowed(bool swallowed) { m_swallowed = swallowed; }

private:
    friend class Touches;

    int m_finger;
    long m_began;
    Vec2 m_start;
    Vec2 m_place;
    Vec2 m_previous;
    bool m_swallowed = false;
    std::vector<Weak<Node>> m_takers;
};

struct FingerEvent {
    enum class Kind { Began, Moved, Ended, Cancelled };
    Kind kind;
    int finger;
    Vec2 place;
};

// Offers touches to the nodes that registered: lower priority first, of equal ones the latest registered,
// so that a dialog's buttons are asked before the dialog. Visibility is the nodes' own affair.
class Touches {
public:
    void add(Node& node);
    void remove(const Node& node);
    // Makes it the latest of its priority.
    void renew(Node& node);

    // What happened at one moment; began events given together share their serial.
    void dispatch(const std::vector<FingerEvent>& events);
    void cancelAll();

    // Does nobody stop a touch at this place before `node`, or one above it, is asked?
    bool reaches(const Node& node, Vec2 place) const;
    // Who said "mine" to the latest touch, the first asked first; for scripted runs.
    const std::vector<Weak<Node>>& lastTakers() const { return m_lastTakers; }
    bool isDown() const { return !m_touches.empty(); }

private:
    struct Handler {
        Weak<Node> node;
        const Node* key;
        int priority;
        long serial;
    };

    void begin(const Ref<Touch>& touch);
    bool isRegistered(const Handler& handler) const;
    Ref<Touch> find(int finger) const;

    std::vector<Handler> m_handlers;  // In the order of asking.
    std::vector<Ref<Touch>> m_touches;
    std::vector<Weak<Node>> m_lastTakers;
    long m_serial = 0;
};
