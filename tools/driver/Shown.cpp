/*
 * Turns the stage into a flat list of what can be seen, finds things in it by the names that
 * scripts use, and puts nodes into words for messages. The list is in drawing order, the overlay
 * after the scene, and the search relies on this: a later entry lies on top of an earlier one. It
 * is gathered anew for each search and holds plain pointers, so a result is good only as long as
 * its node lives.
 */
#include "tools/driver/Shown.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <memory>

#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"

namespace {

constexpr Rect Stage{0, 0, Director::DesignSize.width, Director::DesignSize.height};

// Children with a negative z come before the node itself and the others after it, which takes
// children sorted by z. The window is a copy: a clip narrows it for this node and its descendants,
// not for its siblings. A node without a visible box is left out, yet its children are still
// visited.
void collect(Node& node, Rect window, std::vector<ShownNode>& shown) {
    if (!node.isVisible()) return;
    Rect clip;
    if (const Rect* limit = node.clip(clip)) window = window.intersection(*limit);
    const auto& children = node.children();
    std::size_t i = 0;
    while (i < children.size() && children[i]->z() < 0) collect(*children[i++], window, shown);
    const Rect seen = node.worldBox().intersection(window);
    if (seen.width > 0 && seen.height > 0) shown.push_back({&node, seen});
    while (i < children.size()) collect(*children[i++], window, shown);
}

bool isNamed(const Node& node, std::string_view name) {
    if (name.size() >= 2 && name.front() == '"') return node.shownText() == name.substr(1, name.size() - 2);
    const Node::Notes& notes = node.notes();
    // A file also matches without its last five characters, as Main does for Main.ccbi. The type's
    // name is compared in its mangled form, length first: Sprite is sought as 6Sprite, which fits
    // classes outside any namespace.
    return notes.member == name || notes.className == name || notes.file == name ||
           (notes.file.size() > 5 && notes.file.substr(0, notes.file.size() - 5) == name) ||
           typeid(node).name() == std::to_string(name.size()).append(name);  // Made by code alone.
}

// The dialog in front hides texts of what lies below it, though not for good.
bool isUnderPanel(const std::vector<ShownNode>& shown, std::size_t index) {
    const Node* const front = viewInFront();
    const Rect text = shown[index].seen;
    if (!front || shown[index].node->isBelow(*front)) return false;
    // Whatever is drawn over the text comes later in the list. A panel must be fully opaque and
    // cover the whole text; one that leaves an edge of it free hides nothing.
    return std::any_of(shown.begin() + static_cast<std::ptrdiff_t>(index), shown.end(),
                       [&](const ShownNode& other) {
                           const auto* panel = dynamic_cast<const NineSlice*>(other.node);
                           return panel && panel->opacity() == 255 && panel->isBelow(*front) &&
                                  other.seen.intersection(text) == text;
                       });
}

// A hidden node still gets its line, but its children don't.
void describeTree(const Node& node, int depth, std::string& out) {
    out.append(depth * 2, ' ').append(describe(node)).append("\n");
    if (!node.isVisible()) return;
    for (const auto& child : node.children()) describeTree(*child, depth + 1, out);
}

}  // namespace

std::vector<ShownNode> shownNodes() {
    std::vector<ShownNode> shown;
    Director& director = Director::instance();
    if (director.runningScene()) collect(*director.runningScene(), Stage, shown);
    if (director.overlay()) collect(*director.overlay(), Stage, shown);
    return shown;
}

std::optional<Vec2> readPlace(std::string_view text) {
    float x = 0, y = 0;
    char rest = 0;
    // The third field catches leftovers: "12,34" reads two values and passes, "12,34x" reads three
    // and "12" one, and both are refused.
    if (std::sscanf(std::string(text).c_str(), "%f,%f%c", &x, &y, &rest) != 2) return std::nullopt;
    return Vec2{x, y};
}

// Takes a name or a quoted text, then perhaps #N and child tags: Cell#2/5 is the child tagged 5 of
// the second Cell. With `by`, the match nearest to that other thing is chosen.
std::optional<ShownNode> findShown(std::string_view name, std::string_view by) {
    const bool quoted = name.starts_with('"');
    const std::size_t nameEnd =
        quoted ? name.find('"', 1) + 1 : std::min(name.find_first_of("#/"), name.size());
    std::string_view rest = name.substr(nameEnd);
    std::vector<ShownNode> found;
    const std::vector<ShownNode> all = shownNodes();
    for (std::size_t i = 0; i < all.size(); ++i)
        if (isNamed(*all[i].node, name.substr(0, nameEnd)) && !(quoted && isUnderPanel(all, i)))
            found.push_back(all[i]);
    if (found.empty()) return std::nullopt;

    // Without any further hint the one drawn last wins, as it lies on top.
    ShownNode chosen = found.back();
    if (!by.empty()) {
        const auto mark = findShown(by);
        if (!mark) return std::nullopt;
        const auto distance = [&](const ShownNode& a) {
            return a.seen.middle().distance(mark->seen.middle());
        };
        chosen = *std::min_element(found.begin(), found.end(),
                                   [&](auto& a, auto& b) { return distance(a) < distance(b); });
    }
    // A number decides by itself, whatever was chosen above.
    if (rest.starts_with('#')) {
        std::stable_sort(found.begin(), found.end(), [](const ShownNode& a, const ShownNode& b) {
            // Rows are ten units high, so that slightly uneven things still count from left to
            // right: tops of 398 and 402 both round to row 40. Rounding keeps the order consistent
            // for the sort, though 404 and 406 fall into different rows.
            const float rowA = std::round(a.seen.top() / 10), rowB = std::round(b.seen.top() / 10);
            return rowA != rowB ? rowA > rowB : a.seen.x < b.seen.x;
        });
        const int number = leadingInt(rest.substr(1));
        if (number < 1 || number > static_cast<int>(found.size())) return std::nullopt;
        chosen = found[number - 1];
        rest.remove_prefix(std::min(rest.find('/'), rest.size()));
    }
    for (const std::string& tag : split(rest, "/")) {
        Node* child = chosen.node->child(leadingInt(tag));
        if (!child) return std::nullopt;
        // The child has to be in the list as well: one that is hidden or wholly clipped can't be
        // found, and the list has its visible part.
        const auto shown =
            std::find_if(all.begin(), all.end(), [&](const ShownNode& other) { return other.node == child; });
        if (shown == all.end()) return std::nullopt;
        chosen = *shown;
    }
    return chosen;
}

std::string describe(const Node& node) {
    std::string line = classNameOf(typeid(node));
    const Node::Notes& notes = node.notes();
    if (!notes.className.empty() && notes.className != line) line += " " + notes.className;
    if (!notes.member.empty()) line += " " + notes.member;
    if (!notes.file.empty()) line += " (" + notes.file + ")";
    if (node.tag() != Node::NoTag) line += " tag=" + std::to_string(node.tag());
    if (!node.shownText().empty()) line += " \"" + node.shownText() + "\"";
    const Rect box = node.worldBox();
    char place[96];
    std::snprintf(place, sizeof place, " [%g,%g %g×%g]", std::round(box.x), std::round(box.y),
                  std::round(box.width), std::round(box.height));
    line += place;
    if (!node.isVisible()) line += " hidden";
    if (node.isTouchEnabled()) line += " touch=" + std::to_string(node.touchLevel());
    return line;
}

// The most telling name comes first: file, member, tag, then class. The root is left out of the
// paths of its descendants, since the recursion stops at its children.
std::string pathOf(const Node& node) {
    const Node::Notes& notes = node.notes();
    const std::string own = !notes.file.empty()         ? notes.file
                            : !notes.member.empty()     ? notes.member
                            : node.tag() != Node::NoTag ? std::to_string(node.tag())
                                                        : classNameOf(typeid(node));
    return node.parent() && node.parent()->parent() ? pathOf(*node.parent()) + '/' + own : own;
}

std::string whereabouts(const Node& node) {
    std::string path = pathOf(node);
    // Begins at the innermost file: Main.ccbi/list/Cell.ccbi/3 becomes Cell.ccbi/3. Without a
    // slash before it, rfind gives npos, and npos + 1 is 0, so nothing is cut.
    if (const auto file = path.rfind(".ccbi"); file != path.npos) path.erase(0, path.rfind('/', file) + 1);
    return node.shownText().empty() ? path : path + " \"" + node.shownText() + '"';
}

// Unlike shownNodes, this also has nodes that are hidden, clipped away or without size.
std::string describeStage() {
    std::string out;
    Director& director = Director::instance();
    if (director.runningScene()) describeTree(*director.runningScene(), 0, out);
    if (director.overlay()) describeTree(*director.overlay(), 0, out);
    return out;
}
