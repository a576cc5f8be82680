#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <map>

#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "engine/scene/ParsedScene.h"
#include "engine/scene/Timelines.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"

namespace {

const SceneValue& making(const SceneLine& line, const char* name) {
    static const SceneValue none;
    const auto found = line.making.find(name);
    return found == line.making.end() ? none : found->second;
}

Ref<Node> makeGradient(const SceneLine& line) {
    const SceneValue& direction = making(line, "direction");
    return make<GradientLayer>(GradientLayer::End{making(line, "from").color()},
                               GradientLayer::End{making(line, "to").color()},
                               direction.count ? direction.pair() : Vec2{0, -1});
}

struct Kind {
    const char* name;
    Ref<Node> (*create)(const SceneLine& line);
};

const Kind Kinds[] = {
    {"node", [](const SceneLine&) -> Ref<Node> { return make<Node>(); }},
    {"layer", [](const SceneLine&) -> Ref<Node> { return make<Layer>(); }},
    {"color", [](const SceneLine&) -> Ref<Node> { return make<ColorLayer>(); }},
    {"gradient", makeGradient},
    {"sprite", [](const SceneLine&) -> Ref<Node> { return make<Sprite>(); }},
    {"slice", [](const SceneLine&) -> Ref<Node> { return make<NineSlice>(nullptr); }},
    {"bar", [](const SceneLine&) -> Ref<Node> { return make<Bar>(); }},
    {"label", [](const SceneLine&) -> Ref<Node> { return make<Label>(); }},
    {"bitmap",
     [](const SceneLine& line) -> Ref<Node> { return make<BitmapLabel>("", making(line, "file").text); }},
    {"particles",
     [](const SceneLine& line) -> Ref<Node> { return Particles::create(making(line, "file").text); }},
    {"menu", [](const SceneLine&) -> Ref<Node> { return make<Menu>(); }},
    {"item", [](const SceneLine&) -> Ref<Node> { return make<MenuItem>(); }},
    {"button", [](const SceneLine&) -> Ref<Node> { return make<ControlButton>(); }},
    {"edit",
     [](const SceneLine& line) -> Ref<Node> {
         const std::string& ground = making(line, "ground").text;
         return make<EditBox>(Size{200, 40}, ground.empty() ? nullptr : NineSlice::create(ground));
     }},
};

std::map<std::string, std::function<Ref<Node>()>, std::less<>>& gameClasses() {
    static std::map<std::string, std::function<Ref<Node>()>, std::less<>> classes;
    return classes;
}

// The files whose trees are being made, the innermost last.
std::vector<const ParsedScene*> beingBuilt;

bool holdsItself(const ParsedScene& scene) {
    if (std::ranges::find(beingBuilt, &scene) == beingBuilt.end()) return false;
    logWarning("ccb/%s holds itself", scene.name.c_str());
    return true;
}

class Builder {
public:
    Builder(std::shared_ptr<const ParsedScene> scene, SceneOwner* owner)
        : m_scene(std::move(scene)), m_owner(owner) {
        beingBuilt.push_back(m_scene.get());
    }
    Builder(const Builder&) = delete;
    ~Builder() { beingBuilt.pop_back(); }

    Ref<Node> build(const SceneLine& line) {
        Ref<Node> node = create(line);
        if (!node) {
            logWarning("ccb/%s: no %s can be made", m_scene->name.c_str(), line.kind.c_str());
            node = make<Node>();
        }
        fill(*node, line);
        return node;
    }

    void fill(Node& node, const SceneLine& line) {
        for (const SceneProperty& property : line.properties) property.kind->apply(node, property.value);
        node.setTag(line.tag);
        // Scripts know a button that is no member by its handler.
        if (const std::string& name = line.member.empty() ? line.handler : line.member; !name.empty())
            node.notes().member = name;
        for (const SceneLine& child : line.children) node.addChild(build(child), child.z, child.tag);
        if (!line.keys.empty()) m_actors.push_back({&node, &line});
        if (!m_owner) return;
        if (!line.member.empty() && !m_owner->assignMember(line.member, node))
            logWarning("ccb/%s: nobody wants the member %s", m_scene->name.c_str(), line.member.c_str());
        if (!line.handler.empty()) bindHandler(node, line.handler);
    }

    // Once the whole tree stands.
    void finish(Node& root) {
        root.notes().file = m_scene->name;
        if (m_scene->timelines.empty()) return;
        Timelines::Calls calls;
        for (const SceneTimeline& timeline : m_scene->timelines)
            for (const auto& [time, name] : timeline.calls) findHandler(name, calls[name]);
        Ref<Timelines> timelines = make<Timelines>(m_scene, root, std::move(m_actors), std::move(calls));
        for (const SceneTimeline& timeline : m_scene->timelines)
            if (timeline.starts) timelines->run(timeline.name);
        if (m_owner) m_owner->setTimelines(timelines);
    }

private:
    static Ref<Node> create(const SceneLine& line) {
        if (const auto known = gameClasses().find(line.kind); known != gameClasses().end()) {
            Ref<Node> node = known->second();
            if (node) node->notes().className = line.kind;
            return node;
        }
        for (const Kind& kind : Kinds)
            if (line.kind == kind.name) return kind.create(line);
        return nullptr;
    }

    bool findHandler(const std::string& name, std::function<void(Node&)>& handler) {
        if (m_owner && m_owner->findHandler(name, handler)) return true;
        logWarning("ccb/%s: nobody handles %s", m_scene->name.c_str(), name.c_str());
        handler = [](Node&) {};
        return false;
    }

    void bindHandler(Node& node, const std::string& name) {
        auto* item = dynamic_cast<MenuItem*>(&node);
        std::function<void(Node&)> handler;
        if (!item)
            logWarning("ccb/%s: only buttons have a handler, and this has %s", m_scene->name.c_str(),
                       name.c_str());
        else if (findHandler(name, handler))
            item->setHandler([handler](MenuItem& sender) { handler(sender); });
    }

    std::shared_ptr<const ParsedScene> m_scene;
    SceneOwner* m_owner;
    std::vector<Timelines::Actor> m_actors;
};

}  // namespace

Ref<Node> SceneFile::load(std::string_view file) {
    const auto scene = ParsedScene::find(file);
    if (!scene || holdsItself(*scene)) return nullptr;
    Builder builder(scene, nullptr);
    Ref<Node> root = builder.build(scene->root);
    builder.finish(*root);
    return root;
}

bool SceneFile::fill(Node& root, std::string_view file, SceneOwner& owner) {
    const auto scene = ParsedScene::find(file);
    if (!scene) {
        owner.reportMissing(std::string(file) + (file.ends_with(".ccbi") ? "" : ".ccbi"));
        return false;
    }
    if (holdsItself(*scene)) return false;
    Builder builder(scene, &owner);
    root.notes().className = scene->root.kind;
    builder.fill(root, scene->root);
    builder.finish(root);  // Its timelines ask for handlers too.
    owner.reportMissing(scene->name);
    return true;
}

void SceneFile::registerClass(std::string name, std::function<Ref<Node>()> create) {
    gameClasses()[std::move(name)] = std::move(create);
}

std::string SceneFile::rootClass(std::string_view file) {
    const auto scene = ParsedScene::find(file);
    return scene ? scene->root.kind : std::string();
}

void SceneFile::forgetAll() { ParsedScene::forgetAll(); }
