#pragma once

#include <optional>
#include <string>

#include "Classes/Battle/Scene/MCondition.h"
#include "engine/Node.h"

// Plays the lights, bursts and clouds of a battle. What is missing is left out and takes no time: nothing
// waits for an effect.
namespace effects {

inline const std::string SkillFolder = "download/animates/effects/";
inline const std::string FieldFolder = "download/animates/battle/skill/";
inline const std::string SceneFolder = "download/animates/other/";
inline constexpr Blend Light{770, 1};

struct How {
    Vec2 place;
    float scale = 1;
    double stretch = 1;  // Of the animation's own length.
    float burst = 2;     // For so long sparks come, which have no length of their own.
    double delay = 0;
    double pause = 0;  // Between two rounds of a loop.
    int z = 0;         // An animation that asks to lie behind the fighters has its way.
    int tag = Node::NoTag;
};

// In seconds from its start, without the delay.
struct Timing {
    double length = 0;
    std::optional<double> hit, shake;  // As its marks say.
};

// Once, with the sprite that its file wants beside it; then it leaves.
Timing play(Node* parent, const EffectArt& art, const How& how);
// Until it is removed. Null when it is missing.
Node* loop(Node* parent, const EffectArt& art, const How& how);

// From 0 to 63, the same for each copy: drawn one after the other, they share a draw call.
int depthOf(const EffectArt& art);

// An animation is read once for a battle: when it is first played, or before that, in a quiet moment. Its
// pixels cost far more: they are there at once for as long as what prepare() returns is held.
void read(const EffectArt& art);
Ref<Object> prepare(const EffectArt& art);
void forgetAll();

}  // namespace effects
