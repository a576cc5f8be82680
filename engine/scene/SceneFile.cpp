/*
 * Makes trees of nodes from parsed scenes, either whole or into a root that its owner has already
 * made. Both ways use a Builder, which goes down the lines: it creates a node, applies its words,
 * builds its children in the room it offers, and then offers the node to the owner. Timelines come
 * last, as they need the finished tree. A registered class may load a file of its own while
 * another is being built, so builders nest, and a shared stack of open files stops a file from
 * holding itself. Classes have to be registered before a file that names them is built.
 */
#include "engine/scene/SceneFile.h"

#include <algorithm>
#include <map>

#include "engine/Director.h"
#include "engine/Layer.h"
#include "engine/Particles.h"
#include "engine/Row.h"
#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "engine/input/EditBox.h"
#include "engine/input/Menu.h"
#include "engine/scene/ParsedScene.h"
#include "engine/scene/Timelines.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "engine/text/Plaque.h"

namespace {

const SceneValue& making(const SceneLine& line, const char* name) {
    // Shared by all absent words: empty text, zeros and a count of 0. Being static, it can be
    // returned by reference.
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

// A null from `create` is allowed; build() then puts a plain node in its place.
struct Kind {
    const char* name;
    Ref<Node> (*create)(const SceneLine& line);
};

const Kind Kinds[] = {
    {"node", [](const SceneLine&) -> Ref<Node> { return make<Node>(); }},
    {"layer", [](const SceneLine&) -> Ref<Node> { return make<Layer>(); }},
    {"row", [](const SceneLine&) -> Ref<Node> { return make<Row>(Row::Direction::Across); }},
    {"column", [](const SceneLine&) -> Ref<Node> { return make<Row>(Row::Direction::Down); }},
    {"color", [](const SceneLine&) -> Ref<Node> { return make<ColorLayer>(); }},
    {"gradient", makeGradient},
    {"sprite", [](const SceneLine&) -> Ref<Node> { return make<Sprite>(); }},
    {"slice", [](const SceneLine&) -> Ref<Node> { return make<NineSlice>(nullptr); }},
    {"bar", [](const SceneLine&) -> Ref<Node> { return make<Bar>(); }},
    {"label", [](const SceneLine&) -> Ref<Node> { return make<Label>(); }},
    {"plaque",
     [](const SceneLine& line) -> Ref<Node> {
         return make<Plaque>(Picture::find(making(line, "ground").text), making(line, "padding").size());
     }},
    {"bitmap",
     [](const SceneLine& line) -> Ref<Node> { return make<BitmapLabel>("", making(line, "file").text); }},
    {"particles",
     [](const SceneLine& line) -> Ref<Node> { return Particles::create(making(line, "file").text); }},
    {"menu", [](const SceneLine&) -> Ref<Node> { return make<Menu>(); }},
    {"item", [](const SceneLine&) -> Ref<Node> { return make<MenuItem>(); }},
    {"control", [](const SceneLine&) -> Ref<Node> { return make<ControlButton>(); }},
    {"edit",
     [](const SceneLine& line) -> Ref<Node> {
         const std::string& ground = making(line, "ground").text;
         // The size is only a start: `fill` on the line replaces it later.
         return make<EditBox>(Size{200, 40}, ground.empty() ? nullptr : NineSlice::create(ground));
     }},
};

// A static inside the function exists from the first call on, so classes can be registered while
// other files' globals are still being made.
std::map<std::string, std::function<Ref<Node>()>, std::less<>>& gameClasses() {
    static std::map<std::string, std::function<Ref<Node>()>, std::less<>> classes;
    return classes;
}

// The files whose trees are being made, the innermost last.
std::vector<const ParsedScene*> beingBuilt;

// Comparing addresses is enough while the store hands out the same scene for the same name. If
// class A fills itself from a file that has a line of class A, the second attempt finds the scene
// here and ends what would be endless recursion.
bool holdsItself(const ParsedScene& scene) {
    if (std::ranges::find(beingBuilt, &scene) == beingBuilt.end()) return false;
    logWarning("ccb/%s holds itself", scene.name.c_str());
    return true;
}

// As large as the room, less margins: one for all sides, two for across and up, or left, right, top, bottom.
void fillRoom(Node& node, const SceneValue& margins, Size room) {
    // In a room of 640 by 360, 10,20 leaves 620 by 320; with a centred anchor the position is
    // 10+310, 20+160, that is 320,180. Three numbers are treated like one: the first holds for all
    // sides.
    const auto [a, b, c, d] = margins.numbers;
    const Insets free = margins.count == 4   ? Insets{a, b, c, d}
                        : margins.count == 2 ? Insets{a, a, b, b}
                                             : Insets{a, a, a, a};
    const Size size{room.width - free.left - free.right, room.height - free.top - free.bottom};
    // A label is given a box to set its text in, where other nodes get a plain size.
    if (auto* label = dynamic_cast<Label*>(&node))
        label->setBox(size);
    else
        node.setSize(size);
    node.setPlacedByAnchor(true);
    node.setPosition(Vec2{free.left, free.bottom} + size.at(node.anchor()));
}

// `room` is the size of the parent.
void applyWords(Node& node, const SceneLine& line, Size room) {
    const SceneValue &pin = making(line, "pin"), &margins = making(line, "fill");
    // The position starts from zero so that the line's own position becomes an offset from the
    // pinned point. For pin=top,left in a room of 640 by 360 that point is 0,360, and at=20,-30
    // ends at 20,330. Anchor and position are set before the properties, which may still change
    // them.
    if (!pin.text.empty()) {
        node.setPlacedByAnchor(true);
        node.setAnchor(pin.side());
        node.setPosition(0, 0);
    }
    for (const SceneProperty& property : line.properties) property.kind->apply(node, property.value);
    if (!pin.text.empty()) node.setPosition(node.position() + room.at(pin.side()));
    // Comes last because it needs the anchor that pin and properties have settled, and its size
    // and position replace theirs.
    if (margins.count > 0) fillRoom(node, margins, room);
}

class Builder {
public:
    // The shared pointer keeps the lines alive even if the store is cleared during the build. The
    // file stays on the stack for as long as the builder lives.
    Builder(std::shared_ptr<const ParsedScene> scene, SceneOwner* owner)
        : m_scene(std::move(scene)), m_owner(owner) {
        beingBuilt.push_back(m_scene.get());
    }
    // A copy would take an entry off the stack that it never put there.
    Builder(const Builder&) = delete;
    ~Builder() { beingBuilt.pop_back(); }

    Ref<Node> build(const SceneLine& line, Size room = Director::DesignSize) {
        Ref<Node> node = create(line);
        if (!node) {
            logWarning("ccb/%s: no %s can be made", m_scene->name.c_str(), line.kind.c_str());
            node = make<Node>();
        }
        fill(*node, line, room);
        return node;
    }

    // Also the entry for a root that the owner made, so nothing here may rely on create() having
    // run. The words go first, since the children are placed by the size that they give the node.
    void fill(Node& node, const SceneLine& line, Size room = Director::DesignSize) {
        applyWords(node, line, room);
        node.setTag(line.tag);
        // Scripts know a button that is no member by its handler.
        if (const std::string& name = line.member.empty() ? line.handler : line.member; !name.empty())
            node.notes().member = name;
        // A menu only gathers buttons: they stand in the room that it stands in.
        const Size inside = dynamic_cast<Menu*>(&node) ? room : node.size();
        // Children are complete before their parent is offered to the owner, so members arrive
        // from the leaves up.
        for (const SceneLine& child : line.children) node.addChild(build(child, inside), child.z, child.tag);
        if (!line.keys.empty()) m_actors.push_back({&node, &line});
        // Without an owner, members and button handlers are passed over without a warning.
        if (!m_owner) return;
        if (!line.member.empty() && !m_owner->assignMember(line.member, node))
            logWarning("ccb/%s: nobody wants the member %s", m_scene->name.c_str(), line.member.c_str());
        if (!line.handler.empty()) bindHandler(node, line.handler);
    }

    // Once the whole tree stands.
    void finish(Node& root) {
        // Call it once, after the tree is built: the gathered actors are moved into the timelines.
        // They point to lines of the scene, which is why the scene is handed over too. In a file
        // without timelines the keys have no effect.
        root.notes().file = m_scene->name;
        if (m_scene->timelines.empty()) return;
        Timelines::Calls calls;
        // A name that nobody handles gets an empty function, so every call in the file has
        // something to run.
        for (const SceneTimeline& timeline : m_scene->timelines)
            for (const auto& [time, name] : timeline.calls) findHandler(name, calls[name]);
        Ref<Timelines> timelines = make<Timelines>(m_scene, root, std::move(m_actors), std::move(calls));
        for (const SceneTimeline& timeline : m_scene->timelines)
            if (timeline.starts) timelines->run(timeline.name);
        if (m_owner) m_owner->setTimelines(timelines);
    }

    // Game classes are asked first, which lets them replace a built-in kind. If such a class
    // returns null, there is no falling back to the built-in one.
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

private:
    bool findHandler(const std::string& name, std::function<void(Node&)>& handler) {
        if (m_owner && m_owner->findHandler(name, handler)) return true;
        logWarning("ccb/%s: nobody handles %s", m_scene->name.c_str(), name.c_str());
        // Replaces whatever the owner may have left there, so the caller can run it without a
        // check.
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
    // A file inside itself gives null here, and the outer build goes on.
    if (!scene || holdsItself(*scene)) return nullptr;
    Builder builder(scene, nullptr);
    Ref<Node> root = builder.build(scene->root);
    builder.finish(*root);
    return root;
}

bool SceneFile::fill(Node& root, std::string_view file, SceneOwner& owner) {
    const auto scene = ParsedScene::find(file);
    if (!scene) {
        // The ending is added so that the owner hears the same form of name as scene->name below.
        owner.reportMissing(std::string(file) + (file.ends_with(".ccbi") ? "" : ".ccbi"));
        return false;
    }
    if (holdsItself(*scene)) return false;
    Builder builder(scene, &owner);
    // The root didn't pass through create(), so its class is noted here; the kind on the first
    // line makes no node.
    root.notes().className = scene->root.kind;
    builder.fill(root, scene->root);
    builder.finish(root);  // Its timelines ask for handlers too.
    owner.reportMissing(scene->name);
    return true;
}

// Wraps the names in a line that has nothing but a style and lets the shared kit write it out.
// Words that are no property, such as those for making a node, are skipped, and the rest apply in
// the order the kit gives.
void SceneFile::applyStyle(Node& node, std::string_view names) {
    const auto complain = [](const SceneWords&, const char* what, const std::string& word) {
        // The inner brackets matter: `what + ' '` alone would move the pointer instead of joining
        // text.
        logOnce(LogLevel::Warning, what + (' ' + word));
    };
    const SceneWords line{.named = {{"style", std::string(names)}}};
    for (const auto& [name, value] : SceneKit::shared().styled(line, complain).named)
        if (const auto* kind = ScenePropertyKind::find(name)) kind->apply(node, SceneValue::read(value));
}

Ref<Node> SceneFile::makeKind(std::string_view name) { return Builder::create({.kind = std::string(name)}); }

// Registering a name again replaces the earlier class; nodes already made stay as they are.
void SceneFile::registerClass(std::string name, std::function<Ref<Node>()> create) {
    gameClasses()[std::move(name)] = std::move(create);
}

std::string SceneFile::rootClass(std::string_view file) {
    const auto scene = ParsedScene::find(file);
    return scene ? scene->root.kind : std::string();
}

void SceneFile::forgetAll() { ParsedScene::forgetAll(); }
