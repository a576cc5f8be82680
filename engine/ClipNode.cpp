/*
 * Limits what a subtree may paint. The limit is set in the node's own space, that space is left
 * again so that Node::visit() starts from the parent's, and the limit is lifted once the children
 * are drawn.
 */
#include "engine/ClipNode.h"

#include "engine/Layer.h"
#include "engine/Sprite.h"

void ClipRect::visit(Canvas& canvas) const {
    if (!isVisible()) return;
    const Transform outer = canvas.enter(toParent());
    canvas.clip({0, 0, size().width, size().height});
    canvas.leave(outer);
    Node::visit(canvas);
    canvas.unclip();
}

const Rect* ClipRect::clip(Rect& world) const {
    world = worldBox();
    return &world;
}

bool ClipNode::isPlainRect() const {
    // Children of the stencil could reach beyond its box, and a turn of any node above would tilt
    // the box.
    if (m_inverted || m_stencil->childCount() > 0 || !m_stencil->toParent().isUpright() ||
        !toWorld().isUpright())
        return false;
    const auto* sprite = dynamic_cast<const Sprite*>(m_stencil.get());
    return dynamic_cast<const ColorLayer*>(m_stencil.get()) ||
           (sprite && sprite->picture() && sprite->picture()->isOpaque());
}

void ClipNode::visit(Canvas& canvas) const {
    if (!isVisible() || !m_stencil) return;
    const Transform outer = canvas.enter(toParent());
    const bool plain = isPlainRect();
    if (plain)
        canvas.clip(m_stencil->box());
    else
        canvas.mask(*m_stencil, m_threshold, m_inverted);
    canvas.leave(outer);
    Node::visit(canvas);
    if (plain)
        canvas.unclip();
    else
        canvas.unmask();
}

const Rect* ClipNode::clip(Rect& world) const {
    // Inverted, what is shown has no bounds of its own.
    if (!m_stencil || m_inverted) return nullptr;
    world = toWorld() * m_stencil->box();
    return &world;
}
