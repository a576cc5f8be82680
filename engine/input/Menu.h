#pragma once

#include <functional>

#include "engine/Layer.h"

// A button of a menu: one of three pictures, by its state. The pictures are its children and may have
// children of their own. Its opacity and colour are those of its pictures.
class MenuItem : public Node {
public:
    using Handler = std::function<void(MenuItem&)>;
    enum Face { Normal = 1, Selected = 2, Disabled = 3 };  // Also the tags of the pictures.

    explicit MenuItem(Ref<Node> normal = nullptr, Ref<Node> selected = nullptr, Ref<Node> disabled = nullptr);

    // Pictures lie on each other's middle, so that an enlarged one grows around the button's. The size is
    // that of the normal one.
    void setFace(Face face, Ref<Node> picture);
    Node* face(Face face) const { return m_faces[face - 1]; }

    void setHandler(Handler handler) { m_handler = std::move(handler); }
    virtual void activate();
    bool isEnabled() const { return m_enabled; }
    virtual void setEnabled(bool enabled);
    bool isSelected() const { return m_selected; }
    virtual void setSelected(bool selected);

    // "Not now" has one look: the button and all that stands on it are drawn grey. One that isn't ready
    // can still be pressed, to say what is missing.
    void setReady(bool ready) { m_ready = ready; }
    void setDullsWhenDisabled(bool dulls) { m_dullsWhenDisabled = dulls; }
    bool isDull() const { return !m_ready || (!m_enabled && m_dullsWhenDisabled); }

    // Also on words of its own that hang over its edge.
    bool isInside(Vec2 inWorld) const override;
    using Node::isInside;

    void setOpacity(int opacity) override;
    void setColor(Color color) override;
    void visit(Canvas& canvas) const override;

private:
    void showFace();

    Ref<Node> m_faces[3];
    Handler m_handler;
    bool m_enabled = true;
    bool m_selected = false;
    bool m_ready = true;
    bool m_dullsWhenDisabled = false;
};

// Holds the enabled item under the finger, if it can be seen; letting go on it activates it. Made in code
// it stands in the middle of the stage until it is moved.
class Menu : public Layer {
public:
    Menu();

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch& touch) override;
    void onExit() override;
    bool stopsTouchAt(Vec2 inWorld) const override;

protected:
    MenuItem* itemAt(Vec2 inWorld) const;
    void select(MenuItem* item);

private:
    Weak<MenuItem> m_selected;
    bool m_tracking = false;
};

// A button by itself, outside any menu.
class ControlButton : public MenuItem {
public:
    explicit ControlButton(Ref<Node> normal = nullptr);

    bool touchBegan(Touch& touch) override;
    void touchMoved(Touch& touch) override { setSelected(isInside(touch)); }
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override { setSelected(false); }
};
