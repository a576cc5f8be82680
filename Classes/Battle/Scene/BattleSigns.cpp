/*
 * Puts short-lived signs over a battle: the title of a wave, the auto fight mark, a stamp and
 * tips. Each show function starts its animation at once and returns how many seconds it takes, so
 * the caller can wait that long before going on. Nothing here waits or keeps state between calls.
 */
#include "Classes/Battle/Scene/BattleSigns.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/View.h"
#include "engine/Sprite.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"
#include "libs/UI/UITool.h"

namespace battleSigns {

namespace {

constexpr Vec2 Middle = View::SCREEN_CENTER();
constexpr int TipTag = 5;  // And its depth: over the panels.

Sprite& addSign(Node& layer, const char* picture, Vec2 place, int z = 0) {
    const Ref<Sprite> sign = Sprite::create(picture);
    sign->setPosition(place);
    layer.addChild(sign, z);
    return *sign;
}

// The length is that of the whole sequence, so a wait at its end also holds back the caller.
double runOn(Node& node, const act::Step& steps) {
    node.run(steps);
    return steps->length();
}

const char* soundOfTitle(bool isBoss) { return isBoss ? "boss_arise.mp3" : "battle_start.mp3"; }
EffectArt artOfTitle(bool isBoss) { return {effects::SceneFolder, isBoss ? "boss_arise" : "zdks"}; }

}  // namespace

// Sound and art come from the same two helpers as in showTitle, so what is prepared is what gets
// played. Nothing here holds the returned object; that is left to the caller.
Ref<Object> prepareTitle(bool isBoss) {
    MSound::prepareSound(soundOfTitle(isBoss));
    return effects::prepare(artOfTitle(isBoss));
}

double showTitle(Node& layer, bool isBoss) {
    MSound::playSound(soundOfTitle(isBoss));
    return effects::play(&layer, artOfTitle(isBoss), {.place = Middle, .stretch = 1.5}).length;
}

double showAutoMarch(Node& layer) {
    // One blink takes 0.5 + 0.2 + 0.5 = 1.2 seconds, so three of them keep the caller for 3.6.
    const act::Step blink = act::sequence({act::fadeTo(0.5, 120), act::wait(0.2), act::fadeTo(0.5, 225)});
    const Vec2 underStageName = Middle + Vec2{0, 180};
    return runOn(addSign(layer, "ui/battle/auto_march.png", underStageName),
                 act::sequence({act::repeat(3, blink), act::remove()}));
}

double showStamp(Node& layer, Node& shaken) {
    MSound::playSound("stamp.mp3");
    stampOn(layer, "text/qhcg_7.png", Middle, 3, true);
    const act::Step tremble = act::sequence({act::moveTo(0.1, {0, 7}), act::moveTo(0.1, {0, -7})});
    // The first wait lets the stamp fall, so the ground trembles as it lands. After two tremors of
    // 0.2 seconds and 0.1 to return to the origin, the last wait moves nothing: it leaves the
    // stamp 2 seconds to be read. In all this gives StampFall + 2.5.
    return runOn(shaken, act::sequence({act::wait(StampFall), act::repeat(2, tremble), act::moveTo(0.1, {}),
                                        act::wait(2)}));
}

double showTip(Node& layer, const std::string& text, Vec2 place) {
    constexpr Size Padding{32, 20};
    constexpr float TextWidth = 300, Margin = 24;
    const Ref<NineSlice> plate = NineSlice::create("ui/battle/plate.png");
    // Nothing has been touched yet, so an earlier tip stays, and 0 tells the caller not to wait.
    if (!plate || text.empty()) return 0;
    // Measured on one line first: a short text gets a narrow plate, and one wider than 300 is made
    // again in a box of that width.
    Ref<Label> words = StrokeLabel::createLabel(text, {.width = 1});
    if (words->size().width > TextWidth)
        words = StrokeLabel::createLabel(text, {.width = 1, .box = {TextWidth, 0}});
    plate->setSize({words->size().width + Padding.width, words->size().height + Padding.height});
    words->setPosition(plate->size().middle());
    plate->addChild(words);

    // Half the plate and a margin, the least distance of its middle from the screen's edge. Words
    // 300 wide give a plate of 332 and 166 + 24 = 190, so a tip asked for at x = 50 appears at
    // 190.
    const Vec2 half = plate->size().middle() + Vec2{Margin, Margin};
    // It rises as it goes, so under the top it begins lower.
    plate->setPosition(std::clamp(place.x, half.x, 2 * Middle.x - half.x),
                       std::min(place.y + plate->size().height / 2, 2 * Middle.y - half.y - 100));
    plate->keepRealTime();
    // The earlier tip goes at once, so quick taps do not pile up plates on one layer.
    layer.removeChild(TipTag);
    layer.addChild(plate, TipTag, TipTag);
    const auto fade = act::callWith([](Node& tip) { UITool::fadeOutWith(&tip, 0.25); });
    // The fade is merely started by its step and runs beside the last rise; its 0.25 seconds end
    // before the 0.3 of the rise, ahead of the removal. The length is 0.3 + 2 + 0.3 = 2.6.
    return runOn(*plate, act::sequence({act::moveBy(0.3, {0, 20}), act::wait(2), fade,
                                        act::moveBy(0.3, {0, 30}), act::remove()}));
}

}  // namespace battleSigns
