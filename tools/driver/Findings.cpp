#include "tools/driver/Findings.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>

#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/Sprite.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/input/Menu.h"
#include "engine/text/BitmapLabel.h"
#include "engine/text/Label.h"
#include "tools/driver/Reach.h"
#include "tools/driver/Shown.h"

namespace {

constexpr double LookEvery = 0.1;
constexpr double Rest = 0.5, RestWhileActing = 3;  // What acts may only be waiting for its entrance.
constexpr float Slack = 2, SmallestText = 20;
constexpr long MoreFiles = 50;  // Connections and sounds come and go.

long openFiles() {
    std::error_code failure;
    return std::distance(std::filesystem::directory_iterator("/proc/self/fd", failure), {});
}

// What the lines of a label cover, in its own space; its box may be larger, or too small.
Rect inkOf(const Label& label) {
    const Label::Style& style = label.style();
    const Ref<Font> font = Font::get(style.font, style.size);
    const Size box = label.size();
    const bool isNarrower = label.lineCount() == 1 && style.box.width > 0;
    // Without a box of its own it is as high as its lines, which a small room may have made lower.
    const Size ink{
        isNarrower ? font->widthOf(label.shownText()) : box.width,
        style.box.height > 0 ? font->lineHeight() * static_cast<float>(label.lineCount()) : box.height};
    const float x = style.alignX == AlignX::Left ? 0 : style.alignX == AlignX::Middle ? 0.5f : 1;
    const float y = style.alignY == AlignY::Bottom ? 0 : style.alignY == AlignY::Middle ? 0.5f : 1;
    return {(box.width - ink.width) * x, (box.height - ink.height) * y, ink.width, ink.height};
}

bool leavesItsBox(const Label& label, Rect ink) {
    // A line has air above and below its glyphs.
    return ink.height > label.size().height + label.style().size / 3;
}

// A caption stands in the middle of its button or plate; badges and names below an icon don't.
bool leavesItsGround(const Label& label, Rect ink) {
    const Node* ground = label.parent();
    if (!dynamic_cast<const MenuItem*>(ground) && !dynamic_cast<const NineSlice*>(ground)) return false;
    const Rect caption = label.toParent() * ink;
    const Size room = ground->size();
    const Vec2 offset = caption.middle() - room.middle();
    return std::abs(offset.x) < room.width / 5 && std::abs(offset.y) < room.height / 5 &&
           caption.width > room.width + Slack;
}

// As it ends up on the stage. What is scaled to nothing is hidden.
bool isTooSmall(const Label& label) {
    const Transform onStage = label.toWorld();
    const float size = label.style().size * std::hypot(onStage.c, onStage.d);
    return size > 1 && size < SmallestText - 0.5f;
}

bool leavesTheWindow(Rect box) {
    return box.x < -Slack || box.y < -Slack || box.right() > Director::DesignSize.width + Slack ||
           box.top() > Director::DesignSize.height + Slack;
}

// A line has air above and below its glyphs.
bool restOnEachOther(Rect a, Rect b) {
    constexpr float LeastWidth = 4, LeastShare = 0.4f;
    const float width = std::min(a.right(), b.right()) - std::max(a.x, b.x);
    const float height = std::min(a.top(), b.top()) - std::max(a.y, b.y);
    return width > LeastWidth && height > LeastShare * std::min(a.height, b.height);
}

bool isMostlyWithin(Rect inner, Rect outer) {
    const Rect shared = inner.intersection(outer);
    return 2 * shared.width * shared.height > inner.width * inner.height;
}

bool isText(const Node& node) {
    const auto* label = dynamic_cast<const Label*>(&node);
    return label && label->opacity() > 0 && !label->text().empty();
}

bool isButtonWithFace(const Node& node) {
    const auto* item = dynamic_cast<const MenuItem*>(&node);
    return item && dynamic_cast<const NineSlice*>(item->face(MenuItem::Normal));
}

bool isMoved(const Node& node) { return node.isActing() || (node.parent() && isMoved(*node.parent())); }

}  // namespace

Findings::Findings() : m_filesAtStart(openFiles()) {
    setLogSink([this](LogLevel level, std::string_view line) {
        std::fprintf(stderr, "%c %.*s\n", "DIWE"[static_cast<int>(level)], static_cast<int>(line.size()),
                     line.data());
        if (level >= LogLevel::Warning) add(std::string(line));
    });
}

Findings::~Findings() { setLogSink(nullptr); }

bool Findings::add(std::string finding) {
    const std::lock_guard lock(m_mutex);
    if (std::ranges::find(m_found, finding) != m_found.end()) return false;
    m_found.push_back(std::move(finding));
    return true;
}

// The log shows which steps led to it.
void Findings::see(const std::string& flaw) {
    if (add(flaw)) logInfo("Seen: %s", flaw.c_str());
}

std::vector<std::string> Findings::unexpected() const {
    const std::lock_guard lock(m_mutex);
    std::vector<std::string> found = m_found;
    for (const std::string& words : m_expected)
        std::erase_if(found, [&](const std::string& line) { return line.find(words) != line.npos; });
    return found;
}

void Findings::watch(double seconds) {
    m_now += seconds;
    if (m_now < m_nextLook || Director::instance().isTransiting()) return;
    m_nextLook = m_now + LookEvery;
    m_lastSuspects = std::exchange(m_suspects, {});
    for (const Node* root : Director::instance().rootsFromTheFront()) inspect(*root, false);
    for (const auto& [lower, upper, shared] : overlappingTouchables())
        if (lasts(*upper, shared, lower))
            see("two things take the same touch: " + whereabouts(*upper) + " lies on " + whereabouts(*lower));
    compareWithOtherParents();
    if (const auto hidden = hiddenDialog(); hidden && lasts(*hidden->lower, hidden->shared, hidden->upper))
        see("a dialog lies behind another: " + whereabouts(*hidden->lower) + " behind " +
            whereabouts(*hidden->upper));
}

void Findings::countOpenFiles() {
    if (const long open = openFiles(); open > m_filesAtStart + MoreFiles)
        add(formatText("%1% files are open, and %2% were at the start", {open, m_filesAtStart}));
}

void Findings::inspect(const Node& node, bool isClipped) {
    if (!node.isVisible()) return;
    Rect kept;  // The part that has to be in the window, in the node's own space.
    if (const auto* label = dynamic_cast<const Label*>(&node)) {
        if (label->text().empty() || label->opacity() == 0) return;
        kept = inkOf(*label);
        if (leavesItsBox(*label, kept)) see("a text leaves its box: " + whereabouts(node));
        if (leavesItsGround(*label, kept)) see("a text is wider than its ground: " + whereabouts(node));
        if (isTooSmall(*label) && lasts(node, node.toWorld() * kept))
            see("a text is under 20 points: " + whereabouts(node));
    } else if (dynamic_cast<const BitmapLabel*>(&node) && node.opacity() > 0) {
        kept = {0, 0, node.size().width, node.size().height};
    } else if (dynamic_cast<const MenuItem*>(&node)) {
        // A button's picture may bleed over the edge.
        const Size size = node.size();
        kept = {size.width / 4, size.height / 4, size.width / 2, size.height / 2};
    }
    if (kept.width > 0 && !isClipped) {
        const Rect box = node.toWorld() * kept;
        if (leavesTheWindow(box) && lasts(node, box)) see("outside the window: " + whereabouts(node));
    }
    compareTexts(node);
    Rect clip;
    isClipped = isClipped || node.clip(clip);
    for (const Ref<Node>& child : node.children()) inspect(*child, isClipped);
}

// In the view in front, where nothing covers them: texts of different parents, and buttons on texts.
void Findings::compareWithOtherParents() {
    const Node* view = viewInFront();
    if (!view) return;
    std::vector<ShownNode> texts;
    for (ShownNode shown : shownNodes()) {
        if (!shown.node->isBelow(*view)) continue;
        const Node& upper = *shown.node;
        const auto* label = isText(upper) ? static_cast<const Label*>(&upper) : nullptr;
        if (label) shown.seen = shown.seen.intersection(label->toWorld() * inkOf(*label));
        for (const auto& [lower, seen] : texts) {
            const bool isCompared = label && lower->parent() == upper.parent();
            if ((label || isButtonWithFace(upper)) && !isCompared && !lower->isBelow(upper) &&
                restOnEachOther(seen, shown.seen) && lasts(upper, shown.seen, lower))
                see("a text lies under another thing: " + whereabouts(*lower) + " under " +
                    whereabouts(upper));
        }
        // What a cut-in, an open list or a note hides for the most part is out of sight.
        if (dynamic_cast<const Sprite*>(&upper) || dynamic_cast<const NineSlice*>(&upper))
            std::erase_if(texts,
                          [&](const ShownNode& text) { return isMostlyWithin(text.seen, shown.seen); });
        if (label) texts.push_back(shown);
    }
}

// Only those of one parent: what comes over them from elsewhere, as a stamp, is meant to.
void Findings::compareTexts(const Node& parent) {
    std::vector<const Label*> texts;
    for (const Ref<Node>& child : parent.children())
        if (const auto* label = dynamic_cast<const Label*>(child.get()))
            if (label->isVisible() && label->opacity() > 0 && !label->text().empty()) texts.push_back(label);
    for (std::size_t upper = 1; upper < texts.size(); ++upper)
        for (std::size_t lower = 0; lower < upper; ++lower) {
            const Rect a = texts[lower]->toParent() * inkOf(*texts[lower]),
                       b = texts[upper]->toParent() * inkOf(*texts[upper]);
            if (restOnEachOther(a, b) && lasts(*texts[upper], b, texts[lower]))
                see("a text lies on another: " + whereabouts(*texts[upper]) + " on " +
                    whereabouts(*texts[lower]));
        }
}

bool Findings::lasts(const Node& node, Rect box, const Node* other) {
    const auto known = m_lastSuspects.find({&node, other});
    const bool rests = known != m_lastSuspects.end() && known->second.box == box;
    const double since = rests ? known->second.since : m_now;
    m_suspects[{&node, other}] = {box, since};
    return m_now - since >= (isMoved(node) || (other && isMoved(*other)) ? RestWhileActing : Rest);
}
