/*
 * Extends the text of a scene file with nodes that a view looked for and didn't find.
 * MissingNode::readAll picks the reports out of a log, joins the two halves of a button and sorts
 * them so that holders come first. addToScene takes one report and writes a line for it into a
 * Draft, which parses its text again after each change, so line numbers and parsed lines match the
 * text. Names decide which part is drafted and what its caption says; the boxes of the nodes
 * already there decide where it stands.
 */
#include "tools/scene/SceneDraft.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/scene/ParsedScene.h"

namespace {

// How a node of a kind is drafted.
struct Look {
    // The kind as written in the scene file, where "button" stands for what a report calls "item".
    std::string_view kind;
    Size size;  // Kept free of others; of the stage's own size: none.
    // Put at the end of the new line, after its place.
    const char* words;
    // Whether "at" names the middle of the node or its lower left corner.
    bool isByMiddle = true;
};
// Kinds with no size get no search for a free place; addToScene puts them at 0,0.
constexpr Look Looks[] = {
    {"label", {200, 30}, " style=body"},
    {"bitmap", {200, 40}, " file=ui/atlaslabel/cg.fnt text=0"},
    {"sprite", {48, 48}, " picture=ui/kit/star.png"},
    {"slice", {200, 60}, " picture=ui/kit/well.png size=200,60"},
    {"bar", {300, 20}, " picture=ui/kit/bar_jade.png percent=60"},
    {"button", {144, 72}, " style=short"},
    {"field", {360, 64}, ""},
    {"dialog", {}, "", false},
    {"node", {240, 60}, " size=240,60", false},
    {"menu", {}, "", false},
    {"layer", {}, "", false},
};
constexpr Look List{"node", {560, 300}, " size=560,300", false};
// For a kind that the table doesn't know; its size is a guess that keeps some room free.
constexpr Look OwnClass{"", {100, 100}, "", false};

const Look& lookOf(std::string_view kind, std::string_view member) {
    // A plain node says nothing of its use, so the member's name decides whether it needs the
    // larger box of a list.
    if (kind == "node" && (member.ends_with("List") || member.ends_with("Table"))) return List;
    const auto look = std::ranges::find(Looks, kind, &Look::kind);
    return look == std::end(Looks) ? OwnClass : *look;
}

bool isButton(std::string_view kind) { return kind == "item" || kind == "button"; }

// The kit's part for what a view looks for.
std::string partFor(const MissingNode& missing, bool isInDialog) {
    if (missing.kind == "edit") return "field";
    if (missing.kind == "label" && missing.member == "m_pLabelTitle") return "title";
    if (missing.kind != "item") return missing.kind;
    // The handler comes first because it tells what a button does; the member is asked only
    // without one.
    const std::string& name = missing.handler.empty() ? missing.member : missing.handler;
    if (name.ends_with("Close")) return "close";
    // In a dialog "onMenuBack" becomes an ordinary button, elsewhere the page's "back".
    return name.ends_with("Back") && !isInDialog ? "back" : "button";
}

std::string captionOf(const MissingNode& missing) {
    const std::string_view name = missing.handler.empty() ? missing.member : missing.handler;
    // Longer prefixes stand before the shorter ones they contain: "onMenuStart" gives "Start",
    // where "on" alone would leave "MenuStart". A name that is nothing but a prefix isn't emptied
    // by it: "onMenu" falls through to "on" and gives "Menu".
    for (const std::string_view prefix :
         {"onMenu", "onBtn", "on", "m_pMenuItem", "m_pLabel", "m_pNode", "m_p", "m_"})
        if (name.starts_with(prefix) && name.size() > prefix.size())
            return std::string(name.substr(prefix.size()));
    return std::string(name.empty() ? missing.path : name);
}

// Points into the line, so the answer holds only until the draft is parsed again; null if the line
// has no such property.
const SceneValue* property(const SceneLine& line, std::string_view name) {
    for (const SceneProperty& property : line.properties)
        if (name == property.kind->name) return &property.value;
    return nullptr;
}

template <class Match>
const SceneLine* find(const SceneLine& line, Match match) {
    // The line itself comes before its children, and a child's whole branch before the next child.
    if (match(line)) return &line;
    for (const SceneLine& child : line.children)
        if (const SceneLine* found = find(child, match)) return found;
    return nullptr;
}

// A scene file while lines are added to it.
class Draft {
public:
    explicit Draft(std::string text) : m_text(std::move(text)) { parse(); }

    const SceneLine& root() const { return m_scene.root; }
    // What members go into: the dialog, if the file has one.
    const SceneLine& holder() const {
        // Looks only at the root's own children; a dialog further down isn't found.
        const auto dialog = std::ranges::find(root().children, "dialog", &SceneLine::kind);
        return dialog == root().children.end() ? root() : *dialog;
    }
    const std::string& text() const { return m_text; }

    // Below the line of that number; answers the number of the new one.
    int add(int parent, const std::string& words) {
        // Where each line begins. As parse sees to a line break at the end, the last entry is the
        // end of the text and not a line, which is why the loop below stops one short.
        std::vector<std::size_t> starts{0};
        for (std::size_t i = 0; i < m_text.size(); ++i)
            if (m_text[i] == '\n') starts.push_back(i + 1);
        const auto indentOf = [&](std::size_t line) {
            const std::size_t first = m_text.find_first_not_of(' ', starts[line]);
            const bool isEmpty = first >= m_text.size() || m_text[first] == '\n' || m_text[first] == '#';
            // Empty lines and remarks get the largest number there is. So they don't end the block
            // below, and the new line goes above those that trail behind it.
            return isEmpty ? std::string::npos : first - starts[line];
        };
        const std::size_t above = static_cast<std::size_t>(parent) - 1, indent = indentOf(above);
        std::size_t last = above;
        for (std::size_t i = above + 1; i + 1 < starts.size(); ++i) {
            // A line indented no deeper than the parent ends its block.
            if (indentOf(i) <= indent) break;
            if (indentOf(i) != std::string::npos) last = i;
        }
        // After this, pointers to lines from before are stale. The parent keeps its number, since
        // the new line goes below its block.
        m_text.insert(starts[last + 1], std::string(indent + 2, ' ') + words + '\n');
        parse();
        // last counts from 0 and the new line follows it: below "layer" with one child, last is 1
        // and the new line is number 3.
        return static_cast<int>(last) + 2;
    }

    // Where a node of that look, as a child of the line, stands in nobody's way.
    std::string placeFor(const Look& look, int parent) const {
        Vec2 origin;
        std::vector<Rect> taken;
        // Collects the boxes in the holder's coordinates, and in origin the corner of the parent
        // within them.
        survey(holder(), {}, parent, taken, origin);
        const SceneValue* own = property(holder(), "size");
        const Size stage = own ? own->size() : Size{1280, 620};  // Below a page's title.
        const Vec2 corner = freeCorner(taken, look.size, stage, isButton(look.kind));
        // "at" counts from the parent's corner, so origin comes off, and half the size goes on for
        // kinds placed by their middle. A button of 144 x 72 in an empty stage gets the corner
        // 40,40 and, with a parent at 0,0, " at=112,76".
        const Vec2 place = corner - origin + (look.isByMiddle ? look.size.middle() : Vec2());
        return " at=" + std::to_string(std::lround(place.x)) + ',' + std::to_string(std::lround(place.y));
    }

private:
    void parse() {
        // add relies on this break to find where the last line ends.
        if (!m_text.empty() && !m_text.ends_with('\n')) m_text += '\n';
        m_scene = ParsedScene::read("draft", m_text);
    }

    static void survey(const SceneLine& line, Vec2 corner, int parent, std::vector<Rect>& taken,
                       Vec2& origin) {
        if (line.number == parent) origin = corner;
        for (const SceneLine& child : line.children) {
            // Without a size of its own, a node counts with that of its look.
            const Look& look = lookOf(child.kind, child.member);
            const SceneValue* size = property(child, "size");
            const SceneValue* at = property(child, "at");
            const Size box = size ? size->size() : look.size;
            // Boxes 600 wide or more, and holders that aren't buttons, don't count as taken. Their
            // children are still visited below, and stand relative to this corner.
            const Vec2 place =
                corner + (at ? at->pair() : Vec2()) - (look.isByMiddle ? box.middle() : Vec2());
            // A ground lies under the others.
            if (box.width > 0 && box.width < 600 && (child.children.empty() || isButton(child.kind)))
                taken.push_back({place.x, place.y, box.width, box.height});
            survey(child, place, parent, taken, origin);
        }
    }

    // Rows from the top down, buttons from the bottom up.
    static Vec2 freeCorner(const std::vector<Rect>& taken, Size size, Size stage, bool isFromBottom) {
        constexpr float Step = 10;
        // A low stage such as a row of 600 x 100 couldn't spare 40 on both sides.
        const float margin = stage.height > 200 ? 40 : 5;
        // Goes through a whole row before moving to the next, so the first free place is the
        // leftmost in the nearest row.
        for (float up = margin; up + size.height + margin <= stage.height; up += Step)
            for (float x = margin; x + size.width + margin <= stage.width; x += Step) {
                const float y = isFromBottom ? up : stage.height - up - size.height;
                // Wider by one step on each side, which leaves a gap of 10 to the neighbours.
                const Rect wanted{x - Step, y - Step, size.width + 2 * Step, size.height + 2 * Step};
                if (std::ranges::none_of(taken, [&](const Rect& other) { return other.intersects(wanted); }))
                    return {x, y};
            }
        // With no free place left, it stands in the corner on top of others, to be moved by hand.
        return {margin, margin};
    }

    std::string m_text;
    ParsedScene m_scene;
};

// A root with a ground that sets it off from what lies behind.
std::string newScene(const MissingNode& missing) {
    // A report without member, handler and path means the root itself, so its kind is taken over.
    const bool isRoot = missing.member.empty() && missing.handler.empty() && missing.path.empty();
    const bool isRow = missing.file.find("cell") != std::string::npos;
    const std::string root = isRoot ? missing.kind : isRow ? "node" : "layer";
    // Tested before the dialog, so a file with "cell" in its name gets a row whatever the kind of
    // its root.
    if (isRow) return root + " size=600,100\n  plate fill=0,4\n";
    if (root.starts_with("VW")) return root + "\n  dialog size=1000,600\n";
    return root + "\n  page picture=ui/grounds/library.png\n";
}

}  // namespace

std::optional<MissingNode> MissingNode::read(std::string_view line) {
    std::vector<std::string> words = split(line, " \t\r");
    if (words.size() < 5) return std::nullopt;
    // The last five words count, so a log may put what it likes before them, as long as the word
    // directly before is "missing". Five words alone are accepted too.
    const std::size_t first = words.size() - 5;
    if (!words[first].ends_with(".ccbi") || (first > 0 && words[first - 1] != "missing")) return std::nullopt;
    // "-" stands for a value that the report leaves empty.
    for (std::string& word : words)
        if (word == "-") word.clear();
    return MissingNode{words[first], words[first + 1], words[first + 2], words[first + 3], words[first + 4]};
}

std::vector<MissingNode> MissingNode::readAll(std::string_view text) {
    std::vector<MissingNode> all;
    for (const std::string& line : split(text, "\n")) {
        const auto missing = read(line);
        if (!missing) continue;
        // A view may report one button twice, by its member and by its handler. "m_pMenuItemStart"
        // and "onMenuStart" both have the caption "Start", so in the same file, with the same kind
        // and no path, they become one.
        const auto isOtherHalf = [&](const MissingNode& other) {
            return other.file == missing->file && other.kind == missing->kind && isButton(other.kind) &&
                   other.path.empty() && missing->path.empty() &&
                   other.member.empty() != missing->member.empty() &&
                   other.handler.empty() != missing->handler.empty() &&
                   captionOf(other) == captionOf(*missing);
        };
        const auto half = std::ranges::find_if(all, isOtherHalf);
        if (half == all.end()) {
            all.push_back(*missing);
        } else {
            // One of the two is empty in each pair, so appending fills the gap and changes nothing
            // else.
            half->member += missing->member;
            half->handler += missing->handler;
        }
    }
    // Whoever names a kind knows better than who only wants to hide or move the node; holders come first.
    std::ranges::stable_sort(all, {}, [](const MissingNode& missing) {
        // false sorts before true, so plain nodes known by a path come last and find the place
        // already filled if a better report names it. Then shorter paths go first: "1" before
        // "1/3". Equal ones keep their order in the log.
        return std::pair(!missing.path.empty() && missing.kind == "node", missing.path.size());
    });
    return all;
}

std::string addToScene(std::string scene, const MissingNode& missing) {
    Draft draft(std::move(scene));
    // The new root goes below the text there is, so remarks in an otherwise empty file are kept.
    if (draft.root().kind.empty()) draft = Draft(draft.text() + newScene(missing));

    const auto stands = [&](std::string SceneLine::*what, const std::string& name) {
        // An empty name counts as present, as there is nothing to add for it.
        return name.empty() || find(draft.root(), [&](const SceneLine& line) { return line.*what == name; });
    };
    // A page or a dialog can name the handler in its own "back=" or "close=", which is no handler
    // of a line; so the words of the text are searched as well.
    const std::vector<std::string> all = split(draft.text(), " \n");
    const auto hasWord = [&](const std::string& word) { return std::ranges::count(all, word) > 0; };
    const bool hasMember = stands(&SceneLine::member, missing.member);
    const bool hasHandler = stands(&SceneLine::handler, missing.handler) ||
                            hasWord("back=" + missing.handler) || hasWord("close=" + missing.handler);
    if (missing.path.empty() && hasMember && hasHandler) return draft.text();

    // A path counts its steps from the root, while a member goes into the dialog if there is one.
    int parent = (missing.path.empty() ? draft.holder() : draft.root()).number;
    std::string tag;
    const std::vector<std::string> steps = split(missing.path, "/");
    for (std::size_t i = 0; i < steps.size(); ++i) {
        // Looked up by number in each round, because draft.add parses again and would leave a kept
        // pointer stale.
        const SceneLine* holder =
            find(draft.root(), [&](const SceneLine& line) { return line.number == parent; });
        const auto next = std::ranges::find(holder->children, leadingInt(steps[i]), &SceneLine::tag);
        const bool isLast = i + 1 == steps.size();
        if (next != holder->children.end()) {
            // Something already stands at the end of the path, so the text stays as it is.
            if (isLast) return draft.text();
            parent = next->number;
        } else if (isLast) {
            tag = " tag=" + steps[i];
        } else {
            // Steps missing on the way become plain nodes. For "2/5" in a scene without tag 2,
            // "node tag=2" is added first, and the part itself then goes below it with "tag=5".
            parent = draft.add(parent, "node tag=" + steps[i]);
        }
    }

    const std::string part = partFor(missing, draft.holder().kind == "dialog");
    std::string words = part;
    // Only the half that is missing is written, so a name doesn't appear twice in the scene.
    if (!hasMember) words += ' ' + missing.member;
    words += tag;
    if (!hasHandler) words += " on=" + missing.handler;
    // These three are written without place or look.
    if (part != "title" && part != "back" && part != "close") {
        const Look& look = lookOf(part, missing.member);
        // The free place is searched now, after the holders on the path have been added, as it
        // depends on where the parent stands.
        words += look.size.width > 0 ? draft.placeFor(look, parent) : " at=0,0";
        words += look.words;
    }
    // The caption comes from the name, so the drafted button or label can be told from others on
    // sight.
    if (missing.kind == "label" || part == "button") words += " text=\"" + captionOf(missing) + '"';
    draft.add(parent, words);
    return draft.text();
}
