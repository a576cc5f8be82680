/*
 * Gives the pages about one hero their shared helpers: the way out, lights, the offer of another
 * hero and a guide step.
 */
#include "Classes/Modules/Heroes/Character/VHeroPage.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

// A pushed page uncovers the one beneath it; otherwise the hero bag is opened instead.
void VHeroPage::leaveHeroPage() { isPushed() ? popScene() : MHero::instance()->showHeroBag(); }

CCHierarchiesSprite* playHeroEffect(Node* parent, const std::string& path, Vec2 place) {
    return playEffect(parent, lightAt("download/animates/" + path, place, 20));
}

void offerHeroChange(Node* button, Node* hint, bool isOffered) {
    at(button).visible(isOffered);
    at(hint).visible(isOffered);
    // The hint is called directly here, unlike through at() above, so it must not be null.
    if (hint && isOffered) hint->run(act::pulse(0.8, 1.06f));
}

GuideStep stepBackToCity(const VWMenu& menu, Ref<Node> speech, double delay) {
    return {.lit = menu.cityButton(),
            .clickable = true,
            .light = GuideStep::Round,
            .pointer = GuideStep::Up,
            .seat = 9,
            .delay = delay,
            .speech = speech};
}
