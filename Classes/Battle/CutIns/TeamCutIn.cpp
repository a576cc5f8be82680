// Three heroes turn into light, their portraits share the screen, and the skill's name comes down. Of the
// other side only the name is seen.
#include <algorithm>

#include "Classes/Battle/CutIns/Staging.h"
#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/ModuleBase/MSound.h"
#include "engine/ClipNode.h"
#include "engine/Layer.h"
#include "engine/time/Easing.h"

namespace cutIns {

namespace {

// Gives the seconds until they have gone.
double gather(Node& stage, const CutIn& cutIn) {
    // By position: the middle, then left and right. The panels of sharePortraits() follow the same
    // order.
    constexpr Vec2 places[] = {{640, 150}, {320, 250}, {960, 250}};
    MSound::playSound("skill_combine.mp3");
    double gone = 1.55;
    for (int i = 0; i < 3; ++i) {
        if (cutIn.heroes[i].empty()) continue;
        const Ref<Node> hero = makeFigure(artOfFigure(cutIn.heroes[i]));
        const act::Step pose = poseOf(*hero);
        // The lights start after 0.4 of the pose, while the figure fades only after all of it:
        // with a pose of 2 s they rise at 2.35 s and the fade begins at 3.55 s. Without one both
        // come at 1.55 s.
        const double rises = 1.55 + 0.4 * (pose ? pose->length() : 0);
        put(stage, hero, places[i], 80, 1.5f);
        // They step out of the dark; by then workers have read their pictures.
        enterAt(*hero, 0.4, {act::fadeIn(0.3), act::wait(0.1), pose, act::wait(0.75), act::fadeTo(0.5, 0)});
        // play() leaves the delay out of the length, so rises is added to get the end. The latest
        // end wins.
        for (const char* light : {"rising1", "rising2"})
            gone = std::max(
                gone, rises + effects::play(
                                  &stage, lightOf(light),
                                  {.place = places[i], .scale = 1.5f, .stretch = 3, .delay = rises, .z = 90})
                                  .length);
    }
    // It starts a second before gone. The result leaves 0.2 s of it to cover the change to the
    // portraits: with gone at 3 and a length of 2, it runs from 2 to 4 and 3.8 is returned.
    const effects::Timing flash = effects::play(
        &stage, lightOf("huang"), {.place = Centre, .scale = 2, .stretch = 2, .delay = gone - 1, .z = 95});
    return gone + std::max(0.0, flash.length - 1.2);
}

// Gives the seconds that they stay.
double sharePortraits(Node& stage, const CutIn& cutIn, double start) {
    constexpr double Stay = 3;
    struct Panel {
        std::vector<Vec2> corners;
        Vec2 portrait;
        float drift;
        Color light;
    };
    // Slanted columns with 12 points between them, each with its portrait's place, its drift in
    // points over the stay, and its light.
    const Panel panels[] = {
        {{{366, 0}, {914, 0}, {834, 720}, {446, 720}}, {640, 380}, -60, {255, 190, 90}},
        {{{0, 0}, {354, 0}, {434, 720}, {0, 720}}, {170, 300}, 60, {110, 180, 255}},
        {{{926, 0}, {1280, 0}, {1280, 720}, {846, 720}}, {1110, 300}, 60, {255, 120, 150}},
    };
    for (int i = 0; const Panel& panel : panels) {
        const Ref<Shape> outline = make<Shape>();
        outline->addPolygon(panel.corners, {});
        const Ref<ClipNode> window = make<ClipNode>(outline);
        stage.addChild(window, 100);
        // Panels come 0.12 s apart but go together: the third enters at start + 0.24 and waits
        // 2.76 s.
        enterAt(*window, start + 0.12 * i, {act::wait(Stay - 0.12 * i), act::remove()});

        const Ref<Sprite> lines = Sprite::create(effects::FieldFolder + "sdx.png");
        lines->setColor(panel.light);
        put(*window, lines, {panel.portrait.x, Centre.y}, 0, 2);
        lines->run(act::forever(
            act::sequence({act::wait(0.14), act::flipY(true), act::wait(0.14), act::flipY(false)})));
        const Ref<Sprite> portrait = portraitOf(cutIn.heroes[i++]);
        put(*window, portrait, panel.portrait, 1, 1.3f);
        portrait->setFlipX(panel.portrait.x > Centre.x);  // Those at the sides face the middle.
        portrait->run(act::sequence({act::wait(start), act::moveBy(Stay, {0, panel.drift})}));
    }
    return Stay;
}

std::string titlePictureOf(const std::string& skill) {
    return "download/images/text/skill_name/" + skill + "_txt.png";
}

// A ready picture is preferred; a skill without one gets its name written out.
Ref<Node> titleOf(const std::string& skill) {
    const std::string picture = titlePictureOf(skill);
    if (Picture::exists(picture)) return Sprite::create(picture);
    const Ref<Label> name = StrokeLabel::createLabel(MCondition::instance()->getSkillName(skill),
                                                     {.size = 110, .color = {255, 210, 90}, .width = 6});
    name->setRoom(900);
    return name;
}

// Gives the seconds until it has burst.
double dropTitle(Node& stage, const CutIn& cutIn, double start) {
    const Ref<Node> title = titleOf(cutIn.skill), echo = titleOf(cutIn.skill);
    constexpr double Fall = 0.3;
    constexpr float Size = 1.3f;
    put(stage, title, Centre, 201, 4 * Size);
    enterAt(*title, start,
            {eased(act::scaleTo(Fall, Size), ease::in, 2), act::call([] { MSound::playSound("stamp.mp3"); }),
             act::shake(0.8, 8, 8)});
    put(stage, echo, Centre, 202, Size);
    // From start + 1.9 it needs 0.4 s to swell, which makes up the 2.3 s returned.
    enterAt(*echo, start + 1.9, {act::together({act::scaleTo(0.4, 3 * Size), act::fadeTo(0.3, 40)})});

    // Where it lands the sky splits.
    const Ref<Sprite> banner = makeBanner(cutIn.team);
    put(stage, banner, Centre, 200);
    banner->setScale(2, 0);
    enterAt(*banner, start + Fall, {eased(act::scaleTo(0.3, 2, 2.6f), ease::backOut)});
    effects::play(&stage, lightOf("huang"), {.place = Centre, .scale = 2, .delay = start + Fall, .z = 199});
    callAt(stage, start + Fall,
           [&stage] { effects::loop(&stage, speedLines(), {.place = Centre, .scale = 1.2f, .z = 198}); });
    return 2.3;
}

}  // namespace

// Asks nothing of the cut-in, so it can be called for a wave before the three heroes are known.
Props propsOfTeamSkill(const CutIn&) {
    return {{lightOf("rising1"), lightOf("rising2"), lightOf("huang"), speedLines()},
            {"skill_combine.mp3", "stamp.mp3"}};
}

// Each part gets the sum of those before it as its start. For the other side the title falls at
// once and the whole lasts 2.3 s; for the own side it is at least 1.55 + 3 + 2.3 = 6.85 s.
double stageTeamSkill(Node& stage, const CutIn& cutIn) {
    double time = 0;
    put(stage, Sprite::create(NightSky), Centre, -1, 2);
    if (cutIn.team == TeamType::Own) {
        time += gather(stage, cutIn);
        time += sharePortraits(stage, cutIn, time);
    }
    return time + dropTitle(stage, cutIn, time);
}

}  // namespace cutIns
