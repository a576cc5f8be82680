/*
 * Holds what hero pages share: their music, started once the entry has finished, and small helpers
 * that add effects, glows, hints and a lesson step to nodes handed in by the page.
 */
#include "Classes/Modules/Character/VHeroPage.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Menu/VWMenu.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

void VHeroPage::onEnterFinished() {
    VScene::onEnterFinished();
    MSound::playBackgroundMusic("arena.mp3");
}

CCHierarchiesSprite* playHeroEffect(Node* parent, const std::string& path, Vec2 place) {
    // Splits after the last slash: "stren/role_g" gives the folder download/animates/stren/ and
    // the name role_g. Without a slash, npos + 1 wraps to 0 and the whole path is the name.
    const auto name = path.rfind('/') + 1;
    return playEffect(parent, {.folder = "download/animates/" + path.substr(0, name),
                               .name = path.substr(name),
                               .place = place,
                               .blend = {770, 772},
                               .z = 20});
}

void offerHeroChange(Node* button, Node* hint, bool isOffered) {
    at(button).visible(isOffered);
    at(hint).visible(isOffered);
    if (hint && isOffered) hint->run(act::blink());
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

void addButtonGlow(Node* button, const std::string& front, const std::string& back) {
    const Ref<VWButton> glow = VWButton::create(front, back);
    // A missing button or a glow that could not be created leaves the page as it is.
    if (!button || !glow) return;
    glow->setPosition(button->size().middle());
    button->addChild(glow, 5);
    glow->highLight();
}
