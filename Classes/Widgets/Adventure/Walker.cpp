/*
 * Shows the leader's figure and moves it along a path. walk() turns the legs into one sequence of
 * turns and moves, and the figure's pace tells walking from waiting.
 */
#include "Classes/Widgets/Adventure/Walker.h"

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

Walker::Walker(float scale) : m_figure(HeroTypes::frontOfId(MPlayerData::leader_card())) {
    setScale(scale);
    addChild(m_figure);
    setPace(1);
}

void Walker::walk(const std::vector<Leg>& legs, std::function<void()> arrived) {
    // This also drops the earlier walk's last step, so its `arrived` is not called.
    stopActions();
    setPace(3);
    std::vector<act::Step> steps;
    for (const Leg& leg : legs) {
        // The direction is judged as the leg begins, when the position is the end of the leg
        // before. A sideways step of 1 or less keeps the old facing.
        steps.push_back(act::call([this, x = leg.to.x] {
            if (std::abs(x - position().x) > 1) faceLeft(x < position().x);
        }));
        steps.push_back(act::moveTo(leg.seconds, leg.to));
    }
    steps.push_back(act::call([this, arrived] {
        setPace(1);
        if (arrived) arrived();
    }));
    run(act::sequence(steps));
}

// A negative x scale mirrors the figure. The size comes from the y scale, which keeps its sign, so
// repeated calls don't flip it back.
void Walker::faceLeft(bool left) { setScale(left ? -scaleY() : scaleY(), scaleY()); }

void Walker::setPace(double pace) {
    if (m_figure) m_figure->play("walk", {.loops = true, .speed = pace});
}

Ref<Sprite> makeWavingFlag(float scale) {
    const Ref<Sprite> flag = Sprite::create("ui/drift/qizi_1.png");
    flag->setAnchor({0.4f, 0});
    flag->setScale(scale);
    // The timer belongs to the flag, so it holds a plain pointer; a Ref would make the flag keep
    // itself alive.
    flag->every(0.2, "wave", [flag = flag.get(), isBlown = false]() mutable {
        isBlown = !isBlown;
        flag->setPicture(isBlown ? "ui/drift/qizi_2.png" : "ui/drift/qizi_1.png");
    });
    return flag;
}
