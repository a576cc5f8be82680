/*
 * Sets up a gallery page with a row of looping figures, each with its own animation or look, and
 * three effects besides. Every sample gives a figure, a small square at its shadow point and a
 * caption. The static object at the end only registers makePage; the figures are made when the
 * page is opened.
 */
#include "engine/Layer.h"
#include "engine/text/Label.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITool.h"
#include "tools/gallery/Gallery.h"

namespace {

// Figures that play, with each way to change their look; one of them still waits for its files.
Ref<Node> makePage() {
    // Entries that stop early keep these defaults: no change of look, and the figure loading_p_f
    // from images/default/.
    struct Sample {
        const char* text;
        const char* animation;
        std::function<void(CCHierarchiesSprite&)> change = [](CCHierarchiesSprite&) {};
        const char* folder = "images/default/";
        const char* name = "loading_p_f";
    };
    const Sample samples[] = {
        {"idle", "idle"},
        {"flipped, greyed", "walk",
         [](CCHierarchiesSprite& s) {
             s.run(act::flipX(true));
             UITool::addGray(&s);
         }},
        {"run, tinted", "run",
         [](CCHierarchiesSprite& s) {
             s.setColor({255, 120, 90});
         }},
        {"attack, opacity 110", "attack", [](CCHierarchiesSprite& s) { s.setOpacity(110); }},
        {"skill, added light", "skill",
         [](CCHierarchiesSprite& s) {
             s.setBlendFunc({770, 1});
         }},
        {"other arm", "win", [](CCHierarchiesSprite& s) { s.setAvatarMap("1/arm", "1/leg"); }},
        {"files missing", "walk", [](CCHierarchiesSprite&) {}, "download/animates/hero/", "card_1012_f"},
    };
    Ref<Node> page = make<Node>();
    float x = 110;
    for (const Sample& sample : samples) {
        Ref<CCHierarchiesSprite> figure = CCHierarchiesSprite::create(sample.folder, sample.name);
        figure->setPosition(x, 420);
        figure->play(sample.animation, {.loops = true, .pause = 0.2});
        // The change comes after play, so it acts on a figure that already has its animation, and
        // before the shadow point is asked for below.
        sample.change(*figure);
        page->addChild(figure);
        Ref<ColorLayer> feet = make<ColorLayer>(Color{255, 220, 80}, 255, Size{8, 8});
        // The shadow point is in the figure's own coordinates, and toParent turns it into the
        // page's. Taking off half of the square's 8 units puts its middle on the point.
        feet->setPosition(figure->toParent() * figure->getShadowPoint() - Vec2{4, 4});
        page->addChild(feet);
        Ref<Label> label = make<Label>(sample.text, 20);
        label->setPosition(x, 260);
        page->addChild(label);
        // The seven samples stand at 110, 286 and so on up to 1166.
        x += 176;
    }
    const Blend light = LightBlend;
    // None of the three effects names an animation, so each takes the default of its settings;
    // only this one sets a blend and a pause.
    playEffect(page, {.folder = "download/animates/button/",
                      .name = "kszd",
                      .place = {240, 130},
                      .blend = light,
                      .pause = 1,
                      .loops = true});
    playEffect(
        page,
        {.folder = "download/animates/common/", .name = "loding_1", .place = {640, 130}, .loops = true});
    playEffect(
        page,
        {.folder = "animates/login/", .name = "sakura", .place = {640, 360}, .speed = 2, .loops = true});
    return page;
}

const GalleryPage page("animations", makePage);

}  // namespace
