#pragma once

#include <algorithm>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Clock.h"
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
    // By the finger's own clock, for a swipe that lies wholly between two frames. Where that isn't known, as
    // long as a quick one takes.
    double seconds() const { return std::max(0.05, m_at - m_beganAt); }

private:
    friend class Touches;

    bool isTakenBy(const Node& node) const;
    bool dropTaker(const Node& node);  // False: it was none.

    int m_finger;
    long m_began;
    Vec2 m_start;
    Vec2 m_place;
    Vec2 m_previous;
    double m_beganAt = 0, m_at = 0;
    bool m_isOvertaken = false;
    std::vector<Weak<Node>> m_takers;
};

struct FingerEvent {
    enum class Kind { Began, Moved, Ended, Cancelled };
    static constexpr int Mouse = -1;  // As a finger beside the real ones.

    Kind kind;
    int finger;
    Vec2 place;
    double at = Clock::steady();  // When the finger did it. A long frame may lie between that and here.
};

// Offers touches to the nodes on the stage that want them: lower priority first, of equal ones what is drawn
// on top and a child before its parent, so that a dialog's buttons are asked before the dialog, and the
// dialog before all that lies under it. Visibility is the nodes' own affair.
class Touches {
public:
    // It hears no more of the touches that it took.
    void release(const Node& node);
    // The same, and they are cancelled for it: it would otherwise wait for their end for ever.
    void cancelFor(Node& node);
    // For all that a part of the stage holds, as when it is about to mean something else.
    void cancelBelow(const Node& part);
    bool isHeldBelow(const Node& part) const;
    // All who took the touch that this node holds.
    std::vector<Weak<Node>> takersWith(const Node& node) const;

    // What happened at one moment; began events given together share their serial.
    void dispatch(const std::vector<FingerEvent>& events);
    void cancelAll();
    // For whatever comes to block the stage: a finger that is down by now is cancelled when it lifts, and so
    // can't set off what it holds. Nor does the second half of a double tap count, or, while the newcomer is
    // there, a third tap right behind it: they were meant for what was there before.
    void overtake();
    bool isSecondTap(Vec2 place, double at = Clock::steady()) const;

    // Does nobody stop a touch at this place before `node`, or one above it, is asked?
    bool reaches(const Node& node, Vec2 place) const;
    // Who said "mine" to the latest touch that counted, the first asked first; for scripted runs.
    const std::vector<Weak<Node>>& lastTakers() const { return m_lastTakers; }
    bool isDown() const { return !m_touches.empty(); }
    // Another number for each event while it is being told; 0: no finger is the cause of what runs now.
    long currentEvent() const { return m_currentEvent; }
    // All who want touches, in the order of asking.
    static std::vector<Ref<Node>> handlers();

private:
    void begin(const Ref<Touch>& touch, double at);
    void carryOn(const Ref<Touch>& touch, const FingerEvent& event);
    bool isCovered(const std::vector<Weak<Node>>& takers, Vec2 place) const;
    Ref<Touch> find(int finger) const;

    std::vector<Ref<Touch>> m_touches;
    Vec2 m_lastPlace;
    double m_lastBegan = -1;
    bool m_isLastOvertaken = false;
    bool m_isSeries = false;  // A second tap has come: a third one may belong to it.
    long m_overtakenIn = 0;   // The stage's frame in which a finger itself last opened something.
    std::vector<Weak<Node>> m_lastTakers;
    long m_eventCount = 0;
    long m_currentEvent = 0;
};
