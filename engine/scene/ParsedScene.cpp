/*
 * Turns the text of a scene file into a tree of lines with their properties, keys and timelines,
 * and keeps each usable result by name. A lookup first asks the store; on a miss it reads the
 * file, weighs it against the packaged copy, and has the shared kit write out the lines before the
 * reader sorts them into the tree. The reader goes from top to bottom and remembers the last line
 * of each depth, so a line's place depends on those before it. No nodes are made here.
 */
#include "engine/scene/ParsedScene.h"

#include <algorithm>
#include <set>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/time/Easing.h"

namespace {

// Bounds the recursion of all that later walks the tree. The root has depth 0, so 65 levels fit; a
// line below a refused one is cut to depth 65 and refused as well.
constexpr int DeepestLine = 64;

struct EasingName {
    const char* name;
    Easing easing;
    float parameter;
};
constexpr EasingName Easings[] = {
    {"in", ease::in, 2},
    {"out", ease::out, 2},
    {"inout", ease::inOut, 2},
    {"sineout", ease::sineOut, 0},
    {"sineinout", ease::sineInOut, 0},
    {"backout", ease::backOut, 0},
    {"elasticout", ease::elasticOut, 0.3f},
};

// The words that go into making a node and placing it in its parent; all others are its properties.
constexpr std::string_view MakingWords[] = {"from",   "to",      "direction", "file",
                                            "ground", "padding", "pin",       "fill"};

using Words = SceneWords;

class Reader {
public:
    explicit Reader(ParsedScene& scene) : m_scene(scene) {}

    void read(std::string_view text, const SceneKit& kit) {
        const auto complainOf = [this](const Words& line, const char* what, const std::string& word) {
            // The kit complains before the loop below has set a number, so it is taken from the
            // line at fault.
            m_number = line.number;
            complain(what, word);
        };
        for (const Words& words : kit.writeOut(Words::readLines(text), complainOf)) {
            m_number = words.number;
            // A line can stand at most one level below the last node: after a lone root, depth 3
            // becomes 1. This also keeps every index into m_path valid.
            const std::size_t depth = std::min(words.depth, m_path.size());
            if (words.plain.empty())
                complain("a line begins with a kind, not with",
                         words.named.empty() ? "" : words.named[0].first);
            else if (words.plain[0] == "timeline")
                readTimeline(words);
            else if (words.plain[0].starts_with('@'))
                readKey(words, depth);
            else
                readNode(words, depth);
        }
    }

private:
    void complain(const char* what, const std::string& word) const {
        logWarning("ccb/%s:%d: %s %s", m_scene.name.c_str(), m_number, what, word.c_str());
    }

    // What is no property goes to `other`, which answers whether it knows the word.
    template <class Other>
    void readProperties(const Words& words, std::vector<SceneProperty>& properties, Other other) const {
        for (const auto& [name, value] : words.named) {
            if (const auto* kind = ScenePropertyKind::find(name))
                properties.push_back({kind, SceneValue::read(value)});
            else if (!other(name, value))
                complain("no such property:", name);
        }
        // Kinds are compared by address, which is their order of effect. The sort must be stable
        // so that a property named twice is applied in the order written, and the last one wins.
        std::stable_sort(properties.begin(), properties.end(),
                         [](const SceneProperty& a, const SceneProperty& b) { return a.kind < b.kind; });
    }

    // timeline Default start length=1.5 next=Loop call=0.5,onStep
    void readTimeline(const Words& words) {
        SceneTimeline timeline;
        // The first word after "timeline" is taken as the name even if it is "start"; only from
        // the second on does that word set the flag.
        for (std::size_t i = 1; i < words.plain.size(); ++i) {
            if (i > 1 && words.plain[i] == "start")
                timeline.starts = true;
            else
                timeline.name = words.plain[i];
        }
        for (const auto& [name, value] : words.named) {
            if (name == "length")
                timeline.length = SceneValue::read(value).numbers[0];
            else if (name == "next")
                timeline.next = value;
            else if (name == "call")
                timeline.calls.emplace_back(SceneValue::read(value).numbers[0],
                                            value.substr(value.find(',') + 1));
            else
                complain("no such property:", name);
        }
        m_scene.timelines.push_back(std::move(timeline));
    }

    // @Default 0.3 scale=1 ease=out
    void readKey(const Words& words, std::size_t depth) {
        // Keys never enter m_path, so several in a row at one depth all belong to the same node.
        if (depth == 0 || words.plain.size() < 2)
            return complain("a moment stands below its node and names a timeline and a time:",
                            words.plain[0]);
        SceneKey key{.timeline = words.plain[0].substr(1),
                     .time = SceneValue::read(words.plain[1]).numbers[0]};
        readProperties(words, key.properties, [&](const std::string& name, const std::string& value) {
            // An unknown easing is answered with false and logged like an unknown property; the
            // key then keeps its null easing.
            const auto easing = std::find_if(std::begin(Easings), std::end(Easings),
                                             [&](const EasingName& other) { return value == other.name; });
            if (name != "ease" || easing == std::end(Easings)) return false;
            key.easing = easing->easing, key.easingParameter = easing->parameter;
            return true;
        });
        auto& keys = m_path[depth - 1]->keys;
        // Keys of all the node's timelines share one list, ordered by time. With 0 and 0.5
        // present, 0.3 goes between them; equal times keep the order of the file. The search is
        // over before insert() moves the key away.
        const auto later = [&](const SceneKey& other) { return other.time > key.time; };
        keys.insert(std::find_if(keys.begin(), keys.end(), later), std::move(key));
    }

    // label m_pLabelName tag=3 at=640,360 text="Hello"
    void readNode(const Words& words, std::size_t depth) {
        if (depth == 0 && !m_scene.root.kind.empty())
            return complain("a file has one root, and more than one is", words.plain[0]);
        if (depth > DeepestLine) return complain("too deep:", words.plain[0]);
        // The path is cut before the parent's list grows: emplace_back may move the older
        // siblings, and pointers to them must be gone by then. The ancestors lie in other lists
        // and stay where they are.
        m_path.resize(depth);
        SceneLine& line = depth == 0 ? m_scene.root : m_path[depth - 1]->children.emplace_back();
        line.kind = words.plain[0];
        line.number = m_number;
        if (words.plain.size() > 1) line.member = words.plain[1];
        // Only words that are no property get here. Those for making are kept apart because the
        // node's creation and placing need them by name.
        readProperties(words, line.properties, [&](const std::string& name, const std::string& value) {
            if (name == "tag")
                line.tag = leadingInt(value);
            else if (name == "z")
                line.z = leadingInt(value);
            else if (name == "on")
                line.handler = value;
            else if (std::ranges::count(MakingWords, name))
                line.making[name] = SceneValue::read(value);
            else
                return false;
            return true;
        });
        m_path.push_back(&line);
    }

    ParsedScene& m_scene;
    std::vector<SceneLine*> m_path;  // The last line of each depth.
    int m_number = 0;
};

// Keys carry the ".ccbi" ending. Shared pointers let a tree under construction keep its scene
// after the store is cleared.
std::unordered_map<std::string, std::shared_ptr<const ParsedScene>>& known() {
    static std::unordered_map<std::string, std::shared_ptr<const ParsedScene>> scenes;
    return scenes;
}

// What the game's code finds nodes by: members, handlers, and tags below those.
void gatherNames(const SceneLine& line, std::string name, std::set<std::string>& names) {
    // Below the member m_pMenu, a child with tag 3 is "m_pMenu/3" and its own child with tag 2 is
    // "m_pMenu/3/2". A line with none of the three passes its parent's name on. The name is a
    // copy, so siblings don't affect each other.
    if (!line.member.empty())
        name = line.member;
    else if (!line.handler.empty())
        name = line.handler;
    else if (line.tag >= 0)
        name += '/' + std::to_string(line.tag);
    names.insert(name);
    for (const SceneLine& child : line.children) gatherNames(child, name, names);
}

std::set<std::string> namesOf(const ParsedScene& scene) {
    std::set<std::string> names;
    if (!scene.root.kind.empty()) gatherNames(scene.root, "", names);
    return names;
}

// A downloaded file that lacks what the code finds in the client's own copy is damaged: that copy counts, or
// a page before the update that would mend it could lock the player out for good.
std::shared_ptr<const ParsedScene> readBest(const std::string& name) {
    const std::string path = "ccb/" + name, found = Files::fullPath(path), own = Files::packagedPath(path);
    const auto read = [&](const std::string& file) {
        // A file that can't be read counts as empty text and yields a scene without a root, which
        // find() turns into null.
        return std::make_shared<const ParsedScene>(
            ParsedScene::read(name, Files::read(file).value_or(""), SceneKit::shared()));
    };
    auto scene = read(found);
    if (own.empty() || own == found) return scene;
    auto shipped = read(own);
    // Both sets are sorted, as includes() demands. The downloaded file may have more names than
    // the packaged one, but not fewer.
    if (std::ranges::includes(namesOf(*scene), namesOf(*shipped))) return scene;
    logWarning("%s is damaged; the client's own copy takes its place", found.c_str());
    return shipped;
}

}  // namespace

std::shared_ptr<const ParsedScene> ParsedScene::find(std::string_view file) {
    std::string name(file);
    if (!name.ends_with(".ccbi")) name += ".ccbi";
    if (const auto scene = known().find(name); scene != known().end()) return scene->second;
    logDebug("load ccb file:ccb/%s", name.c_str());
    const auto scene = readBest(name);
    // A failure isn't stored, so the next call looks for the file again, while the message is
    // logged just once.
    if (scene->root.kind.empty()) {
        const bool isThere = Files::exists("ccb/" + name);
        logOnce(LogLevel::Error, (isThere ? "Nothing stands in ccb/" : "No scene file ccb/") + name);
        return nullptr;
    }
    return known()[name] = scene;
}

ParsedScene ParsedScene::read(std::string name, std::string_view text, const SceneKit& kit) {
    ParsedScene scene{.name = std::move(name)};
    Reader(scene).read(text, kit);
    return scene;
}

// Scenes were written out with the shared kit, so both are dropped together; otherwise old and new
// definitions would mix.
void ParsedScene::forgetAll() {
    known().clear();
    SceneKit::forgetShared();
}
