/*
 * Gives a whole tree of nodes a look or an action, and makes new nodes and pictures out of
 * existing ones. Colours, opacities, fades and actions reach the tree through walk(), and a null
 * node is passed over. A piece of a picture is either drawn at once or described by a recipe that
 * wraps the recipe of its source; createSoftHalf() wraps that of createSubSprite() once more.
 * appearWith() and disappearWith() share one named timer, so that a node on its way out can be
 * called back.
 */
#include "libs/UI/UITool.h"

#include <algorithm>
#include <cmath>

#include "engine/ClipNode.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"

namespace {
constexpr const char* Disappearance = "disappearance";
}

void UITool::walk(Node& node, const std::function<void(Node&)>& visit) {
    visit(node);
    // A copy, so that the loop holds even if a visit adds or removes children; its references keep
    // each child alive until its turn.
    const std::vector<Ref<Node>> children = node.children();
    for (const auto& child : children) walk(*child, visit);
}

void UITool::setColorWith(Node* node, Color color) {
    if (node) walk(*node, [&](Node& each) { each.setColor(color); });
}

void UITool::setOpacityWith(Node* node, int opacity) {
    if (node) walk(*node, [&](Node& each) { each.setOpacity(opacity); });
}

void UITool::setOpacityFactor(Node* node, float factor) {
    if (node) walk(*node, [&](Node& each) { each.setOpacityFactor(factor); });
}

void UITool::fadeToWith(Node* node, double seconds, int opacity, double delay) {
    if (!node) return;
    walk(*node, [&](Node& each) {
        // Each node needs an action of its own, because the target depends on its factor: opacity
        // 255 with a factor of 0.5 gives 127. The mask keeps the result within one byte.
        const int target = static_cast<int>(static_cast<float>(opacity) * each.opacityFactor()) & 255;
        const Ref<Action> fade = act::fadeTo(seconds, target);
        each.run(delay > 0 ? act::sequence({act::wait(delay), fade}) : fade);
    });
}

void UITool::fadeOutWith(Node* node, double seconds) { runActionWith(node, act::fadeOut(seconds)); }

void UITool::appearWith(Node* node, double seconds) {
    if (!node) return;
    node->stopTimer(Disappearance);  // It may only just be going.
    node->setVisible(true);
    setOpacityWith(node, 0);
    fadeInWith(node, seconds);
}

void UITool::disappearWith(Node* node, double seconds) {
    if (!node) return;
    fadeOutWith(node, seconds);
    // Hiding waits until the fade is over. The name lets appearWith() stop it in the meantime.
    node->once(seconds, Disappearance, [node] { node->setVisible(false); });
}

void UITool::runActionWith(Node* node, Ref<Action> action) {
    if (node) walk(*node, [&](Node& each) { each.run(&each == node ? action : action->copy()); });
}

void UITool::stopAllActionsWith(Node* node) {
    if (node) walk(*node, [](Node& each) { each.stopActions(); });
}

void UITool::addGray(Node* node) {
    // Changes the node alone, not its children. Null, or a node of another kind, fails the cast
    // and is left as it is.
    if (auto* shown = dynamic_cast<PictureNode*>(node)) shown->setShade(Shade::Grey);
}

void UITool::addWhite(Node* node) {
    auto* shown = dynamic_cast<PictureNode*>(node);
    if (!shown) return;
    shown->setShade(Shade::White);
    shown->setBlend(LightBlend);
}

Ref<ClipNode> UITool::clippingNode(Ref<Node> content, Ref<Node> stencil) {
    const Size seen = stencil->box().size(), whole = content->box().size();
    // The stencil's lower left corner, measured from that of the content. A stencil of 20 x 10 at
    // (50, 40), anchored in its middle, has its corner at (40, 35).
    const Vec2 corner = stencil->position() - seen.at(stencil->anchor());
    content->setPlacedByAnchor(true);
    // Anchoring the content at that corner and placing it at 0 brings the corner to the clip's
    // origin, where the stencil is put as well. For content of 200 x 100 the anchor is (0.2,
    // 0.35). An empty side would divide by zero, so it gets 0.
    content->setAnchor(
        {whole.width > 0 ? corner.x / whole.width : 0, whole.height > 0 ? corner.y / whole.height : 0});
    content->setPosition(0, 0);
    stencil->setPlacedByAnchor(true);
    stencil->setAnchor({0, 0});
    stencil->setPosition(0, 0);
    Ref<ClipNode> clip = make<ClipNode>(stencil);
    clip->addChild(content);
    clip->setSize(seen);
    return clip;
}

Ref<Node> UITool::copyNodeSingle(const Node& node) {
    Ref<Node> copy;
    if (const auto* label = dynamic_cast<const Label*>(&node)) {
        copy = make<Label>(label->text(), label->style());
    } else if (const auto* sprite = dynamic_cast<const Sprite*>(&node)) {
        copy = make<Sprite>(sprite->picture());
    } else {
        copy = make<Node>();
        copy->setSize(node.size());
    }
    copy->setColor(node.color());
    copy->setOpacity(node.opacity());
    copy->setAnchor(node.anchor());
    copy->setPlacedByAnchor(node.isPlacedByAnchor());
    copy->setPosition(node.position());
    copy->setVisible(node.isVisible());
    copy->setScale(node.scaleX(), node.scaleY());
    copy->setZ(node.z());
    copy->setTag(node.tag());
    return copy;
}

Ref<Node> UITool::copyNode(const Node* node) {
    if (!node) return nullptr;
    Ref<Node> copy = copyNodeSingle(*node);
    // The children are copied in their order, each with its whole subtree.
    for (const auto& child : node->children()) copy->addChild(copyNode(child));
    return copy;
}

namespace {

// A share of a length in whole pixels, kept inside it.
int pixels(float share, int length) {
    // The fraction is dropped: half of 101 is 50. A share below 0 gives 0, one above 1 the whole
    // length.
    return std::clamp(static_cast<int>(share * static_cast<float>(length)), 0, length);
}

// How much of a pixel lies inside a corner that is rounded by `radius`, at a distance from the circle's
// middle.
float coverage(float radius, float distance) { return std::clamp(radius - distance + 0.5f, 0.f, 1.f); }

// Scales the four bytes alike, so colour and alpha fade together whatever their order. The share
// must lie between 0 and 1, as a larger one could spill into the next byte.
void fadePixel(std::uint32_t& pixel, float share) {
    std::uint32_t faded = 0;
    for (int shift = 0; shift < 32; shift += 8)
        faded |= static_cast<std::uint32_t>(static_cast<float>(pixel >> shift & 255) * share) << shift;
    pixel = faded;
}

Image rounded(Image piece, float radius) {
    const float w = static_cast<float>(piece.width), h = static_cast<float>(piece.height);
    // A radius of 1 or less, or one that reaches half a side, leaves the corners square. This also
    // keeps the lower bound of the clamps below from passing the upper one.
    if (!(radius > 1 && radius < w / 2 && radius < h / 2)) return piece;
    for (int row = 0; row < piece.height; ++row) {
        for (int column = 0; column < piece.width; ++column) {
            const Vec2 at{static_cast<float>(column) + 0.5f, static_cast<float>(row) + 0.5f};
            // The nearest point of the inner rectangle that the corner circles have their middles
            // on. With radius 10, the pixel (2, 3) has its middle at (2.5, 3.5) and the circle at
            // (10, 10); the distance is 9.92, so 0.58 of it remains.
            const Vec2 middle{std::clamp(at.x, radius, w - radius), std::clamp(at.y, radius, h - radius)};
            if (middle.x == at.x || middle.y == at.y) continue;  // Not in a corner.
            fadePixel(piece.at(column, row), coverage(radius, at.distance(middle)));
        }
    }
    return piece;
}

}  // namespace

Ref<Sprite> UITool::createRhomboidSprite(const Sprite& sprite, float x, float width, float y, float height,
                                         float slant) {
    if (!sprite.picture()) return nullptr;
    const Image whole = sprite.picture()->image();
    const int rows = pixels(height, whole.height), band = pixels(width, whole.width);
    const int left = pixels(x, whole.width), top = pixels(y, whole.height);
    // The piece is wider than the band by as much as the band travels. With 10 rows, a slant of
    // 0.5 and a band of 20, it is 25 wide: row 0 fills columns 5 to 24, row 9 columns 1 to 20.
    const int shift = static_cast<int>(static_cast<float>(rows) * std::max(0.f, slant));
    Image piece(shift + band, rows);
    for (int row = 0; row < rows; ++row) {
        const int start = left - static_cast<int>(static_cast<float>(row) * slant);
        for (int column = start; column < start + band; ++column) {
            const int to = column - (left - shift);
            // A slanting band may run past the picture's edge; what lies outside is skipped.
            if (to >= 0 && to < piece.width && column >= 0 && column < whole.width &&
                top + row < whole.height)
                piece.at(to, row) = whole.at(column, top + row);
        }
    }
    return make<Sprite>(make<Picture>(piece));
}

Ref<Sprite> UITool::createSubSprite(const Sprite& sprite, float x, float width, float y, float height,
                                    float radius) {
    if (!sprite.picture()) return nullptr;
    const Patch& whole = sprite.picture()->patch();
    const int left = pixels(x, whole.width), top = pixels(y, whole.height);
    const int columns = pixels(width, whole.width), rows = pixels(height, whole.height);
    // Only the size is settled here. The recipe holds the numbers and the source's recipe by
    // value, and no reference to the sprite.
    return make<Sprite>(make<Picture>(columns, rows, [=, source = sprite.picture()->recipe()] {
        return rounded(source().part(left, top, columns, rows), radius);
    }));
}

Ref<Sprite> UITool::createSoftHalf(const Sprite& sprite, bool left) {
    // Two parts of 0.62 overlap by 0.24 of the whole, which is 0.387 of one part. In a picture 200
    // wide, each part has 124 columns, and the 48 from 76 to 123 belong to both.
    constexpr float Part = 0.62f, Seam = (2 * Part - 1) / Part;
    const Ref<Sprite> half = createSubSprite(sprite, left ? 0 : 1 - Part, Part, 0, 1, 0);
    if (!half) return nullptr;
    const Patch& patch = half->picture()->patch();
    half->setPicture(make<Picture>(patch.width, patch.height, [=, source = half->picture()->recipe()] {
        Image piece = source();
        const float seam = static_cast<float>(piece.width) * Seam;
        for (int column = 0; column < piece.width; ++column) {
            // The distance from the cut edge. In the overlap the shares of the two halves add up
            // to 1: at column 88 the left one keeps 36/48 and the right one 12/48.
            const float fromCut = static_cast<float>(left ? piece.width - column : column);
            for (int row = 0; fromCut < seam && row < piece.height; ++row)
                fadePixel(piece.at(column, row), fromCut / seam);
        }
        return piece;
    }));
    // The sprite may be shown larger or smaller than its picture, so the half follows the shown
    // size, not the pixels.
    half->setSize({sprite.size().width * Part, sprite.size().height});
    return half;
}

std::string UITool::screenshot(const std::string& overlayImage) {
    constexpr int Front = 10000;
    Director& director = Director::instance();
    Node* scene = director.runningScene();
    if (!scene) return "";
    if (const Ref<Sprite> overlay = Sprite::find(overlayImage)) {
        overlay->setPosition(990, 130);
        // One number puts the overlay in front and serves as the tag by which it is removed after
        // the picture is taken. If there is no such overlay, the scene is taken without it.
        scene->addChild(overlay, Front, Front);
    }
    const Image image =
        director.picture(*scene, {0, 0, Director::DesignSize.width, Director::DesignSize.height});
    scene->removeChild(Front);
    const std::string path = Files::writableDir() + "screenshot.png";
    return image.width > 0 && image.savePng(path) ? path : "";
}
