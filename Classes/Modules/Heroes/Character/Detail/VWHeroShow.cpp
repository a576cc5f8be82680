/*
 * Builds a clock around a hero's picture. The server's time is read once, when the dialog is
 * created, to set the hands; from then on endless actions keep them moving, and the time is not
 * read again.
 */
#include "Classes/Modules/Heroes/Character/Detail/VWHeroShow.h"

#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/At.h"
#include "engine/ClipNode.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

const ViewBindings<VWHeroShow> VWHeroShow::bindings = {
    {"m_pSpriteSecond", &VWHeroShow::m_pSpriteSecond},
    {"m_pSpriteMinute", &VWHeroShow::m_pSpriteMinute},
    {"m_pSpriteGear", &VWHeroShow::m_pSpriteGear},
    {"m_pSpriteCircle", &VWHeroShow::m_pSpriteCircle},
    {"m_pNodeCursor", &VWHeroShow::m_pNodeCursor},
    {"m_pNodeHero", &VWHeroShow::m_pNodeHero},
    {"onMenuClose", &VWHeroShow::exit},
};

Ref<VWHeroShow> VWHeroShow::createFromCCB(std::string_view id) {
    const auto show = loadView<VWHeroShow>("char_show.ccbi");
    if (!show) return nullptr;
    show->showPicture(id);
    show->startClock();
    return show;
}

void VWHeroShow::showPicture(std::string_view id) {
    const Ref<Sprite> picture = HeroPoses::imageOf(id, HeroPoses::Appearing);
    picture->setScale(1.4f);
    // The picture and its background are children of the clip node, so they show only within the
    // shape of this sprite.
    const auto face = make<ClipNode>(Sprite::create("ui/char/char_d2.png"));
    // Not every hero need have a background. It is added before the picture so as to lie behind
    // it.
    if (const Ref<Sprite> place = HeroPoses::placeOf(id)) {
        place->setSize({790, 790});
        face->addChild(place);
    }
    face->addChild(picture);
    if (m_pNodeHero) m_pNodeHero->addChild(face);
}

void VWHeroShow::startClock() {
    constexpr float DegreesOfTick = 6, Upright = 180;  // The hands' pictures point downwards.
    const auto run = [](Node* node, act::Step action) { at(node).run(action); };
    const long now = ServerClock::nowClock(0);
    // At 3725 these are 2 minutes and 5 seconds, so the minute hand starts at 180 + 12 = 192
    // degrees and the second hand at 180 + 30 = 210.
    const int minutes = now % 3600 / 60, seconds = now % 60;
    if (m_pSpriteMinute) m_pSpriteMinute->setRotation(Upright + minutes * DegreesOfTick);
    if (m_pSpriteSecond) m_pSpriteSecond->setRotation(Upright + seconds * DegreesOfTick);

    const act::Step tick = act::rotateBy(1, DegreesOfTick)->ease(ease::inOut, 2);
    // One round lasts 60 seconds, and its tick ends on the full minute. Opened at second 5, it
    // waits 54, moves for 1 and waits 5 before the round begins again.
    run(m_pSpriteMinute, act::forever(act::sequence({act::wait(59 - seconds), tick, act::wait(seconds)})));
    run(m_pSpriteSecond, act::spin(60));
    run(m_pNodeCursor, act::spin(6));
    // Gear and circle turn by negative angles, against the direction of the minute hand.
    run(m_pSpriteGear, act::forever(act::rotateBy(6, -360)));
    run(m_pSpriteCircle, act::forever(act::rotateBy(60, -360)));
}
