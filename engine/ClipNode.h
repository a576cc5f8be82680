#pragma once

#include "engine/Node.h"

// Shows its children only inside its own rectangle. Clips lie in each other.
class ClipRect : public Node {
public:
    explicit ClipRect(Size size = {}) { setSize(size); }

    void visit(Canvas& canvas) const override;
    const Rect* clip(Rect& world) const override;
};

// Shows its children only where its stencil is, or only where it is not. Of a picture what is more opaque
// than the threshold (0 to 1) counts. A stencil that fills an upright rectangle costs no more than ClipRect.
class ClipNode : public Node {
public:
    explicit ClipNode(Ref<Node> stencil = nullptr) : m_stencil(stencil) {}

    Node* stencil() const { return m_stencil; }
    void setInverted(bool inverted) { m_inverted = inverted; }
    void setThreshold(float threshold) { m_threshold = threshold; }

    void visit(Canvas& canvas) const override;
    const Rect* clip(Rect& world) const override;

private:
    bool isPlainRect() const;

    Ref<Node> m_stencil;
    float m_threshold = 0;
    bool m_inverted = false;
};
