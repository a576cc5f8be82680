/*
 * Plays the game of three boxes: an intro shows the prize and shuffles, setupGame() lets the
 * player pick, and showResult() acts out the outcome once the award is known. The pick is reported
 * through the callback and decides nothing here; the award tells whether the prize was won.
 * Durations matter to the caller, which times its own steps by IntroTakes and ResultTakes.
 * setupGame() may come at any moment of the intro, and again after a failed request.
 */
#include "Classes/Modules/Adventure/Drift/Walk/BoxGame.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "engine/core/Random.h"
#include "engine/time/Actions.h"
#include "engine/time/Easing.h"

namespace {

// Box 1 stands in the middle of the row: the x values are 366, 640 and 914.
Vec2 placeOfBox(int box) { return {640 + 274.f * static_cast<float>(box - 1), 374}; }

}  // namespace

const ViewBindings<BoxGame> BoxGame::bindings = {
    {"m_pNodeBoxes", &BoxGame::m_pNodeBoxes},
    {"m_pLabelTitle", &BoxGame::m_pLabelTitle},
    {"m_pLabelHint", &BoxGame::m_pLabelHint},
    {"m_pSpritePrize", &BoxGame::m_pSpritePrize},
};

Ref<BoxGame> BoxGame::create(const std::string& prize, std::function<void()> picked) {
    const Ref<BoxGame> game = loadView<BoxGame>("drift_box_game");
    if (!game) return game;
    game->m_prize = prize;
    game->m_picked = std::move(picked);
    at(game->m_pSpritePrize).picture(MItem::imageOfId(prize));
    // Boxes stay disabled until setupGame(). The handler holds a plain pointer, because a Ref kept
    // by the game's own child would keep the game alive.
    for (int box = 0; box < Boxes; ++box)
        at(game->m_pNodeBoxes, box).enabled(false).pressed([self = game.get(), box] { self->pick(box); });
    game->playIntro();
    return game;
}

void BoxGame::playIntro() {
    // The shuffle begins at 6.2 seconds, and its six swaps of 0.33 end at 8.18, just before
    // IntroTakes at 8.2.
    constexpr double SealsGather = 2.2, Shuffles = SealsGather + 4, Swap = 0.33;
    constexpr int Rounds = 6;
    at(m_pLabelTitle).visible(false).run(act::sequence({act::wait(SealsGather), act::show()}));
    at(m_pNodeBoxes).visible(false).run(act::sequence({act::wait(SealsGather + 1), act::show()}));
    // The prize appears at 3.2 seconds, rises at 4.5, drops into the middle box from 4.8 and is
    // hidden at 5.3, well before the boxes move.
    at(m_pSpritePrize)
        .scale(0)
        .place(placeOfBox(1))
        .run(act::sequence(
            {act::wait(SealsGather + 1), act::scaleTo(0.4, 2), act::wait(0.9),
             act::together({act::moveBy(0.3, {0, 180}), act::scaleTo(0.3, 1)}),
             act::together({act::moveBy(0.5, {0, -180})->ease(ease::in, 3), act::scaleTo(0.5, 0.2f)}),
             act::hide()}));
    for (int box = 0; box < Boxes; ++box) {
        std::vector<act::Step> steps{act::wait(Shuffles)};
        // Each round moves every box one place on, so no two share a place: box 0 goes to 1, 2, 0,
        // 1, 2, 0. Rounds is a multiple of Boxes, so all end where they began and setupGame() can
        // place them without a visible jump. The middle box arcs the other way.
        for (int round = 1; round <= Rounds; ++round)
            steps.push_back(act::jumpTo(Swap, placeOfBox((box + round) % Boxes), box == 1 ? -40 : 40, 1));
        at(m_pNodeBoxes, box).run(act::sequence(steps));
    }
    once(Shuffles, "sound", [] { MSound::playSound("chest_game1.mp3"); });
    once(IntroTakes, "stand", [this] { setupGame(); });
}

// Forces the final state whatever the intro was doing: timers and actions are stopped first, or
// they would go on to move or hide things afterwards.
void BoxGame::setupGame() {
    stopTimers();
    at(m_pSpritePrize).stop().visible(false);
    at(m_pLabelTitle).stop().visible(true);
    at(m_pLabelHint).stop().visible(true).run(act::blink(1));
    at(m_pNodeBoxes).stop().visible(true);
    for (int box = 0; box < Boxes; ++box) at(m_pNodeBoxes, box).stop().place(placeOfBox(box)).enabled(true);
}

void BoxGame::pick(int box) {
    m_box = box;
    // Locked before the callback, so that one round sends one pick; setupGame() unlocks them if
    // the request fails.
    for (int other = 0; other < Boxes; ++other) at(m_pNodeBoxes, other).enabled(false);
    m_picked();
}

void BoxGame::showResult(const JsonValue& award) {
    const auto open = [this](int box) { at(m_pNodeBoxes, box, 0).picture("ui/drift/box_open.png"); };
    MSound::playSound("chest_game2.mp3");
    at(m_pLabelHint).visible(false);
    open(m_box);
    const At prize = at(m_pSpritePrize).visible(true).scale(0);
    if (isWonBy(award)) {
        const Vec2 from = placeOfBox(m_box), middle = View::SCREEN_CENTER();
        // Takes 0.5 + 1 + 1.2 + 0.3 = 3 seconds, within the 3.5 of ResultTakes.
        prize.place(from).run(act::sequence(
            {act::wait(0.5),
             act::together(
                 {act::scaleTo(1, 2), act::curveTo(1, from + Vec2{0, 150}, middle + Vec2{0, 200}, middle)}),
             act::wait(1.2), act::fadeOut(0.3)}));
    } else {
        once(1, "others", [open] {
            for (int box = 0; box < Boxes; ++box) open(box);
        });
        // The offset is at least 1 and below Boxes, so the prize can't come out of the picked box:
        // box 2 with offset 1 gives box 0. It rises after one second, as the other boxes open.
        prize.place(placeOfBox((m_box + randomInt(1, Boxes - 1)) % Boxes))
            .run(act::sequence(
                {act::wait(1), act::together({act::moveBy(0.4, {0, 50}), act::scaleTo(0.4, 1)})}));
    }
    run(act::sequence({act::wait(ResultTakes), act::remove()}));
}
