/*
 * Describes how a figure moves and poses. A motion is a row of stances with times from 0 to 1, and
 * small helpers build such rows from a few key stances. gaitsOf picks a style's attacks, works out
 * the other motions scaled to that style's limbs, then lets change replace those for which a
 * drawing brings its own words. portraitStanceOf takes a single stance from the style or the table
 * of poses. Unknown names of styles, motions, values and poses throw.
 */
#include "Gaits.h"

#include <algorithm>
#include <stdexcept>

namespace {

using Stances = std::vector<Stance>;

// Works on a copy, so one stance can be set at several times.
Stance at(float time, Stance stance) {
    stance.time = time;
    return stance;
}

// The same stance at both times holds it still between them: flinching at 0.2 and 0.5 starts from
// rest at 0, stays bent until 0.5 and is back at rest at 1. The last {1} sets only the time,
// Stance's first field.
Stances thereAndBack(Stance there, float from, float until) {
    return {{}, at(from, there), at(until, there), {1}};
}

// Ends on the stance it began with, so a loop closes without a jump. The first argument keeps its
// own time, which must be 0.
Stances swaying(Stance one, Stance other) { return {one, at(0.5f, other), at(1, one)}; }

// The battle lets a blow land half way through the motion.
Stances blow(Stance windUp, Stance hit) {
    // An arm that went over the head comes to rest by completing its turn.
    const Stance rest{.time = 1, .arm = hit.arm > 180 ? 360.f : 0};
    // The hit stands twice, to be held from 0.5 to 0.7. In the overhead blow the arm goes 0, 115,
    // 250, 360, ever onwards; a rest of 0 would send it back the way it came, though both angles
    // look the same.
    return {{}, at(0.3f, windUp), at(0.5f, hit), at(0.7f, hit), rest};
}

// One round is two steps: the legs' stride changes sign at 0.5 and is back at 1.
Stances stepping(float stride, float bounce, float lean, float arms) {
    const Stance left{
        .lean = lean, .arm = arms, .weapon = arms / 3, .offarm = -arms, .stride = stride, .sway = lean};
    const Stance right{.lean = lean, .arm = -arms, .offarm = arms, .stride = -stride, .sway = lean};
    // Legs and arms are at 0 here, as they pass each other, and the body is at its highest because
    // negative y is up. Running, with a lean of 9 and a bounce of 10, gives y -10 and sway 21.
    const Stance between{.y = -bounce, .lean = lean, .head = -2, .sway = lean * 2 + 3};
    return {left, at(0.25f, between), at(0.5f, right), at(0.75f, between), at(1, left)};
}

const Stances overhead =
    blow({.x = -12, .lean = -10, .head = -6, .arm = 115, .weapon = -45, .offarm = -25, .sway = -6},
         {.x = 38, .lean = 15, .head = 4, .arm = 250, .weapon = 118, .offarm = 45, .stride = 26, .sway = 16});
const Stances stab =
    blow({.x = -18, .lean = -7, .arm = 45, .weapon = 98, .offarm = -30, .sway = -5},
         {.x = 46, .lean = 13, .arm = -118, .weapon = 102, .offarm = 50, .stride = 30, .sway = 18});
// The one blow whose hit lies further back than its wind-up, x -14 after -6: the figure recoils
// instead of lunging.
const Stances shot = blow(
    {.x = -6, .lean = -6, .arm = -95, .weapon = 104, .offarm = -45, .stride = 14},
    {.x = -14, .lean = -9, .arm = 55, .weapon = 20, .offarm = -55, .prop = -8, .stride = 14, .sway = 14});
const Stances spell =
    blow({.y = -6, .lean = -8, .head = -8, .arm = 80, .weapon = -18, .offarm = 20, .sway = -6},
         {.x = 16, .lean = 9, .arm = -95, .weapon = 72, .offarm = -60, .prop = 14, .stride = 14, .sway = 14});
const Stances pounce =
    blow({.x = -22, .lean = -9, .head = -12, .arm = 28, .offarm = -28, .sway = -14},
         {.x = 58, .y = -8, .lean = 11, .head = 12, .arm = -30, .offarm = 24, .stride = 28, .sway = 16});
// The wind-up is in the air at y -48 and the hit is back on the ground.
const Stances leap =
    blow({.x = 6, .y = -48, .lean = -14, .head = -8, .arm = 36, .offarm = -36, .stride = -18, .sway = 12},
         {.x = 52, .lean = 9, .head = 14, .arm = -20, .offarm = 20, .stride = 20, .sway = -12});

// The attacks are references, so they must be bound to constants that live as long as the table,
// not to rows written in place.
struct Style {
    const Stances &attack, &otherAttack;
    Stance portrait;
    float reach = 1;  // how much of a person's arm movements its limbs make
    bool flies = false;
};

const std::map<std::string, Style> styles = {
    {"swing",
     {overhead,
      stab,
      {.lean = -2, .head = 5, .arm = 32, .weapon = -16, .offarm = -8, .stride = 9, .sway = 6}}},
    {"thrust",
     {stab,
      overhead,
      {.lean = 2, .head = -5, .arm = 26, .weapon = -2, .offarm = -12, .stride = 11, .sway = 7}}},
    {"shoot",
     {shot,
      shot,
      {.lean = -3, .head = 6, .arm = 12, .weapon = -22, .offarm = -32, .prop = 10, .stride = 12, .sway = 8}}},
    {"cast",
     {spell, spell, {.lean = 2, .head = -7, .arm = 38, .weapon = -3, .offarm = -34, .stride = 3, .sway = 5}}},
    {"beast", {pounce, leap, {}, 0.25f}},
    {"flyer", {pounce, leap, {}, 0.25f, true}},
};

// For pictures. One with a style after its name holds for that style alone.
// clang-format off
const std::map<std::string, Stance> poses = {
    {"talk",    {.lean = 4, .head = 5, .arm = 4, .weapon = -14, .offarm = -52, .prop = 8, .stride = 4, .sway = 4}},
    {"exclaim", {.lean = 8, .head = -7, .arm = 62, .weapon = -22, .offarm = -66, .prop = 16, .stride = 20, .sway = 18}},
    {"ponder",  {.lean = -3, .head = -11, .arm = -12, .weapon = -42, .offarm = 14, .prop = -6, .sway = -4}},
    {"point",   {.lean = 5, .head = 8, .arm = 48, .weapon = -30, .offarm = -70, .prop = 10, .stride = 10, .sway = 10}},
    {"wander",  {.lean = 7, .head = -12, .arm = -6, .weapon = -48, .offarm = 10, .stride = 26, .sway = 16}},
    {"cheer",   {.lean = -3, .head = -8, .arm = 74, .weapon = -12, .offarm = -72, .prop = 14, .stride = 16, .sway = 12}},
    {"leap",    {.lean = -5, .head = 12, .arm = 66, .weapon = -8, .offarm = -58, .prop = 20, .stride = 32, .sway = 24, .tilt = -9}},
    {"strike",  {.lean = 8, .head = -12, .arm = 66, .weapon = -38, .offarm = -52, .prop = 8, .stride = 38, .sway = 26, .tilt = 9}},
    {"strike thrust", {.lean = 9, .head = -12, .arm = -14, .weapon = 92, .offarm = -64, .stride = 40, .sway = 26, .tilt = 5}},
    {"strike shoot",  {.lean = 3, .head = -13, .arm = 8, .weapon = 96, .offarm = -44, .prop = 10, .stride = 36, .sway = 26, .tilt = 6}},
    {"strike cast",   {.lean = 7, .head = -11, .arm = 62, .weapon = -26, .offarm = -66, .prop = 12, .stride = 22, .sway = 24, .tilt = 11}},
};
// clang-format on

const std::map<std::string, float Stance::*> stanceValues = {
    {"x", &Stance::x},           {"y", &Stance::y},       {"lean", &Stance::lean},
    {"head", &Stance::head},     {"arm", &Stance::arm},   {"weapon", &Stance::weapon},
    {"offarm", &Stance::offarm}, {"prop", &Stance::prop}, {"stride", &Stance::stride},
    {"sway", &Stance::sway},     {"tall", &Stance::tall},
};

// It begins and ends at rest, unless the words tell otherwise.
void change(Gait& gait, const std::vector<std::string>& words) {
    // An empty list throws here, as does a first word that doesn't begin with a number.
    gait.frames = std::stoi(words.at(0));
    // Drops all the style's stances; name and loops stay as they were.
    gait.stances = {{}};
    for (size_t i = 1; i < words.size(); ++i) {
        const size_t equals = words[i].find('=');
        if (equals == std::string::npos) {
            // A time opens a new stance at rest, not a copy of the one before: after `0.3 y=-20
            // 0.6 tall=0.8`, y is 0 again at 0.6. A time of 0 opens none, as the first stance is
            // already there. Times must rise, for nothing sorts them.
            const float time = std::stof(words[i]);
            if (time > 0) gait.stances.push_back({.time = time});
            continue;
        }
        // Fetched anew for each word, since push_back may move the stances.
        Stance& stance = gait.stances.back();
        // The table below holds only float fields, so this flag is matched as a whole word.
        if (words[i] == "winces=1") {
            stance.winces = true;
            continue;
        }
        const auto value = stanceValues.find(words[i].substr(0, equals));
        if (value == stanceValues.end())
            throw std::runtime_error('"' + words[i] + "\" is no part of a stance");
        stance.*value->second = std::stof(words[i].substr(equals + 1));
    }
    // A loop closes on its own first stance, which words before the first time may have changed.
    if (gait.stances.back().time < 1) gait.stances.push_back(at(1, gait.loops ? gait.stances[0] : Stance{}));
}

const Style& styleOf(const std::string& name) {
    const auto found = styles.find(name);
    if (found == styles.end()) throw std::runtime_error("There is no style \"" + name + '"');
    return found->second;
}

}  // namespace

std::vector<Gait> gaitsOf(const std::string& name, const Moves& moves) {
    const Style& style = styleOf(name);
    const float reach = style.reach;
    const Stance raised{.y = -26,
                        .lean = -5,
                        .head = -10,
                        .arm = 105 * reach,
                        .weapon = 4,
                        .offarm = -95 * reach,
                        .stride = 10,
                        .sway = 16};
    const Stance crouched{
        .y = 5, .lean = 6, .head = 8, .arm = -25 * reach, .weapon = 20, .offarm = 25 * reach};
    const Stance flinching{.x = -16,
                           .lean = -15,
                           .head = -12,
                           .arm = 40 * reach,
                           .weapon = -30,
                           .offarm = -55 * reach,
                           .prop = -15,
                           .sway = -14,
                           .winces = true};
    const Stance guarding{.x = -8,
                          .y = 3,
                          .lean = -6,
                          .head = 8,
                          .arm = -85 * reach,
                          .weapon = 48,
                          .offarm = -40 * reach,
                          .stride = 14};
    // A short reach halves only part of the lean: at reach 0.25 a lean of 9 becomes 5.625, while
    // the head takes all 9.
    auto drooping = [&](float lean) {
        return Stance{.y = 4,
                      .lean = lean * (reach + 1) / 2,
                      .head = lean,
                      .arm = -20,
                      .weapon = -55,
                      .offarm = 25,
                      .prop = 20,
                      .winces = true};
    };
    const Stances flapping =
        swaying({.arm = 18, .offarm = -18}, {.y = -12, .arm = -24, .offarm = 24, .sway = 8});
    const Stances breathing =
        swaying({}, {.y = 3, .head = 2.5f, .arm = 5, .weapon = -3, .offarm = -5, .sway = 5});
    // The order matters: idle must come first, because a calm figure keeps only the first gait,
    // and attack2 must follow attack, because the loop below reaches it with std::next.
    std::vector<Gait> gaits = {
        {"idle", style.flies ? 22 : 40, true, style.flies ? flapping : breathing},
        {"walk", 24, true, style.flies ? flapping : stepping(20, 4, 2, 12)},
        {"run", 16, true, style.flies ? flapping : stepping(36, 10, 9, 26)},
        {"attack", 21, false, style.attack},
        {"attack2", 21, false, style.otherAttack},
        {"skill", 31, false, {{}, at(0.2f, crouched), at(0.45f, raised), at(0.75f, raised), {1}}},
        {"holdsk", 20, false, thereAndBack(raised, 0.3f, 0.8f)},
        {"be_atk", 12, false, thereAndBack(flinching, 0.2f, 0.5f)},
        {"defense", 16, false, thereAndBack(guarding, 0.25f, 0.7f)},
        {"weak", 40, true, swaying(drooping(9), drooping(14))},
        {"win", 20, true, swaying({.arm = 70 * reach, .offarm = -50 * reach}, raised)},
    };
    for (const auto& [motion, words] : moves) {
        const auto own = std::ranges::find(gaits, motion, &Gait::name);
        if (own == gaits.end()) throw std::runtime_error("There is no motion \"" + motion + '"');
        change(*own, words);
        // Who strikes in a way of its own has no other.
        if (const auto other = std::next(own); motion == "attack" && !moves.contains(other->name))
            change(*other, words);
    }
    return gaits;
}

// A pose for the style wins over the general one: "strike" for "thrust" finds "strike thrust", for
// "swing" plain "strike". The card's stance belongs to the style already and isn't scaled.
Stance portraitStanceOf(const std::string& name, const std::string& pose) {
    const Style& style = styleOf(name);
    if (pose == "card") return style.portrait;
    auto found = poses.find(pose + " " + name);
    if (found == poses.end()) found = poses.find(pose);
    if (found == poses.end()) throw std::runtime_error("There is no pose \"" + pose + '"');
    Stance stance = found->second;
    // The table has a person's arms; at reach 0.25 a cheering arm of 74 becomes 18.5.
    stance.arm *= style.reach;
    stance.offarm *= style.reach;
    return stance;
}
