// A hero leaps into its element, gathers strength, fills the screen, and dashes off.
#include "Classes/Battle/CutIns/Staging.h"
#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/Layer.h"
#include "engine/time/Easing.h"

namespace cutIns {

namespace {

constexpr Vec2 HeroFeet{640, 120};
constexpr const char* NameBand = "ui/battle/skill_band.png";

struct ElementArt {
    int style;
    const char *backdrop, *burst;
};

// An unknown style gets the first entry, so the order of the table matters.
const ElementArt& artOfStyle(int style) {
    static constexpr ElementArt arts[] = {{2, "water", "shui"},
                                          {1, "fire", "huo1"},
                                          {3, "wood", "mu2"},
                                          {6, "light1", "light2"},
                                          {7, "dark1", "dark2"}};
    for (const ElementArt& art : arts)
        if (art.style == style) return art;
    return arts[0];
}

std::string backdropOf(int style) { return effects::FieldFolder + artOfStyle(style).backdrop + ".png"; }

// Careers other than 1, 2 and 4 share the speed badge, 0 included.
const char* badgeOfCareer(int career) {
    return career == 1 ? "defense" : career == 2 ? "attack" : career == 4 ? "restore" : "speed";
}

std::string battleCryOf(const std::string& hero) {
    const std::string own = HeroTypes::soundOfId(hero);
    // Up to two characters don't count as a sound of its own; then the hero's sex chooses the
    // common one.
    if (own.size() > 2) return own + ".mp3";
    return HeroTypes::sexOfId(hero) == "g" ? "skill_g.mp3" : "skill_b.mp3";
}

// A greyed copy behind the hero, who stands at 100; later ones lie further back, at 10, 9 and 8.
// The stage keeps the node, so the reference outlives the local Ref.
Node& addEcho(Node& stage, const EffectArt& figure, Vec2 feet, int index, int opacity) {
    const Ref<Node> echo = makeFigure(figure);
    echo->setColor({204, 204, 204});
    echo->setOpacity(opacity);
    put(stage, echo, feet, 10 - index, 2);
    return *echo;
}

void showBackdropAndName(Node& stage, const CutIn& cutIn) {
    const Ref<Sprite> backdrop = Sprite::create(backdropOf(cutIn.style));
    put(stage, backdrop, {Centre.x, 120}, -1, 2);
    backdrop->run(act::together({act::fadeIn(0.2), act::moveBy(8, {0, 120})}));

    const Ref<Label> name = StrokeLabel::createLabel(
        MCondition::instance()->getSkillName(cutIn.skill),
        {.size = 60, .color = {255, 236, 170}, .width = 4, .outline = {26, 16, 34}, .font = NameFont});
    name->setRoom(420);
    const Ref<Sprite> band = Sprite::create(NameBand);
    put(*band, name, band->size().middle(), 1);
    put(stage, band, {-Centre.x, 620}, 210);
    band->run(eased(act::moveTo(1, {230, 620}), ease::out, 3));
}

// Gives the seconds until the hero has gathered its strength.
double leapIn(Node& stage, Node& hero, const EffectArt& figure, const CutIn& cutIn) {
    const Vec2 below{Centre.x, -620};
    // Overrides the place that stageUltimate() gave, so that the leap starts below the window.
    hero.setPosition(below);
    const act::Step pose = poseOf(hero);
    // With a pose of 2 s that is 2.5 s, without one 1.3 s. The badge, the cry and the end of this
    // part are timed from it.
    const double strongest = 0.6 * (pose ? pose->length() : 0) + 1.3;
    // Until then nothing is painted of it, and workers can read its picture.
    enterAt(hero, 0.5, {eased(act::moveTo(1.5, HeroFeet), ease::elasticOut, 10), pose});
    // The echoes start 200, 400 and 600 points lower, at 0.7, 0.9 and 1.1 s, and are fainter each
    // time: 140, 100, 60.
    for (int i = 0; i < 3; ++i)
        enterAt(addEcho(stage, figure, below - Vec2{0, 200.f * (i + 1)}, i, 140 - 40 * i), 0.7 + 0.2 * i,
                {eased(act::moveTo(1.6, HeroFeet), ease::elasticOut, 15), act::remove()});

    const double gathered =
        strongest + effects::play(&stage, lightOf(badgeOfCareer(cutIn.career)),
                                  {.place = Centre, .scale = 1.6f, .delay = strongest, .z = 99})
                        .length;
    effects::loop(&stage, lightOf(artOfStyle(cutIn.style).burst), {.place = Centre, .scale = 2, .z = 5});
    callAt(stage, strongest - 0.1, [cry = battleCryOf(cutIn.hero)] { MSound::playSound(cry); });
    return gathered;
}

// Gives the seconds that the portrait stays.
double fillScreen(Node& stage, Node& hero, const CutIn& cutIn, double start) {
    constexpr float Full = 1.4f;
    // Only hidden, not removed: dashOff() needs the same node again.
    hero.run(act::sequence({act::wait(start), act::fadeTo(0.4, 60), act::hide()}));
    const Ref<Sprite> portrait = portraitOf(cutIn.hero);
    put(stage, portrait, Centre, 200, 0.2f);
    enterAt(*portrait, start + 0.3,
            {act::scaleTo(0.45, Full * 1.05f), act::scaleTo(0.35, Full * 0.9f), act::scaleTo(0.3, Full),
             act::wait(1.6), act::fadeOut(0.3), act::remove()});
    effects::play(&stage, lightOf("guang"), {.place = Centre, .scale = 1.5f, .delay = start, .z = 199});
    // At this moment the portrait begins its fade of 0.3 s (0.3 + 0.45 + 0.35 + 0.3 + 1.6), so the
    // dash starts behind it.
    return 3;
}

// Gives the seconds until it is out of sight.
double dashOff(Node& stage, Node& hero, const EffectArt& figure, double start) {
    const Vec2 crouch{440, 70}, away{-400, -40};
    callAt(stage, start,
           [&stage] { effects::loop(&stage, speedLines(), {.place = Centre, .scale = 1.2f, .z = 6}); });
    // 1.2 s of growing toward the crouch, 0.1 s of rest and 0.15 s of flight make up the 1.45 s
    // returned. Each call builds a new sequence for its node.
    const auto dash = [&] {
        return act::sequence(
            {act::together({act::scaleTo(1.2, 2.5f), eased(act::moveTo(1.2, crouch), ease::sineOut)}),
             act::wait(0.1), act::together({act::scaleTo(0.15, 3.5f), act::moveTo(0.15, away)}),
             act::hide()});
    };
    // Undoes what fillScreen() left, an opacity of 60 and a hidden node, before the dash.
    hero.run(act::sequence({act::wait(start), act::fadeTo(0, 255), act::show(), dash()}));
    // They follow 0.1, 0.25 and 0.4 s behind, so the last leaves at start + 1.85; the 0.6 s that
    // stageUltimate() adds cover it.
    for (int i = 0; i < 3; ++i)
        enterAt(addEcho(stage, figure, HeroFeet, i, 160 - 45 * i), start + 0.1 + 0.15 * i, {dash()});
    return 1.45;
}

}  // namespace

// Uses only hero, style and career, the fields that cutInsOfWave() fills in; the skill may still
// be empty.
Props propsOfUltimate(const CutIn& cutIn) {
    return {{lightOf(artOfStyle(cutIn.style).burst), lightOf(badgeOfCareer(cutIn.career)), lightOf("guang"),
             speedLines(), artOfFigure(cutIn.hero)},
            {"skill_on.mp3", battleCryOf(cutIn.hero)}};
}

// Each part takes the time reached so far as its start and returns its own length, so a change to
// one moves those after it.
double stageUltimate(Node& stage, const CutIn& cutIn) {
    MSound::playSound("skill_on.mp3");
    showBackdropAndName(stage, cutIn);
    const EffectArt figure = artOfFigure(cutIn.hero);
    const Ref<Node> hero = makeFigure(figure);
    put(stage, hero, HeroFeet, 100, 2);
    double time = leapIn(stage, *hero, figure, cutIn);
    time += fillScreen(stage, *hero, cutIn, time);
    time += dashOff(stage, *hero, figure, time);

    const Ref<ColorLayer> flash = make<ColorLayer>(Color{}, 50);
    stage.addChild(flash, 220);
    enterAt(*flash, time, {act::fadeTo(0.3, 225)});
    return time + 0.6;
}

}  // namespace cutIns
