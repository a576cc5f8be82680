#pragma once

#include <functional>

#include "engine/Node.h"

class UITouchableItem;

// Runs `held` once a finger has stayed on the node for half a second. A button there still hears of a tap,
// but not of this press. The area over the node is its child.
UITouchableItem* onLongPress(Node* node, std::function<void()> held);

// Shows a panel of the page above everything until the finger that holds the node is lifted.
void showWhileHeld(Node* node, Node* panel);
// The same in a list, where a finger that goes on to scroll lets go of the node. A short tap may say more.
void showWhileHeldInList(Node* node, Node* panel, std::function<void()> tapped = nullptr);

// A count between a button for less and one for more: a tap moves it by one, a held finger ever faster.
// It lives as long as the buttons do. `changed` hears of every count, the first included, and of a new range.
class UIStepper : public Object {
public:
    struct Range {
        int lowest = 1;
        int highest = 1;
        bool wraps = false;  // A tap at one end leads to the other.
        bool operator==(const Range&) const = default;
    };

    static Ref<UIStepper> create(Node* less, Node* more, Range range, std::function<void(int count)> changed);
    // The range is asked for all the time: what the player has may change while they count.
    static Ref<UIStepper> create(Node* less, Node* more, std::function<Range()> range,
                                 std::function<void(int count)> changed);

    int count() const { return m_count; }
    void setCount(int count) { move(long{count} - m_count); }
    void setRange(Range range);  // The count stays, as far as it lies within.

private:
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    UIStepper(Range range, std::function<void(int)> changed)
        : m_range(range), m_count(range.lowest), m_changed(std::move(changed)) {}

    void lay(Node* button, int direction);
    void tick(int direction);
    void tap(int direction);
    void move(long way);

    Range m_range;
    int m_count;
    int m_ticks = 0;
    double m_way = 0;  // Gathers, while a finger holds, until it makes a whole step.
    std::function<void(int)> m_changed;
};
