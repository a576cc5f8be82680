/*
 * Turns a marked text into nodes in three steps: textAnalysis cuts it into segments, elementOf
 * makes an element of each, and formatText has Lines spread the elements over rows and then places
 * the pieces. The elements are what lasts; the children are thrown away and set again at every
 * layout. So whatever changes the elements or the width has to end in formatText, as setText,
 * setSize and insertElement do. A click comes either from the whole node's touch or from a menu
 * item around one segment, and both end in click().
 */
#include "libs/richtext/RichText.h"

#include <span>

#include "engine/Sprite.h"
#include "engine/core/Files.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"
#include "engine/text/Label.h"
#include "engine/text/LineBreaks.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITool.h"
#include "libs/richtext/AsWritten.h"

namespace {

// Counts in the node's width only; neither wrapping nor m_realSize knows it.
constexpr float Margin = 5;

struct NamedColor {
    std::string_view name;
    Color color;
};
// Red and green are softened: they stand in running texts on dark panels.
constexpr NamedColor Colors[] = {
    {RichText::RICH_CORWHITE, {255, 255, 255}},  {RichText::RICH_CORBLACK, {0, 0, 0}},
    {RichText::RICH_CORRED, {255, 150, 130}},    {RichText::RICH_CORBLUE, {55, 181, 225}},
    {RichText::RICH_CORYELLOW, {255, 214, 120}}, {RichText::RICH_CORGREEN, {154, 236, 134}},
    {RichText::RICH_CORCYAN, {21, 155, 202}},    {RichText::RICH_CORGRAY, {207, 200, 190}},
    {RichText::RICH_CORPURPLE, {125, 86, 255}},
};

// What there is of a part of the text; markup may end anywhere.
std::string_view part(std::string_view text, std::size_t from, std::size_t count = std::string_view::npos) {
    // substr would throw for a start past the end.
    return from < text.size() ? text.substr(from, count) : std::string_view();
}

// Clamped before the cast, which would wrap: 300 becomes 255 and not 44.
std::uint8_t readShade(std::string_view digits) {
    return static_cast<std::uint8_t>(std::clamp(leadingInt(digits), 0, 255));
}

// Zero, a negative scale, 1000 and more all count as 1, and so does NaN, for which both
// comparisons fail.
float readScale(std::string_view digits) {
    digits = trim(digits);
    double scale = 1;
    readDouble(digits.data(), digits.data() + digits.size(), scale);
    return scale > 0 && scale < 1000 ? static_cast<float>(scale) : 1;
}

// Reads the tag that the text begins with, and answers how long it is.
std::size_t readTag(std::string_view text, RichText::Segment& segment) {
    // Where the content starts: two signs and three letters make 5. A scale adds its three
    // characters and the letters "Img", 11 in all; a colour adds three parts of three, 14 in all.
    std::size_t begin = 5;
    segment.tag = part(text, 2, 3);
    if (segment.tag == "Sca") {
        segment.tag = "Img";
        segment.scale = readScale(part(text, 5, 3));
        begin = 11;
    } else if (segment.tag == "Rgb") {
        segment.tag = "Col";
        segment.color = {readShade(part(text, 5, 3)), readShade(part(text, 8, 3)),
                         readShade(part(text, 11, 3))};
        begin = 14;
    }
    // The search starts behind the fixed part, so a sign among the digits doesn't end the tag. An
    // unclosed tag runs to the end of the text, and the length never passes that end, because
    // textAnalysis removes as much from the front.
    const std::size_t end = std::min(text.find('>', begin), text.size());
    if (begin < end) segment.text = text.substr(begin, end - begin);
    return std::min(end + 1, text.size());
}

// Up to the first ending of a picture's name; without one all of the text.
std::size_t addressLength(std::string_view text) {
    // npos is the largest value, so the smaller of the two is an ending that was found. One found
    // at 10 gives a length of 14.
    const std::size_t end = std::min(text.find(".png"), text.find(".jpg"));
    return end == std::string_view::npos ? text.size() : end + 4;
}

std::u32string charactersOf(std::string_view text) {
    std::u32string characters;
    while (!text.empty()) characters.push_back(takeCharacter(text));
    return characters;
}

// The start of the following runs that has to share a line with the end of the first, such as a comma.
std::string tailOf(std::span<const RichElement> elements) {
    const std::u32string own = charactersOf(elements.front().text);
    char32_t last = own.empty() ? 0 : own.back();
    std::string tail;
    for (const RichElement& next : elements.subspan(1)) {
        // A tail may be spread over several short runs, so the search goes on through them until
        // two characters may be parted. Breaks, nodes and control characters end it as well.
        if (next.isBreak || next.node) break;
        for (std::string_view rest = next.text; !rest.empty();) {
            // Taken before takeCharacter moves `rest` on: the tail is gathered in bytes, but
            // compared by code points.
            const std::string_view bytes = firstCharacters(rest, 1);
            const char32_t character = takeCharacter(rest);
            if (character < U' ' || !clingTogether(last, character)) return tail;
            tail += bytes;
            last = character;
        }
    }
    return tail;
}

// Sets pieces side by side, and wraps. A piece leaves room behind it for its `tail`.
class Lines {
public:
    struct Line {
        std::vector<Ref<Node>> pieces;
        float width = 0;
        float height = 0;
    };

    // Keeps a reference to the style, which has to outlive the lines.
    explicit Lines(const RichText::Style& style)
        : m_style(style), m_font(Font::get(style.font, style.size)) {}

    void add(Ref<Node> piece, std::string_view tail) {
        const Size size = piece->boxSize();
        // A line that is still empty takes even a piece that is too wide: it can't be cut, and the
        // next line would have no more room.
        if (size.width + m_font->widthOf(tail) > room() && !line().pieces.empty()) next();
        line().pieces.push_back(piece);
        line().width += size.width;
        line().height = std::max(line().height, size.height);
    }

    void add(std::string_view text, Color color, std::string_view tail) {
        for (;;) {
            const std::size_t end = text.find('\n');
            std::string_view row = text.substr(0, end);
            // Outside of tags textAnalysis has made a break of this pair already; within a
            // coloured run or an inserted element it arrives here.
            if (row.ends_with('\r')) row.remove_suffix(1);
            // Only the last row touches what follows the run; the others end at their line feed.
            addRow(row, color, end == std::string_view::npos ? tail : "");
            if (end == std::string_view::npos) return;
            text.remove_prefix(end + 1);
            endLine();
        }
    }

    // An empty line is as high as the font.
    void endLine() {
        line().height = std::max(line().height, m_style.size);
        next();
    }

    const std::vector<Line>& all() const { return m_lines; }
    // True once a line too many has been opened, so that the last one allowed is still filled:
    // with mostLines at 2, from the third line on. cut() then drops the extra one.
    bool isFull() const { return m_style.mostLines > 0 && std::ssize(m_lines) > m_style.mostLines; }

    // What has no room is left out, and the last line says so.
    void cut() {
        if (!isFull()) return;
        m_lines.resize(m_style.mostLines);
        const Ref<Label> sign = make<Label>("…", Label::Style{.font = m_style.font, .size = m_style.size});
        line().pieces.push_back(sign);
        // The sign may stand out beyond the wrapping width; counted here, it is still inside the
        // node's size.
        line().width += sign->size().width;
    }

private:
    Line& line() { return m_lines.back(); }
    void next() { m_lines.emplace_back(); }
    // Falls below zero behind a piece wider than the box; then nothing more fits, and the text
    // goes on in the next line.
    float room() { return m_style.width > 0 ? m_style.width - line().width : Unlimited; }

    void addRow(std::string_view text, Color color, std::string_view tail) {
        while (!text.empty() && !isFull()) {
            // More than a line can hold is not worth measuring.
            const std::string_view ahead =
                m_style.width > 0 ? firstCharacters(text, MostCharactersOfLine) : text;
            // Measured together with its tail, a run gives up its last character when the tail has
            // no room: that character then goes to the next line with the comma. The count is cut
            // back to the run's own characters, for the tail is drawn by the runs that it comes
            // from.
            const std::string_view end = ahead.size() == text.size() ? tail : "";
            const int count =
                std::min(charactersToBreak(std::string(ahead).append(end)), countCharacters(ahead));
            // Zero only happens on a line that has pieces already. The empty line after it takes
            // at least one character, so the loop comes to an end.
            if (count > 0) {
                const std::string_view run = firstCharacters(text, count);
                Ref<Label> label = make<Label>(run, Label::Style{.font = m_style.font, .size = m_style.size});
                label->setColor(color);
                line().pieces.push_back(label);
                line().width += label->size().width;
                line().height = std::max(line().height, label->size().height);
                text.remove_prefix(run.size());
            }
            if (!text.empty()) next();
        }
    }

    // As many as fit, less those that punctuation takes along to the next line.
    int charactersToBreak(std::string_view text) {
        const int fitting = fittingCharacters(text);
        const std::u32string characters = charactersOf(text);
        int count = fitting;
        // Goes back to the nearest place where two characters may be parted. When all of them fit,
        // there is no next character and nothing is given up.
        while (count > 0 && count < std::ssize(characters) &&
               clingTogether(characters[count - 1], characters[count]))
            --count;
        // If no such place is found, an empty line is broken wherever it is full, while a begun
        // one leaves the run to the next.
        return count == 0 && line().pieces.empty() ? fitting : count;
    }

    // Taken from the text's average width, and fewer if that would leave the box.
    int fittingCharacters(std::string_view text) {
        const int all = countCharacters(text);
        const float width = m_font->widthOf(text), space = room() + Rounding;
        if (width <= space) return all;
        // 40 characters 800 wide in a room of 300 give a first guess of 15. It is only ever
        // lowered, so a line of narrow characters may keep some room.
        int count = std::max(0, static_cast<int>(static_cast<float>(all) * space / width));
        while (count > 0 && m_font->widthOf(firstCharacters(text, count)) > space) --count;
        return count == 0 && line().pieces.empty() ? 1 : count;
    }

    static constexpr int MostCharactersOfLine = 400;
    static constexpr float Unlimited = 1e9f;
    // Keeps a text that fills its box exactly from wrapping through a rounding error.
    static constexpr float Rounding = 0.01f;
    const RichText::Style& m_style;
    Ref<Font> m_font;
    // One line from the start, since line() takes the last without asking.
    std::vector<Line> m_lines{1};
};

}  // namespace

RichText::RichText(std::string_view text, Style style) : m_style(std::move(style)) {
    setAnchor({0.5f, 0.5f});
    setTouchPriority(-128);
    setSwallowsTouches(true);
    // With a clickIndex the whole text takes no touches; elementOf gives that one segment a menu
    // item of its own.
    setClickEnable(m_style.onClick && m_style.clickIndex < 0);
    setText(text);
}

void RichText::setText(std::string_view text) {
    m_elements.clear();
    const std::vector<Segment> segments = textAnalysis(text);
    // clickIndex counts the empty segments too: in a text that begins with a tag, the tag is
    // number 1.
    for (std::size_t i = 0; i < segments.size(); ++i)
        m_elements.push_back(
            elementOf(segments[i], m_style.onClick && static_cast<int>(i) == m_style.clickIndex));
    formatText();
}

RichText* RichText::inPlaceOf(Label* label, std::string_view text) {
    if (!label || !label->parent()) return nullptr;
    const Label::Style& style = label->style();
    Ref<RichText> shown;
    // The text made by an earlier call is known by the label it remembers, so a reused cell
    // doesn't gather a second one.
    for (const Ref<Node>& sibling : label->parent()->children())
        if (auto* known = dynamic_cast<RichText*>(sibling.get()); known && known->m_label.get() == label)
            shown = known;
    if (!shown) {
        shown = createText("", {.font = style.font, .size = style.size, .width = style.box.width});
        shown->m_label = label;
        label->parent()->addChild(shown, label->z());
    }
    // Read again at every call, while the font, the size and the wrapping width stay those of the
    // first.
    shown->m_style.color = label->color();
    shown->setText(text);
    label->setVisible(false);
    // It is as large as its text, and lies in the label's box as that label's text did.
    const Vec2 place{style.box.width > 0 ? static_cast<float>(style.alignX) / 2 : label->anchor().x,
                     style.box.height > 0 ? 1 - static_cast<float>(style.alignY) / 2 : label->anchor().y};
    // One fraction serves as the text's anchor and as the point in the label's box, so the two
    // points meet. An alignY of 0 gives 1, the upper edge, because y grows upwards.
    shown->setAnchor(place);
    shown->setPosition(label->toParent() * label->size().at(place));
    return shown;
}

std::string RichText::colored(std::string_view name, std::string_view text) {
    return ::formatText("</%1%%2%>", {name, text});
}
std::string RichText::colored(Color color, std::string_view text) {
    // Padded because readTag finds the parts by position: 255, 70 and 62 become "255 70 62".
    return formatPrintf("</Rgb%3d%3d%3d%s>", {color.r, color.g, color.b, text});
}
std::string RichText::picture(std::string_view path, float scale) {
    // readTag expects a scale of three characters, as one decimal gives from 0 to 9.9; 10 would
    // become "10.0" and push the name along.
    return formatPrintf("</Sca%.1fImg%s>", {scale, path});
}

std::vector<RichText::Segment> RichText::textAnalysis(std::string_view text) {
    std::vector<Segment> segments;
    std::string plain;
    // Ends the plain run and opens the segment behind it. The reference is good only until the
    // next call, which may move the segments.
    const auto next = [&]() -> Segment& {
        segments.push_back({.text = std::exchange(plain, {})});
        return segments.emplace_back();
    };
    while (!text.empty()) {
        std::size_t length = 1;
        if (text.starts_with("http://")) {
            length = addressLength(text);
            next() = {.text = std::string(text.substr(0, length)), .tag = "HttpImg"};
        } else if (text.starts_with("\r\n")) {
            // A line feed alone stays in the plain text, and Lines splits the run there.
            length = 2;
            next().tag = "Chr";
        } else if (text.starts_with("</")) {
            length = readTag(text, next());
        } else {
            // Going byte by byte can't split a character wrongly: markup starts with ASCII, which
            // never occurs inside a longer UTF-8 sequence.
            plain += text[0];
        }
        text.remove_prefix(length);
    }
    if (!plain.empty()) segments.push_back({.text = plain});
    // Only now that the search for markup is over; earlier, the restored signs would be read as
    // tags.
    for (Segment& segment : segments) segment.text = restoreWritten(std::move(segment.text));
    return segments;
}

RichElement RichText::elementOf(const Segment& segment, bool isClickable) {
    if (segment.tag == "Chr") return {.isBreak = true};
    if (segment.tag == "Img" || segment.tag == "HttpImg") {
        const std::string path = segment.tag == "Img" ? segment.text : "ui/arena/an_ghly.png";
        // Players write such texts too: a path may not leave the client's own folders.
        Ref<Sprite> sprite = Files::safePath(".", path) ? Sprite::find(path) : nullptr;
        // Still an element, though it takes no room, so elements and segments keep the same
        // numbers.
        if (!sprite) return {};
        sprite->setScale(segment.scale);
        return {.node = isClickable ? clickable(sprite) : Ref<Node>(sprite)};
    }
    // Plain text and unknown tags match no name below and keep the text's own colour.
    Color color = segment.tag == "Col" ? segment.color : m_style.color;
    for (const NamedColor& named : Colors)
        if (named.name == segment.tag) color = named.color;
    if (!isClickable) return {.text = segment.text, .color = color};
    Ref<Label> label = make<Label>(segment.text, Label::Style{.font = m_style.font, .size = m_style.size});
    label->setColor(color);
    // The node is what gets shown; the text goes along for shownText and for tailOf, which needs
    // its last character.
    return {.text = segment.text, .node = clickable(label)};
}

Ref<Node> RichText::clickable(Ref<Node> face) {
    Ref<MenuItem> item = make<MenuItem>(face);
    item->setHandler([this](MenuItem&) { click(); });
    item->setAnchor({0, 0});
    Ref<UIMenu> menu = UIMenu::create();
    // Lines measures the menu and not the item, so the menu has to be as large as what it holds.
    menu->setSize(item->size());
    menu->addChild(item);
    return menu;
}

void RichText::click() {
    // The handler may remove this text or give it another style, so both the text and a copy of
    // the handler are held until it returns.
    const Ref<RichText> keep(this);
    if (const auto handler = m_style.onClick) handler(*this);
}

void RichText::formatText() {
    // Nodes survive this in m_elements and are added again below; the labels of plain runs are
    // made anew.
    removeAllChildren();
    Lines lines(m_style);
    for (std::span<const RichElement> rest = m_elements; !rest.empty() && !lines.isFull();
         rest = rest.subspan(1)) {
        const RichElement& element = rest.front();
        if (element.isBreak)
            lines.endLine();
        else if (element.node)
            lines.add(element.node, tailOf(rest));
        else
            lines.add(element.text, element.color, tailOf(rest));
    }
    lines.cut();

    // The whole height has to be known first, as the lines are placed from the top down: heights
    // of 30 and 20 put them at 20 and 0.
    m_realSize = {};
    for (const Lines::Line& line : lines.all()) {
        m_realSize.width = std::max(m_realSize.width, line.width);
        m_realSize.height += line.height;
    }
    // The override here would take this for a new wrapping width and call formatText again,
    // without end.
    Node::setSize({m_realSize.width + Margin, m_realSize.height});
    float y = m_realSize.height;
    for (const Lines::Line& line : lines.all()) {
        y -= line.height;
        float x = 0;
        for (const Ref<Node>& piece : line.pieces) {
            piece->setAnchor({0, 0});
            piece->setPosition(x, y);
            UITool::setOpacityWith(piece, opacity());
            addChild(piece, 1);
            x += piece->boxSize().width;
        }
    }
}

void RichText::setSize(Size size) {
    m_style.width = size.width;
    formatText();
}

void RichText::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    for (const Ref<Node>& piece : children()) UITool::setOpacityWith(piece, opacity);
}

void RichText::insertElement(RichElement element, int index) {
    // An index out of range goes to the nearer end. A later setText drops inserted elements with
    // the rest.
    m_elements.insert(m_elements.begin() + std::clamp(index, 0, elementCount()), std::move(element));
    formatText();
}

bool RichText::touchBegan(Touch& touch) { return isVisibleInTree() && isInside(touch); }

void RichText::touchEnded(Touch& touch) {
    // A finger that has left the text before it lifts doesn't click.
    if (isInside(touch)) click();
}

std::string RichText::shownText() const {
    std::string text;
    for (const RichElement& element : m_elements) text += element.text;
    return text;
}
