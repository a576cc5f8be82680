/*
 * Gives the cut-ins the pieces of their timetables: nodes are placed, entrances and calls delayed,
 * and art named or made. Delays count from the moment an action is run, so a staging can set up
 * everything at once. Missing figures and portraits become empty nodes, which callers can place
 * and move unchecked.
 */
#include "Classes/Battle/CutIns/Staging.h"

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

namespace cutIns {

void put(Node& stage, const Ref<Node>& node, Vec2 place, int z, float scale) {
    node->setPosition(place);
    node->setScale(scale);
    stage.addChild(node, z);
}

// Null steps may be among them, as when a figure has no pose.
void enterAt(Node& node, double seconds, std::vector<act::Step> then) {
    node.setVisible(false);
    then.insert(then.begin(), {act::wait(seconds), act::show()});
    node.run(act::sequence(std::move(then)));
}

// The stage carries the action, so stopping its actions, as BattleSplash::cancel() does, also
// drops calls still to come.
void callAt(Node& stage, double seconds, std::function<void()> function) {
    stage.run(act::sequence({act::wait(seconds), act::call(std::move(function))}));
}

// Changes the given action itself and hands the same one back for use in a list.
act::Step eased(const act::Timed& action, Easing easing, float parameter) {
    action->ease(easing, parameter);
    return action;
}

EffectArt lightOf(const std::string& name) { return {effects::FieldFolder, name, effects::Light}; }

EffectArt speedLines() { return {"download/animates/drift/", "sudu", effects::Light}; }

std::string bannerOf(TeamType team) {
    return team == TeamType::Own ? "ui/battle/expand_z.png" : "ui/battle/expand_f.png";
}

Ref<Sprite> makeBanner(TeamType team) {
    const Ref<Sprite> cloth = Sprite::create(bannerOf(team));
    cloth->run(
        act::forever(act::sequence({act::wait(0.12), act::flipY(true), act::wait(0.12), act::flipY(false)})));
    return cloth;
}

EffectArt artOfFigure(const std::string& model) {
    const std::string name = model.empty() ? "" : HeroTypes::frontModelOfId(model);
    return {HeroPoses::folderOfCloseUp(name), name, {}};
}

Ref<Node> makeFigure(const EffectArt& art) {
    const Ref<Node> figure = art ? CCHierarchiesSprite::create(art.folder, art.name) : nullptr;
    return figure ? figure : make<Node>();
}

act::Step poseOf(const Node& figure) {
    const auto* animated = dynamic_cast<const CCHierarchiesSprite*>(&figure);
    // The empty node that makeFigure() gives for a missing figure fails the cast, so it has no
    // pose either.
    if (!animated || !animated->getAnimation()->getAnimationByName("holdsk")) return nullptr;
    return CCHierarchiesAnimate::create("holdsk", animated->getAnimation());
}

Ref<Sprite> portraitOf(const std::string& model) {
    return model.empty() ? make<Sprite>() : HeroPoses::imageOf(model, HeroPoses::Striking);
}

}  // namespace cutIns
