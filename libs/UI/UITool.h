#pragma once

#include <functional>
#include <string>

#include "engine/Geometry.h"
#include "engine/Node.h"
#include "engine/time/Action.h"

class ClipNode;
class Sprite;

// Operations on a node and all that is below it, first the node, then its children in order.
class UITool {
public:
    static void walk(Node& node, const std::function<void(Node&)>& visit);
    static void setColorWith(Node* node, Color color);
    static void setOpacityWith(Node* node, int opacity);
    static void setOpacityFactor(Node* node, float factor);
    // To the opacity times each node's factor.
    static void fadeToWith(Node* node, double seconds, int opacity, double delay = 0);
    static void fadeInWith(Node* node, double seconds, double delay = 0) {
        fadeToWith(node, seconds, 255, delay);
    }
    static void fadeOutWith(Node* node, double seconds);
    // From nothing; and to nothing, after which it is hidden.
    static void appearWith(Node* node, double seconds);
    static void disappearWith(Node* node, double seconds);
    // Each descendant runs a copy of its own.
    static void runActionWith(Node* node, Ref<Action> action);
    static void stopAllActionsWith(Node* node);

    // Of a picture or an animated figure; setShade(Shade::Normal) takes either back.
    static void addGray(Node* node);   // It loses its colours.
    static void addWhite(Node* node);  // It lights up as a white shape.

    // Shows of `content` what lies under `stencil`.
    static Ref<ClipNode> clippingNode(Ref<Node> content, Ref<Node> stencil);
    // Labels and sprites as they look, everything else as a plain node.
    static Ref<Node> copyNode(const Node* node);
    static Ref<Node> copyNodeSingle(const Node& node);

    // Pieces of a sprite's picture; places and sizes are shares of it. The band of the first moves `slant`
    // pixels to the left with every row; the corners of the second are rounded by `radius` pixels.
    static Ref<Sprite> createRhomboidSprite(const Sprite& sprite, float x, float width, float y, float height,
                                            float slant);
    static Ref<Sprite> createSubSprite(const Sprite& sprite, float x, float width, float y, float height,
                                       float radius);

    // One half of the picture and a little more, which fades where the other goes on.
    static Ref<Sprite> createSoftHalf(const Sprite& sprite, bool left);

    // The running scene with a picture over it, as a file in the writable folder; its path, or "".
    static std::string screenshot(const std::string& overlayImage);
};
