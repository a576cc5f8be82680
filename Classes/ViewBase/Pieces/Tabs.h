#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Node.h"

// A row or column of buttons of which one is lit. The first stands at this node's own place.
//     m_pNodeTabs->addChild(Tabs::create({.names = {"武器", "盔甲"}, .chosen = [this](int tab) { show(tab);
//     }}));
class Tabs : public Node {
public:
    struct Form {
        std::vector<std::string> names;
        Vec2 step{176, 0};  // From one to the next; a tab is 168 × 68.
        float room = 0;     // If given, more tabs than fit in this width scroll.
        int current = 0;
        std::string sound = "click.mp3";
        std::function<bool(int tab)> allows;  // If given, it may refuse a tab, and says why.
        std::function<void(int tab)> chosen;  // Hears of any but the present one.
    };

    explicit Tabs(Form form);
    static Ref<Tabs> create(Form form) { return make<Tabs>(std::move(form)); }

    void select(int tab);  // Nobody is told.
    int current() const { return m_form.current; }
    Node* buttonAt(int tab) const { return m_menu->child(tab); }

private:
    void press(int tab);
    Ref<Node> scrolling(Ref<Node> menu) const;

    Form m_form;
    Ref<Node> m_menu;
};
