/*
 * Adds looping figures to the nodes it is given; a missing node or a figure that can't be created
 * is skipped, and the others still appear.
 */
#include "Classes/Modules/Entry/Gate/GateFigures.h"

#include "engine/Director.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace {

Ref<CCHierarchiesSprite> addFigure(Node* node, const char* name, double pause) {
    const auto figure = node ? CCHierarchiesSprite::create("animates/login/", name) : nullptr;
    if (!figure) return nullptr;
    figure->play("run", {.loops = true, .pause = pause});
    node->addChild(figure, 100);
    return figure;
}

}  // namespace

void showGateFigures(Node* heroes, Node* petals) {
    constexpr double Rest = 0.3;
    addFigure(petals, "sakura", 0);
    if (const auto hero = addFigure(heroes, "login_zh_jp", Rest)) {
        hero->setScale(1.35f);
        hero->setPosition(hero->size().middle() * 1.35f - Vec2{60, 60});
    }
    if (const auto fox = addFigure(heroes, "login_mz_jp", Rest)) {
        // The place is reckoned with 1.35, not with the fox's own scale of 1.7, so changing the
        // scale leaves the position as it is.
        const Vec2 middle = fox->size().middle() * 1.35f;
        fox->setScale(1.7f);
        fox->setPosition({Director::DesignSize.width - middle.x + 45, middle.y - 40});
    }
}
