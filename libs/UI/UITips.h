#pragma once

#include <functional>

#include "engine/Node.h"

// A panel that is shown above the whole page, while something is held, say. Otherwise it lies hidden in its
// home, the node that it was laid out in.
class UITips {
public:
    struct Manner {
        double fade = 0.2;
        int z = 0;
        std::function<Vec2(Vec2 place)> place;  // Where on the page it goes, from where its home has it.
    };

    void set(Node* panel) { set(panel, Manner{}); }
    void set(Node* panel, Manner manner);
    void show();
    void hide();
    // At once. Whoever has such a panel calls this when it leaves the stage: the panel must not stay there
    // alone.
    void restore();

private:
    Ref<Node> m_panel;
    Weak<Node> m_home;
    Vec2 m_place;
    Manner m_manner;
};
