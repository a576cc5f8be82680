#pragma once

#include <string>
#include <vector>

#include "Classes/Battle/CutIns/CutIn.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "engine/Sprite.h"
#include "engine/time/Actions.h"

// The cut-ins, each as one timetable: it puts all its pictures on an empty stage, tells each when to come
// and go, and gives the seconds of the whole. No part waits for another.
namespace cutIns {

double stageUltimate(Node& stage, const CutIn& cutIn);
double stageTeamSkill(Node& stage, const CutIn& cutIn);
double stageSpirit(Node& stage, const CutIn& cutIn);

// What one plays later than in its first moment, so that workers can begin with it.
struct Props {
    std::vector<EffectArt> effects;
    std::vector<std::string> sounds;
};
Props propsOfUltimate(const CutIn& cutIn);
Props propsOfTeamSkill(const CutIn& cutIn);
Props propsOfSpirit(const CutIn& cutIn);

// --- What they share
inline constexpr Size Window{1280, 720};
inline constexpr Vec2 Centre{640, 360};
inline constexpr const char* NightSky = "ui/bg/xk_GB.png";
inline constexpr const char* NameFont = "brush-bold";  // As titles have it.

void put(Node& stage, const Ref<Node>& node, Vec2 place, int z, float scale = 1);
// Hidden until then.
void enterAt(Node& node, double seconds, std::vector<act::Step> then = {});
void callAt(Node& stage, double seconds, std::function<void()> function);
act::Step eased(const act::Timed& action, Easing easing, float parameter = 0);

// One of the cut-ins' own animations, which add light.
EffectArt lightOf(const std::string& name);
EffectArt speedLines();
std::string bannerOf(TeamType team);
// A band of rushing streaks in the colour of the side, as wide as the window.
Ref<Sprite> makeBanner(TeamType team);

// A hero seen from the front, who stands on the node's position. Never null.
EffectArt artOfFigure(const std::string& model);
Ref<Node> makeFigure(const EffectArt& art);
// The figure gathers its strength; null when it can't.
act::Step poseOf(const Node& figure);
// The whole picture of a hero. Never null.
Ref<Sprite> portraitOf(const std::string& model);

}  // namespace cutIns
