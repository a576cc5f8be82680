// A spirit comes down from the sky, a banner names its skill beside its master, and it bursts into echoes.
#include <algorithm>

#include "Classes/Battle/CutIns/Staging.h"
#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "engine/Layer.h"
#include "engine/core/Files.h"

namespace cutIns {

namespace {

// The timetable.
constexpr double SkyAt = 2, BannerAt = 2.7, BurstAt = 5.9, SpiritEnd = 7.1;

std::string sideOf(const CutIn& cutIn) { return cutIn.team == TeamType::Own ? "z" : "f"; }

// Scales the picture to a height of 520 times size: one 1040 high gets 0.5 at size 1. A missing
// picture becomes an empty sprite, and max() keeps its height from being a divisor below 1.
Ref<Sprite> addSpirit(Node& stage, const CutIn& cutIn, Vec2 place, int z, float size) {
    constexpr float Height = 520;
    Ref<Sprite> image = MGoblin::imageOfId(cutIn.spirit);
    if (!image) image = make<Sprite>();
    put(stage, image, place, z, size * Height / std::max(1.f, image->size().height));
    return image;
}

void openSky(Node& stage, const CutIn& cutIn) {
    const Ref<Sprite> sky = Sprite::create(NightSky);
    put(stage, sky, Centre, 0, 2);
    sky->run(act::fadeIn(SkyAt));
    callAt(stage, SkyAt, [&stage, side = sideOf(cutIn)] {
        effects::loop(&stage, lightOf("Demon_2" + side), {.place = Centre, .scale = 2, .z = 1});
    });
    callAt(stage, 2.5, [] { MSound::playSound("sommon_yq.mp3"); });

    const Ref<ColorLayer> line = make<ColorLayer>(Color{}, 255, Size{Window.width, 5});
    // From x -1280 it reaches 0 at 2.5 s and goes at 2.7 s, just as the banner unfolds.
    put(stage, line, {-Window.width, Centre.y}, 99);
    enterAt(*line, SkyAt, {act::moveTo(0.5, {0, Centre.y}), act::wait(0.2), act::remove()});
}

// The master's face, as high as the banner.
Ref<Node> stripOf(const std::string& hero) {
    constexpr float Height = 190;
    const Ref<Sprite> portrait = hero.empty() ? make<Sprite>() : HeroTypes::imageOfId(hero);
    const Size whole = portrait->size();
    // A lower picture is used whole. Below this, whole.height - Height can't be negative, which
    // clamp() needs of its upper bound.
    if (whole.height < Height) return portrait;
    // Centres the strip on the face without leaving the picture: at a height of 500, a face at 60
    // gives 0 instead of -35, one at 450 gives 310 instead of 355.
    const float top = std::clamp(HeroTypes::pointOfFace2(hero).y - Height / 2, 0.f, whole.height - Height);
    return make<Sprite>(make<Picture>(portrait->picture(), Rect{0, top, whole.width, Height}));
}

void unfoldBanner(Node& stage, const CutIn& cutIn) {
    const Ref<Node> banner = make<Node>();
    put(stage, banner, Centre, 101);
    banner->setScale(1, 0.05f);
    // Open at 3.1 s, it closes from 5.1 to 5.6 s, before the burst at 5.9. What is put on it folds
    // with it.
    enterAt(*banner, BannerAt,
            {act::scaleTo(0.4, 1, 1), act::wait(2), act::scaleTo(0.5, 1, 0), act::remove()});

    put(*banner, makeBanner(cutIn.team), {}, 0, 2);
    if (cutIn.kind == CutIn::Kind::Summons)
        put(*banner, makeFigure(artOfFigure(cutIn.hero)), {420, -130}, 1, 1.3f);
    else
        put(*banner, stripOf(cutIn.hero), {420, 0}, 1);
    const Ref<Label> name = StrokeLabel::createLabel(
        MCondition::instance()->getSkillName(cutIn.skill),
        {.size = 72, .color = {20, 14, 30}, .width = 3, .outline = {}, .font = NameFont});
    name->setRoom(420);
    put(*banner, name, {-420, 0}, 2);

    // Not every spirit has a voice.
    if (const std::string voice = cutIn.spirit + "_s.mp3"; Files::exists("download/sounds/effects/" + voice))
        callAt(stage, BannerAt + 0.8, [voice] { MSound::playSound(voice); });
}

}  // namespace

Props propsOfSpirit(const CutIn& cutIn) {
    return {{lightOf("Demon_1" + sideOf(cutIn)), lightOf("Demon_2" + sideOf(cutIn))},
            {"sommon_yq.mp3", cutIn.spirit + "_s.mp3"}};
}

double stageSpirit(Node& stage, const CutIn& cutIn) {
    const Vec2 landing = Centre - Vec2{0, 20};
    openSky(stage, cutIn);
    const Ref<Sprite> spirit = addSpirit(stage, cutIn, {Centre.x, 1.9f * Window.height}, 102, 1);
    // It starts above the window at y 1368, is at 510 by 4 s and lands at 340 by 5.8 s, a moment
    // before the burst.
    enterAt(*spirit, SkyAt, {act::moveTo(2, Centre + Vec2{0, 150}), act::moveTo(1.8, landing)});
    // A second action beside the descent, timed from the same start: it swells from 6.2 s and goes
    // at 6.7 s.
    spirit->run(act::sequence({act::wait(BurstAt + 0.3), act::scaleBy(0.5, 1.25f), act::remove()}));
    unfoldBanner(stage, cutIn);

    // Four echoes from 1.375 to 1.75 in size and 160 down to 100 in opacity, behind the spirit.
    // They show at 6.5 s and have faded at 7.1 s, which is SpiritEnd.
    for (int i = 1; i <= 4; ++i) {
        const Ref<Sprite> echo = addSpirit(stage, cutIn, landing, 77, 1.25f + 0.125f * i);
        echo->setOpacity(180 - 20 * i);
        enterAt(*echo, BurstAt + 0.6, {act::together({act::fadeTo(0.6, 10), act::scaleBy(0.6, 1.25f)})});
    }
    effects::play(&stage, lightOf("Demon_1" + sideOf(cutIn)),
                  {.place = Centre, .scale = 2, .delay = BurstAt, .z = 2});
    return SpiritEnd;
}

}  // namespace cutIns
