#pragma once

#include <initializer_list>

#include "engine/input/Menu.h"

// The game's menu. Lists scroll although the finger began on a button: the menu swallows nothing, and a
// press ends without action once the finger has gone more than 20 points. Of several menus under one
// touch only the first presses.
class UIMenu : public Menu {
public:
    static constexpr float DragDistance = 20;

    explicit UIMenu(std::initializer_list<Ref<MenuItem>> items = {});
    static Ref<UIMenu> create() { return make<UIMenu>(); }
    static Ref<UIMenu> createWithItem(Ref<MenuItem> item) {
        return make<UIMenu>(std::initializer_list{item});
    }

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;

private:
    bool m_dragged = false;
};

// The game's picture button. Pressed it grows a little, unless it has a pressed picture of its own. Outside
// a menu it takes its touches by itself, in the menu's manner.
class UIMenuItemImage : public MenuItem {
public:
    using MenuItem::MenuItem;
    static Ref<UIMenuItemImage> create(Ref<Node> normal = nullptr) { return make<UIMenuItemImage>(normal); }

    void setNormalImage(Ref<Node> node) { setFace(Normal, node); }
    void setSelectedImage(Ref<Node> node) { setFace(Selected, node); }
    void setDisabledImage(Ref<Node> node) { setFace(Disabled, node); }
    // In place of a picture of its own.
    void setSelectedScale(float scale);
    void setSelected(bool selected) override;

    void onEnter() override;
    void onExit() override;
    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch& touch) override;

private:
    bool m_held = false;
    float m_selectedScale = 1.1f;
    Weak<Node> m_enlarged;
    Vec2 m_scaleBefore;
};
