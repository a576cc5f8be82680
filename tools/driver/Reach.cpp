/*
 * Tells what on the stage would take a touch, and where touches are in conflict. It starts from
 * the shown nodes, which come from back to front, sorts them by kind and asks the director's
 * touches whether a point reaches them. From this come the list of touchables, the pairs that
 * compete for one place, and the place where the guide wants a tap. A dialog behind another is
 * found by comparing the view in front with the last one drawn that swallows touches.
 */
#include "tools/driver/Reach.h"

#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/Director.h"
#include "engine/core/Text.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "engine/text/Label.h"
#include "libs/UI/UITutorial.h"
#include "libs/UI/scrolling/ScrollPane.h"
#include "tools/driver/Shown.h"

namespace {

// A menu item may hear through its menu, so it is asked before the node's own touch flag; a
// disabled one is nothing to touch. The menu itself is left out, as its items stand for it.
std::optional<Touchable::Kind> kindOf(const Node& node) {
    if (const auto* item = dynamic_cast<const MenuItem*>(&node)) {
        const bool isHeard = node.isTouchEnabled() || node.parent()->isTouchEnabled();
        return item->isEnabled() && isHeard ? std::optional(Touchable::Button) : std::nullopt;
    }
    if (!node.isTouchEnabled() || dynamic_cast<const Menu*>(&node)) return std::nullopt;
    if (dynamic_cast<const EditBox*>(&node)) return Touchable::Field;
    if (dynamic_cast<const ScrollPane*>(&node)) return Touchable::List;
    return Touchable::Area;
}

// A small thing that stands wholly on a large one, as a chest on its row; an area that is held on a button
// that is tapped; drawings, as houses, of which one stands partly in front of the other.
bool isMeant(const ShownNode& lower, const ShownNode& upper, Rect shared) {
    const auto area = [](Rect box) { return box.width * box.height; };
    const auto isDrawing = [](const ShownNode& shown) {
        const Size size = shown.node->boxSize();
        return shown.node->anchor().y == 0 && std::min(size.width, size.height) > 100;
    };
    // Nearly all of the smaller one has to be shared: a box of 100 by 100 needs more than 9500 of
    // its 10000.
    const bool isWithin = area(shared) > 0.95f * std::min(area(upper.seen), area(lower.seen));
    // The small one has to be asked first, by its place or by its priority.
    const auto level = [](const Node& node) {
        // An item that doesn't listen itself is asked at the level of its parent.
        return (node.isTouchEnabled() ? node : *node.parent()).touchLevel();
    };
    // The lower level is asked first; at equal levels it is the upper one.
    const bool isLowerFirst = level(*lower.node) < level(*upper.node);
    const Node &first = *(isLowerFirst ? lower : upper).node, &second = *(isLowerFirst ? upper : lower).node;
    // Small is less than half the area: 80 by 80 on 300 by 100 is, as 12800 is below 30000. If the
    // large one were asked first, it would take the small one's touches, so that pair isn't
    // excused by size.
    const bool isSmall = 2 * area(first.worldBox()) < area(second.worldBox());
    return upper.node->isBelow(*lower.node) || (isDrawing(lower) && isDrawing(upper)) ||
           (isWithin && (isSmall || kindOf(*upper.node) != kindOf(*lower.node)));
}

}  // namespace

std::vector<Touchable> touchables() {
    std::vector<Touchable> found;
    for (const auto& [node, seen] : shownNodes()) {
        const auto kind = kindOf(*node);
        // Tried at the middle of the part that is seen, which is also the place a tap on it would
        // go to.
        if (kind && Director::instance().touches().reaches(*node, seen.middle()))
            found.push_back({*kind, node, seen, pathOf(*node)});
    }
    return found;
}

std::vector<Overlap> overlappingTouchables() {
    constexpr float Grazing = 6;
    std::vector<ShownNode> all = shownNodes();
    // A button's own words take its touches, too.
    for (ShownNode& shown : all)
        if (dynamic_cast<Label*>(shown.node) && dynamic_cast<MenuItem*>(shown.node->parent()))
            shown.node = shown.node->parent();
    std::erase_if(all, [](const ShownNode& shown) {
        const auto kind = kindOf(*shown.node);
        const bool isGround =
            dynamic_cast<View*>(shown.node) || shown.seen.width > Director::DesignSize.width / 2;
        // Loot falls where it will.
        if (classNameOf(typeid(*shown.node)) == "GiftItem") return true;
        return !kind || kind == Touchable::List || (kind == Touchable::Area && isGround);
    });
    const Touches& touches = Director::instance().touches();
    std::vector<Overlap> found;
    for (std::size_t i = 0; i < all.size(); ++i)
        for (std::size_t k = 0; k < i; ++k) {
            // The nodes run from back to front, so the one with the smaller index lies below.
            Node &lower = *all[k].node, &upper = *all[i].node;
            if (&lower == &upper) continue;
            const Rect shared = all[k].seen.intersection(all[i].seen);
            // Both have to be reached at the middle of what they share; if either isn't, the two
            // don't compete there.
            if (shared.width > Grazing && shared.height > Grazing && !isMeant(all[k], all[i], shared) &&
                touches.reaches(lower, shared.middle()) && touches.reaches(upper, shared.middle()))
                found.push_back({&lower, &upper, shared});
        }
    return found;
}

std::optional<Overlap> hiddenDialog() {
    Node* const asked = viewInFront();
    if (!dynamic_cast<VWidget*>(asked)) return std::nullopt;
    Node* seen = nullptr;
    // No break here: the last one that swallows touches is drawn over the others. If that is
    // neither the view in front nor a part of it, the view in front lies hidden.
    for (const ShownNode& shown : shownNodes())
        if (dynamic_cast<VWidget*>(shown.node) && shown.node->swallowsTouches()) seen = shown.node;
    if (!seen || seen == asked || seen->isBelow(*asked)) return std::nullopt;
    return Overlap{asked, seen, seen->worldBox()};
}

// In this order: a button of the guide, the first clickable target, anything else of the guide
// that takes touches, the middle of the screen. None means that there is nothing to tap for now.
std::optional<Vec2> placeOfGuide() {
    const UITutorial& guide = *UITutorial::instance();
    if (!guide.isOnStage() || !guide.isVisible() || VScene::isTransiting()) return std::nullopt;
    std::optional<Vec2> anywhere;
    // Whoever speaks may have a button, or wait for a tap on themselves.
    for (const Touchable& each : touchables()) {
        if (!each.node->isBelow(guide)) continue;
        if (each.kind == Touchable::Button) return each.seen.middle();
        // Overwritten each time, so that the frontmost remains.
        anywhere = each.seen.middle();
    }
    for (const UITutorialTarget& target : guide.shownTargets()) {
        if (!target.clickable || target.rect.width <= 0) continue;
        const Vec2 place = target.rect.middle();
        // This target decides alone. While the guide isn't reached there, the answer is none, and
        // the places below aren't tried.
        return Director::instance().touches().reaches(guide, place) ? std::optional(place) : std::nullopt;
    }
    if (anywhere) return anywhere;
    const Vec2 middle = Director::DesignSize.middle();
    // Here there are targets, but none to click, so a tap in the middle may lead on; without
    // targets there is nothing to wait for.
    const bool waitsForATap =
        !guide.shownTargets().empty() && Director::instance().touches().reaches(guide, middle);
    return waitsForATap ? std::optional(middle) : std::nullopt;
}
