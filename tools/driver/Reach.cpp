#include "tools/driver/Reach.h"

#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/Director.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "libs/UI/UITutorial.h"
#include "libs/UI/scrolling/ScrollPane.h"
#include "tools/driver/Shown.h"

namespace {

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

}  // namespace

std::vector<Touchable> touchables() {
    std::vector<Touchable> found;
    for (const auto& [node, seen] : shownNodes()) {
        const auto kind = kindOf(*node);
        if (kind && Director::instance().touches().reaches(*node, seen.middle()))
            found.push_back({*kind, node, seen, pathOf(*node)});
    }
    return found;
}

std::optional<Vec2> placeOfGuide() {
    const UITutorial& guide = *UITutorial::instance();
    if (!guide.isOnStage() || !guide.isVisible() || VScene::isTransiting()) return std::nullopt;
    std::optional<Vec2> anywhere;
    // Whoever speaks may have a button, or wait for a tap on themselves.
    for (const Touchable& each : touchables()) {
        if (!each.node->isBelow(guide)) continue;
        if (each.kind == Touchable::Button) return each.seen.middle();
        anywhere = each.seen.middle();
    }
    for (const UITutorialTarget& target : guide.shownTargets()) {
        if (!target.clickable || target.rect.width <= 0) continue;
        const Vec2 place = target.rect.middle();
        return Director::instance().touches().reaches(guide, place) ? std::optional(place) : std::nullopt;
    }
    if (anywhere) return anywhere;
    const Vec2 middle = Director::DesignSize.middle();
    const bool waitsForATap =
        !guide.shownTargets().empty() && Director::instance().touches().reaches(guide, middle);
    return waitsForATap ? std::optional(middle) : std::nullopt;
}
