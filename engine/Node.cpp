/*
 * Keeps the tree of nodes and passes entering, leaving, time, places and drawing down through it.
 * A child goes on the stage with its parent, and its clock and activity follow from the parent's.
 * Handlers may change the tree while it is being walked, so the walks that call them go over
 * copies of the child list, hold the node by a Ref and check the parent again. Actions, timers and
 * touches live with the director; the node only forwards to it.
 */
#include "engine/Node.h"

#include <algorithm>

#include "engine/Director.h"
#include "engine/core/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/input/Touch.h"
#include "engine/time/Action.h"

namespace {
constexpr float RadiansPerDegree = 3.14159265358979f / 180;
}

Node::~Node() {
    // Others may still hold a child, and its plain pointer to this node would dangle.
    for (const auto& child : m_children) child->m_parent = nullptr;
}

bool Node::isVisibleInTree() const {
    for (const Node* node = this; node; node = node->m_parent)
        if (!node->m_visible) return false;
    return true;
}

// --- Tree

void Node::addChild(Ref<Node> child, int z, int tag) {
    // A loop in the tree would make every walk up the parents endless.
    if (!child || child.get() == this || isBelow(*child)) {
        logError("A node can't be added: it is %s", child ? "its own ancestor" : "null");
        return;
    }
    // Exit comes first, while the old parent is still set, so that onExit() can reach it. Between
    // two parents on the stage the child neither exits nor enters; only its time is adjusted
    // below.
    if (child->m_onStage && !m_onStage) child->exit();
    if (child->m_parent) std::erase(child->m_parent->m_children, child);
    child->m_parent = this;
    child->m_z = z;
    child->m_tag = tag;
    // Comparing with the last child is enough: a sorted list stays sorted when nothing smaller is
    // appended. Sorting itself waits until children() is asked.
    m_unsorted = m_unsorted || (!m_children.empty() && m_children.back()->m_z > z);
    m_children.push_back(child);
    if (m_onStage && !child->m_onStage) {
        child->enter();
        // A parent that has not finished entering will reach this child in its own
        // finishEntering(). The child's onEnter() may also have moved it elsewhere.
        if (m_entered && child->m_parent == this) child->finishEntering();
    } else {
        child->followTimeOfParent();
    }
}

Ref<Node> Node::detach() {
    const Ref<Node> self(this);
    if (!m_parent) return self;
    Director::instance().keepUntilFrameEnds(self);
    if (m_onStage) exit();
    if (!m_parent) return self;  // Its own exit took it away.
    // The link is cut on both sides only after exit(), so the node still knows its parent in
    // onExit().
    Node* parent = std::exchange(m_parent, nullptr);
    std::erase(parent->m_children, self);
    return self;
}

void Node::removeFromParent() {
    // The parent is taken first because detach() clears it, and onGone() is to be told of it.
    // Holding both keeps them alive until the handlers have returned.
    const Ref<Node> parent(m_parent), self = detach();
    end(parent);
}

void Node::removeChild(Node* child) {
    if (child && child->m_parent == this) child->removeFromParent();
}

void Node::removeAllChildren() {
    // Each removal shortens the real list and may call handlers that change it further, hence the
    // copy.
    const std::vector<Ref<Node>> children = m_children;
    for (const auto& child : children) removeChild(child);
}

void Node::end(Node* parent) {
    Scheduler& scheduler = Director::instance().scheduler();
    scheduler.stopActions(*this);
    scheduler.stopTimers(*this);
    const std::vector<Ref<Node>> children = m_children;
    // Children stay attached to this node and hear of the end before it does. They get null
    // because their parent has gone with them.
    for (const auto& child : children) child->end(nullptr);
    // The exchange lets onGone() be heard once for each stay, and not at all by a node that never
    // entered.
    if (std::exchange(m_isPresent, false)) onGone(parent);
}

void Node::sortChildren() const {
    // Stable, so children of equal z keep the order in which they were added or last given a z.
    std::stable_sort(m_children.begin(), m_children.end(),
                     [](const Ref<Node>& a, const Ref<Node>& b) { return a->m_z < b->m_z; });
    m_unsorted = false;
}

const std::vector<Ref<Node>>& Node::children() const {
    if (m_unsorted) sortChildren();
    return m_children;
}

Node* Node::child(int tag) const {
    for (const auto& child : children())
        if (child->m_tag == tag) return child;
    return nullptr;
}

Node* Node::child(std::initializer_list<int> path) const {
    // An empty path therefore returns this node itself.
    const Node* node = this;
    for (const int tag : path)
        if (node) node = node->child(tag);
    return const_cast<Node*>(node);
}

bool Node::isBelow(const Node& ancestor) const {
    for (const Node* node = m_parent; node; node = node->m_parent)
        if (node == &ancestor) return true;
    return false;
}

void Node::setZ(int z) {
    m_z = z;
    if (!m_parent) return;
    // Of equal ones the latest set is in front.
    auto& siblings = m_parent->m_children;
    const auto self = std::find(siblings.begin(), siblings.end(), this);
    // Moves this node to the end, and the stable sort then leaves it behind its equals in the
    // list. With A, B, C all at 0, A.setZ(0) gives B, C, A.
    std::rotate(self, self + 1, siblings.end());
    m_parent->m_unsorted = true;
}

// --- Time

Action* Node::run(Ref<Action> action) {
    Director::instance().scheduler().run(*this, action);
    return action;
}

void Node::stop(Action* action) {
    if (action) Director::instance().scheduler().stopAction(*this, *action);
}

void Node::stopByTag(int tag) { Director::instance().scheduler().stopActionsByTag(*this, tag); }
void Node::stopActions() { Director::instance().scheduler().stopActions(*this); }
bool Node::isActing() const { return Director::instance().scheduler().isActing(*this); }

void Node::every(double seconds, std::string name, std::function<void()> function) {
    Director::instance().scheduler().start(*this, {.name = std::move(name), .interval = seconds},
                                           [function = std::move(function)](double) { function(); });
}

void Node::everyFrame(std::string name, std::function<void(double)> function) {
    Director::instance().scheduler().start(*this, {.name = std::move(name)}, std::move(function));
}

void Node::once(double seconds, std::string name, std::function<void()> function) {
    Director::instance().scheduler().start(
        *this, {.name = std::move(name), .times = 1, .first = std::max(0.0, seconds)},
        [function = std::move(function)](double) { function(); });
}

void Node::stopTimer(std::string_view name) { Director::instance().scheduler().stop(*this, name); }
void Node::stopTimers() { Director::instance().scheduler().stopTimers(*this); }

void Node::setPaused(bool paused) {
    m_paused = paused;
    followTimeOfParent();
}

void Node::keepRealTime() {
    m_keepsRealTime = true;
    followTimeOfParent();
}

void Node::followTimeOfParent() {
    const bool active = m_onStage && !m_paused && (!m_parent || m_parent->m_active);
    const bool real = m_keepsRealTime || (m_parent && m_parent->m_isInRealTime);
    // Children depend on no more of this node than these two values, so when both stay the same
    // the walk down can stop.
    if (active == m_active && real == m_isInRealTime) return;
    // The order matters: ownTime() has to read the old state, and clock() below the new one. A
    // node paused at clock 20 with own time 5 and resumed at 30 gets 30 - 5 = 25 behind, so its
    // own time goes on from 5.
    m_ownTime = ownTime();
    m_active = active;
    m_isInRealTime = real;
    m_behindClock = clock() - m_ownTime;
    for (const auto& child : m_children) child->followTimeOfParent();
}

double Node::clock() const {
    const Scheduler& scheduler = Director::instance().scheduler();
    return m_isInRealTime ? scheduler.realNow() : scheduler.now();
}

double Node::ownTime() const { return m_active ? clock() - m_behindClock : m_ownTime; }

double Node::stageTimeAt(double ownTime) const {
    const double time = ownTime + m_behindClock;
    return m_isInRealTime ? Director::instance().scheduler().stageTimeAt(time) : time;
}

// --- Stage

void Node::enter() {
    if (m_onStage) return;
    const Ref<Node> self(this);
    // Set before any handler runs, so a nested enter() returns at once and children see this node
    // on the stage.
    m_onStage = m_wasShown = m_isPresent = true;
    followTimeOfParent();
    const std::vector<Ref<Node>> children = this->children();
    for (const auto& child : children)
        if (m_onStage && child->m_parent == this) child->enter();
    // A child may have taken it off the stage, or even off and on again.
    if (m_onStage && !std::exchange(m_heardEnter, true)) onEnter();
}

void Node::finishEntering() {
    // Each node finishes once for each stay; a child added and finished meanwhile by a handler is
    // passed over here.
    if (!m_onStage || m_entered) return;
    const Ref<Node> self(this);
    m_entered = true;
    onEnterFinished();
    const std::vector<Ref<Node>> children = this->children();
    for (const auto& child : children)
        if (child->m_parent == this) child->finishEntering();
}

void Node::exit() {
    if (!m_onStage) return;
    const Ref<Node> self(this);
    // Cleared first, so a nested exit() does nothing. The node hears of its exit before its
    // children do, the reverse of entering.
    m_onStage = false;
    m_entered = false;
    followTimeOfParent();
    Director::instance().touches().release(*this);
    // A node taken off the stage before its own onEnter() was called hears no onExit() either, so
    // the two come in pairs.
    if (std::exchange(m_heardEnter, false)) onExit();
    const std::vector<Ref<Node>> children = m_children;
    for (const auto& child : children)
        if (child->m_parent == this) child->exit();
}

bool Node::isGone() const {
    const Node* root = this;
    while (root->m_parent) root = root->m_parent;
    return m_wasShown && !Director::instance().holds(*root);
}

// --- Places

Transform Node::toParent() const {
    if (!m_moved) return m_toParent;
    m_moved = false;
    // The anchor is the point that turning and scaling leave in place. With size 100 x 40, anchor
    // {0.5, 0.5}, scale 2, position 0 and placing by the corner, the pivot is (50, 20) and tx = 50
    // - 2 * 50 = -50: the node grows around its middle.
    const Vec2 pivot = m_size.at(m_anchor);
    Transform t;
    if (m_rotation != 0) {
        // Negated because angles here are clockwise, while sine and cosine turn the other way with
        // y upwards.
        const float angle = -m_rotation * RadiansPerDegree;
        const float sine = std::sin(angle), cosine = std::cos(angle);
        t = {cosine, sine, -sine, cosine, 0, 0};
    }
    if (m_skew.x != 0 || m_skew.y != 0)
        t = t * Transform{
                    1, std::tan(m_skew.y * RadiansPerDegree), std::tan(m_skew.x * RadiansPerDegree), 1, 0, 0};
    t.a *= m_scale.x, t.b *= m_scale.x, t.c *= m_scale.y, t.d *= m_scale.y;
    const Vec2 place = m_placedByAnchor ? m_position : m_position + pivot;
    t.tx = place.x - t.a * pivot.x - t.c * pivot.y;
    t.ty = place.y - t.b * pivot.x - t.d * pivot.y;
    return m_toParent = t;
}

Transform Node::toWorld() const {
    Transform t = toParent();
    // Each parent is multiplied from the left, so a point goes through the node's own transform
    // first and the root's last.
    for (const Node* node = m_parent; node; node = node->m_parent) t = node->toParent() * t;
    return t;
}

bool Node::isInside(Vec2 inWorld) const {
    if (!Rect{0, 0, m_size.width, m_size.height}.contains(fromWorld(inWorld))) return false;
    Rect box;
    for (const Node* node = m_parent; node; node = node->m_parent)
        if (const Rect* seen = node->clip(box); seen && !seen->contains(inWorld)) return false;
    return true;
}

bool Node::isInside(const Touch& touch) const { return isInside(touch.place()); }

// --- Touch

void Node::setTouchEnabled(bool enabled) {
    if (std::exchange(m_touchEnabled, enabled) && !enabled && m_onStage)
        Director::instance().touches().cancelFor(*this);
}

// With the button at 0 on a lifting dialog at -10 the result is -10; a button at -20 keeps its
// -20.
int Node::touchLevel() const {
    int level = m_touchPriority;
    for (const Node* node = m_parent; node; node = node->m_parent)
        if (node->liftsTouches()) level = std::min(level, node->m_touchPriority);
    return level;
}

bool Node::stopsTouchAt(Vec2 inWorld) const {
    return m_touchEnabled && m_swallowsTouches && isVisibleInTree() && worldBox().contains(inWorld);
}

Node::Notes& Node::notes() {
    if (!m_notes) m_notes = std::make_unique<Notes>();
    return *m_notes;
}

const Node::Notes& Node::notes() const {
    // One shared empty object answers for nodes without notes, so reading never allocates.
    static const Notes none;
    return m_notes ? *m_notes : none;
}

void Node::visit(Canvas& canvas) const {
    if (!m_visible) return;
    // Returns the transform to hand back to leave(). Hidden nodes return before it, which keeps
    // the two calls paired.
    const Transform outer = canvas.enter(toParent());
    const auto& below = children();
    // The children are sorted by z, so one index serves both loops: those below 0 are drawn behind
    // this node's own picture, the rest over it.
    std::size_t i = 0;
    while (i < below.size() && below[i]->m_z < 0) below[i++]->visit(canvas);
    draw(canvas);
    while (i < below.size()) below[i++]->visit(canvas);
    canvas.leave(outer);
}
