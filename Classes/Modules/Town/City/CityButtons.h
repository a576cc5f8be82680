#pragma once

#include <functional>
#include <vector>

#include "engine/Node.h"

struct CityButton;
struct Feature;

// The round buttons at the foot of the town: tasks at the right, events in a row from the left, which closes
// up when one is over. Each glows, and counts, while something waits behind it.
class CityButtons : public Node {
public:
    void build(const std::function<void(const Feature&)>& pressed);
    void refresh();

    Node* buttonOf(const Feature& feature) const;  // Null while it isn't shown.

private:
    struct Shown {
        const CityButton& row;
        Ref<Node> group;
        bool glows = false;
    };

    static void setGlowing(Shown& button, bool glows);

    std::vector<Shown> m_buttons;
    Weak<Node> m_taskArrow;
};
