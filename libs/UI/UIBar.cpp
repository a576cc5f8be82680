/*
 * Swaps a picture for a bar of the same look and place, and sets how full a bar is, at once or by
 * a glide.
 */
#include "libs/UI/UIBar.h"

#include "engine/At.h"
#include "engine/time/Actions.h"

Ref<Bar> makeBar(Sprite* picture) {
    if (!picture || !picture->parent()) return nullptr;
    Ref<Bar> bar = make<Bar>(picture->picture());
    bar->setAnchor(picture->anchor());
    bar->setPosition(picture->position());
    bar->setScale(picture->scaleX(), picture->scaleY());
    bar->setRotation(picture->rotation());
    picture->parent()->addChild(bar, picture->z());
    picture->setVisible(false);
    return bar;
}

void fillBar(Bar* bar, double part, double whole, double glide) {
    if (!bar) return;
    constexpr int Gliding = 9002;
    // An older glide would go on writing its own values over the new ones. The tag spares the
    // bar's other actions.
    bar->stopByTag(Gliding);
    const float from = bar->percent();
    // The bar itself works out the percentage; it is read back as the goal, and the bar returns to
    // its old value to glide from there.
    at(bar).percent(part, whole);
    if (glide <= 0) return;
    const float to = bar->percent();
    bar->setPercent(from);
    bar->run(act::percent(glide, from, to)->setTag(Gliding));
}
