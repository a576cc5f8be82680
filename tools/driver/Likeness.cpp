#include "tools/driver/Likeness.h"

#include <algorithm>
#include <cmath>

#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "tools/driver/Shown.h"

namespace {

using State = Driver::State;
using Lines = std::vector<std::string>;

// Figures may count up, and a countdown never rests. What is compared waits longer, so that it passes the
// second at which the file was written.
constexpr double Rest = 1, LongestRest = 3, Patience = 6;

// A rich text speaks for its pieces.
bool isPieceOfText(const Node& node) { return node.parent() && !node.parent()->shownText().empty(); }

// A line for each text and bar, from back to front. Without a name: of the view in front.
Lines linesOf(const std::string& view) {
    Lines lines;
    const auto named = view.empty() ? std::nullopt : findShown(view);
    const Node* root = view.empty() ? viewInFront() : named ? named->node : nullptr;
    if (!root && !view.empty()) return lines;
    for (const ShownNode& shown : shownNodes()) {
        const Node& node = *shown.node;
        if ((root && !node.isBelow(*root)) || node.opacity() == 0) continue;
        if (const auto* bar = dynamic_cast<const Bar*>(&node))
            lines.push_back(whereabouts(node) + ' ' + std::to_string(std::lround(bar->percent())) + '%');
        else if (!node.shownText().empty() && !isPieceOfText(node))
            lines.push_back(onOneLine(whereabouts(node)));
    }
    return lines;
}

std::string without(const Lines& lines, Lines others, const char* sign) {
    std::string rest;
    for (const std::string& line : lines) {
        const auto known = std::ranges::find(others, line);
        if (known == others.end())
            rest += "\n    " + (sign + line);
        else
            others.erase(known);
    }
    return rest;
}

Driver::Run write(const std::string& file, const std::string& view) {
    return [=, last = Lines(), since = 0.0](double now) mutable {
        Lines lines = linesOf(view);
        if (lines != last || VScene::isTransiting()) since = now;
        last = std::move(lines);
        if (now - since < Rest && now < LongestRest) return State::Waiting;
        std::string text;
        for (const std::string& line : last) text += line + '\n';
        // A finding, so that a misspelt name doesn't pass for a test.
        logWarning("%s wasn't there, and is written: read it", file.c_str());
        return Files::writeSafely(file, text) ? State::Done : State::Failed;
    };
}

}  // namespace

Driver::Run likeStep(Driver& driver, const Driver::Arguments& words) {
    if (words.empty() || words.size() > 2) return driver.failing("like wants a name, and may take a view");
    const std::string file = driver.beside(words[0] + ".like"), view = words.size() > 1 ? words[1] : "";
    const auto text = Files::read(file);
    if (!text) return write(file, view);
    return [&driver, view, wanted = split(*text, "\n")](double now) {
        const Lines lines = linesOf(view);
        if (lines == wanted) return State::Done;
        if (now < Patience) return State::Waiting;
        const std::string differences = without(wanted, lines, "- ") + without(lines, wanted, "+ ");
        return driver.fail("the page says something else:" +
                           (differences.empty() ? " the same in another order" : differences));
    };
}
