#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/input/Touch.h"

// What a guided step points at.
struct UITutorialTarget {
    Weak<Node> node;
    bool clickable = false;  // A touch inside is meant for the widget underneath.
    Ref<Node> spotlight;     // A ring or frame, given the size of the hole in the shade.
    Ref<Node> indicator;     // A finger or an arrow beside it.
    bool isRound = false;    // The spotlight.
    int direction = 0;       // Where the indicator sits, from 0 to 9.
    Rect rect;               // In the world, from the moment the step is shown; empty: it wasn't there.

    static UITutorialTarget create(Node* widget, bool clickable) {
        return {.node = widget, .clickable = clickable};
    }
    void setSpotlight(Ref<Node> ring) { spotlight = ring; }
    void setIndicator(Ref<Node> pointer, int where) { indicator = pointer, direction = where; }
};

// Leads the player through a step: darkens the stage, leaves holes over the targets and decides which
// touches reach the game. One at a time stands on the director's overlay and survives changes of the page.
// It knows no steps; whoever shows one destroys it when the player has done what was asked. What is added to
// it, such as who speaks, stands above the shade.
class UITutorial : public Layer {
public:
    static UITutorial* instance();

    void show(double delay = 0);
    // Still attached afterwards, and blocking what it blocked, until it is destroyed.
    void hide(double duration);
    // Also makes way for a new one at once; this one may go on fading.
    void destroy(double duration);

    void setTarget(UITutorialTarget target) { m_targets = {std::move(target)}; }
    void addTarget(UITutorialTarget target) { m_targets.push_back(std::move(target)); }
    // True: only clickable targets can be touched. False: they alone can't.
    void setBlock(bool block) { m_block = block; }
    void setShade(bool shade) { m_shade = shade; }

    // Once it has appeared, when its targets have their places.
    void whenShown(std::function<void()> then) { m_whenShown = std::move(then); }
    // What it points at; nothing before it has appeared and once it fades.
    std::vector<UITutorialTarget> shownTargets() const { return m_shown ? m_targets : decltype(m_targets)(); }

    bool touchBegan(Touch& touch) override { return takes(touch.place()); }
    bool stopsTouchAt(Vec2 inWorld) const override { return takes(inWorld); }
    bool liftsTouches() const override { return true; }

    UITutorial();

private:
    bool takes(Vec2 place) const;
    void appear();
    void lay();
    static void placeSpotlight(UITutorialTarget& target);
    Ref<Shape> holes(const UITutorialTarget* except = nullptr) const;
    Ref<Node> ringOf(const UITutorialTarget& target) const;
    void placeIndicator(UITutorialTarget& target);

    std::vector<UITutorialTarget> m_targets;
    std::function<void()> m_whenShown;
    Ref<Node> m_container;
    Ref<ColorLayer> m_shadeLayer;
    bool m_shown = false;
    bool m_hiding = false;
    bool m_destroyPending = false;
    bool m_block = true;
    bool m_shade = false;
};
