#pragma once

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

class Action;
class Canvas;
class Touch;

// A place in the tree of what is shown. Plain nodes draw nothing and carry others; pictures, labels
// and widgets derive from this. y grows upwards, angles are clockwise, an anchor is a share of the size.
//
// Opacity and colour belong to this node alone: the tree below keeps its own.
class Node : public Object {
public:
    static constexpr int NoTag = -1;

    Node() = default;
    ~Node() override;

    // --- Place and look
    Vec2 position() const { return m_position; }
    virtual void setPosition(Vec2 position) { m_position = position, m_moved = true; }
    void setPosition(float x, float y) { setPosition(Vec2{x, y}); }
    float scaleX() const { return m_scale.x; }
    float scaleY() const { return m_scale.y; }
    void setScale(float scale) { setScale(scale, scale); }
    virtual void setScale(float x, float y) { m_scale = {x, y}, m_moved = true; }
    float rotation() const { return m_rotation; }
    void setRotation(float degrees) { m_rotation = degrees, m_moved = true; }
    Vec2 skew() const { return m_skew; }
    void setSkew(Vec2 degrees) { m_skew = degrees, m_moved = true; }
    Vec2 anchor() const { return m_anchor; }
    virtual void setAnchor(Vec2 share) { m_anchor = share, m_moved = true; }
    // Whether the anchor, or else the lower left corner, stands at the position.
    bool isPlacedByAnchor() const { return m_placedByAnchor; }
    void setPlacedByAnchor(bool placed) { m_placedByAnchor = placed, m_moved = true; }
    Size size() const { return m_size; }
    virtual void setSize(Size size) { m_size = size, m_moved = true; }
    // The upright rectangle that the scaled, turned node takes in its parent.
    Rect box() const { return toParent() * Rect{0, 0, m_size.width, m_size.height}; }
    Size boxSize() const { return {m_size.width * std::abs(m_scale.x), m_size.height * std::abs(m_scale.y)}; }

    bool isVisible() const { return m_visible; }
    virtual void setVisible(bool visible) { m_visible = visible; }
    // Also no parent is hidden.
    bool isVisibleInTree() const;
    int opacity() const { return m_opacity; }
    virtual void setOpacity(int opacity) {
        m_opacity = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
    }
    Color color() const { return m_color; }
    virtual void setColor(Color color) { m_color = color; }
    // What fades of a whole tree multiply their target by.
    float opacityFactor() const { return m_opacityFactor; }
    void setOpacityFactor(float factor) { m_opacityFactor = factor; }

    // --- Tree
    // A child that has a parent moves over with its state and all that runs on it.
    void addChild(Ref<Node> child) { addChild(child, child ? child->m_z : 0); }
    void addChild(Ref<Node> child, int z) { addChild(child, z, child ? child->m_tag : NoTag); }
    virtual void addChild(Ref<Node> child, int z, int tag);
    // Ends what runs on the whole tree below; detach() leaves it resting.
    void removeFromParent();
    Ref<Node> detach();
    void removeChild(Node* child);
    void removeChild(int tag) { removeChild(child(tag)); }
    virtual void removeAllChildren();

    Node* parent() const { return m_parent; }
    const std::vector<Ref<Node>>& children() const;  // From back to front.
    int childCount() const { return static_cast<int>(m_children.size()); }
    Node* child(int tag) const;
    // Down a path of tags; null as soon as a step is missing. See also At.h.
    Node* child(std::initializer_list<int> path) const;
    template <class T>
    T* childAs(int tag) const {
        return dynamic_cast<T*>(child(tag));
    }
    bool isBelow(const Node& ancestor) const;

    int tag() const { return m_tag; }
    void setTag(int tag) { m_tag = tag; }
    int z() const { return m_z; }
    void setZ(int z);

    // --- Time; see Scheduler.h and Actions.h. All of it rests while the node is off the stage.
    Action* run(Ref<Action> action);
    void stop(Action* action);
    void stopByTag(int tag);
    void stopActions();
    bool isActing() const;
    void every(double seconds, std::string name, std::function<void()> function);
    void everyFrame(std::string name, std::function<void(double seconds)> function);
    void once(double seconds, std::string name, std::function<void()> function);
    void nextFrame(std::string name, std::function<void()> function) {
        once(0, std::move(name), std::move(function));
    }
    void stopTimer(std::string_view name);
    void stopTimers();
    // Also all that is below.
    void setPaused(bool paused);
    bool isPaused() const { return m_paused; }
    // Here and below seconds are real, however fast the stage runs: for what the player has to read.
    void keepRealTime();

    // --- Stage
    bool isOnStage() const { return m_onStage; }
    // On the stage, and neither this node nor one above is paused.
    bool isActive() const { return m_active; }
    // Was on the stage, and no scene of the stack nor the overlay holds it any more. One that lies under a
    // pushed scene isn't gone, nor one that was never shown.
    bool isGone() const;
    // The clock, the stage's or the real one, less the time in which this node rested: what runs on it goes
    // by this one.
    double ownTime() const;
    // The stage's time at that moment of the node's own, while it is active.
    double stageTimeAt(double ownTime) const;

    // --- Places
    Transform toParent() const;
    Transform toWorld() const;
    Vec2 toWorld(Vec2 inNode) const { return toWorld() * inNode; }
    Vec2 fromWorld(Vec2 inWorld) const { return toWorld().inverse() * inWorld; }
    Rect worldBox() const { return toWorld() * Rect{0, 0, m_size.width, m_size.height}; }
    // On the part of this node that no parent clips away.
    virtual bool isInside(Vec2 inWorld) const;
    bool isInside(const Touch& touch) const;

    // --- Touch. Lower priorities are asked first; of equal ones what is drawn on top. What stands on a
    // node that lifts touches is asked no later than that node, or a dialog would bury its own buttons.
    bool isTouchEnabled() const { return m_touchEnabled; }
    void setTouchEnabled(bool enabled);  // False cancels the touches that it holds.
    int touchPriority() const { return m_touchPriority; }
    void setTouchPriority(int priority) { m_touchPriority = priority; }
    // The priority that counts, with all that it stands on.
    int touchLevel() const;
    virtual bool liftsTouches() const { return false; }
    bool swallowsTouches() const { return m_swallowsTouches; }
    void setSwallowsTouches(bool swallows) { m_swallowsTouches = swallows; }
    // "Is this touch mine?" What follows goes to whoever said yes.
    virtual bool touchBegan(Touch&) { return false; }
    virtual void touchMoved(Touch&) {}
    virtual void touchEnded(Touch&) {}
    virtual void touchCancelled(Touch& touch) { touchEnded(touch); }

    // --- What the owner keeps here, and how the node is known to scripts, logs and other rooms.
    struct Notes {
        std::string text;
        int number = 0;
        Ref<Object> object;
        std::string member;     // Name in the scene file.
        std::string className;  // Custom class of the scene file.
        std::string file;       // Scene file whose root this is.
    };
    Notes& notes();
    const Notes& notes() const;

    // Called by the stage; an override calls its parent class.
    virtual void onEnter() {}          // Its children are on the stage already.
    virtual void onEnterFinished() {}  // The entry transition is over, or there was none.
    virtual void onExit() {}           // Also when another scene is pushed over it.
    // It has left for good, and no longer stands in `parent`; null: that has gone as well.
    virtual void onGone(Node* /*parent*/) {}
    virtual void draw(Canvas&) const {}  // This node's own picture, in its own space.
    // Draws this node and its children; clips and the like wrap it.
    virtual void visit(Canvas& canvas) const;
    // The picture of the node that a finger, or a script looking for it, would see.
    virtual std::string shownText() const { return {}; }
    // Would a touch at this place of the world end here? For scripted runs that wait for a free way.
    virtual bool stopsTouchAt(Vec2 inWorld) const;
    // The part of the world that this node lets its children be seen in; null: no limit.
    virtual const Rect* clip(Rect&) const { return nullptr; }

private:
    friend class Director;

    void enter();
    void finishEntering();
    void exit();
    void end(Node* parent);
    void followTimeOfParent();
    double clock() const;
    void sortChildren() const;

    Vec2 m_position;
    Vec2 m_scale{1, 1};
    Vec2 m_skew;
    Vec2 m_anchor;
    Size m_size;
    float m_rotation = 0;
    float m_opacityFactor = 1;
    mutable Transform m_toParent;
    Color m_color;
    std::uint8_t m_opacity = 255;
    bool m_visible = true;
    bool m_placedByAnchor = true;
    mutable bool m_moved = true;

    bool m_onStage = false;
    bool m_heardEnter = false;  // Only then it hears of its exit.
    bool m_entered = false;     // Its entry was finished.
    bool m_wasShown = false;
    bool m_isPresent = false;  // It entered, and has not gone since.
    bool m_paused = false;
    bool m_active = false;
    bool m_keepsRealTime = false;
    bool m_isInRealTime = false;  // This one or one above keeps it.
    bool m_touchEnabled = false;
    bool m_swallowsTouches = false;
    mutable bool m_unsorted = false;
    int m_touchPriority = 0;
    int m_tag = NoTag;
    int m_z = 0;
    double m_behindClock = 0;  // While it is active.
    double m_ownTime = 0;      // While it rests.
    Node* m_parent = nullptr;
    mutable std::vector<Ref<Node>> m_children;
    std::unique_ptr<Notes> m_notes;
};
