#include "Classes/Battle/Scene/BattleSigns.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/View.h"
#include "engine/Actions.h"
#include "engine/Easing.h"
#include "engine/Sprite.h"

namespace battleSigns {

namespace {

constexpr Vec2 Middle = View::SCREEN_CENTER();

Sprite& addSign(Node& layer, const char* picture, Vec2 place, int z = 0) {
    const Ref<Sprite> sign = Sprite::create(picture);
    sign->setPosition(place);
    layer.addChild(sign, z);
    return *sign;
}

double runOn(Node& node, const act::Step& steps) {
    node.run(steps);
    return steps->length();
}

}  // namespace

double showTitle(Node& layer, bool isBoss) {
    MSound::playSound(isBoss ? "boss_arise.mp3" : "battle_start.mp3");
    return effects::play(&layer, {effects::SceneFolder, isBoss ? "boss_arise" : "zdks"},
                         {.place = Middle, .stretch = 1.5})
        .length;
}

double showAutoMarch(Node& layer) {
    const act::Step blink = act::sequence({act::fadeTo(0.5, 120), act::wait(0.2), act::fadeTo(0.5, 225)});
    return runOn(addSign(layer, "ui/battle/auto_march.png", Middle + Vec2{0, 200}),
                 act::sequence({act::repeat(3, blink), act::remove()}));
}

double showStamp(Node& layer, Node& shaken) {
    constexpr const char* Picture = "text/qhcg_7.png";
    constexpr double Fall = 0.25;
    MSound::playSound("stamp.mp3");
    Sprite& stamp = addSign(layer, Picture, Middle, 3);
    stamp.setScale(4);
    const act::Timed fall = act::scaleTo(Fall, 1);
    fall->ease(ease::in, 2);
    stamp.run(act::sequence({fall, act::scaleTo(0.1, 1.2f), act::scaleTo(0.15, 1), act::fadeTo(0.9, 240)}));

    struct Echo {
        int opacity;
        double seconds;
        float scale;
    };
    for (const auto& [opacity, seconds, scale] : {Echo{120, 0.2, 1.4f}, Echo{90, 0.3, 1.6f}}) {
        Sprite& echo = addSign(layer, Picture, Middle);
        echo.setOpacity(opacity);
        echo.setVisible(false);
        echo.run(act::sequence({act::wait(Fall), act::show(), act::scaleTo(seconds, scale), act::remove()}));
    }
    const act::Step tremble = act::sequence({act::moveTo(0.1, {0, 7}), act::moveTo(0.1, {0, -7})});
    return runOn(shaken, act::sequence(
                             {act::wait(Fall), act::repeat(2, tremble), act::moveTo(0.1, {}), act::wait(2)}));
}

double showTip(Node& layer, const std::string& text, Vec2 place) {
    constexpr Size Box{300, 120};
    const Ref<Label> tip = StrokeLabel::createLabel(text, {.box = Box});
    tip->setPosition(std::clamp(place.x, Box.width / 2, 2 * Middle.x - Box.width / 2),
                     std::min(place.y, 2 * Middle.y - Box.height));
    layer.addChild(tip);
    return runOn(
        *tip, act::sequence({act::together({act::fadeIn(0.1), act::moveBy(0.3, {0, 20})}), act::wait(2),
                             act::together({act::moveBy(0.3, {0, 30}), act::fadeOut(0.25)}), act::remove()}));
}

}  // namespace battleSigns
