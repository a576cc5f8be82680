#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Node.h"

// One thing in a rich text, in the order of reading.
struct RichElement {
    std::string text;  // A run of one colour, wrapped where it has to be.
    Color color;
    Ref<Node> node;        // Shown in place of the text: a picture or anything else, never cut.
    bool isBreak = false;  // In place of both: the line ends here.
};

class Label;
class RichText;

struct RichTextStyle {
    std::string font = "Arial-BoldMT";
    float size = 28;
    Color color;
    float width = 0;                         // Where lines wrap; 0: only at line breaks.
    int mostLines = 0;                       // 0: as many as the text takes.
    std::function<void(RichText&)> onClick;  // A tap on the text,
    int clickIndex = -1;                     // or only on this segment of it.
};

// A text with colours, pictures and line breaks in it, as the tables and the server write it:
//     RichText::createText("获得</Gre胜利>", {.size = 26, .width = 620})
// It is as large as its text and stands on its middle.
//
//     </Red…>              one of the colours named below; another name gives the text's own colour
//     </Rgb255 70 62…>     any colour, each part three characters wide
//     </Imgui/coin.png>    a picture; </Sca0.5Imgui/coin.png> at half its size
//     </Chr>               a line break, as is a carriage return with its line feed
//     http://….png         a picture of the web, shown as a sign for one
class RichText : public Node {
public:
    static constexpr std::string_view RICH_CORWHITE = "Whi", RICH_CORBLACK = "Bla", RICH_CORRED = "Red",
                                      RICH_CORBLUE = "Blu", RICH_CORYELLOW = "Yel", RICH_CORGREEN = "Gre",
                                      RICH_CORCYAN = "Cya", RICH_CORGRAY = "Gra", RICH_CORPURPLE = "Pur";

    using Style = RichTextStyle;
    struct Segment {
        std::string text;
        std::string tag;
        float scale = 1;
        Color color{};
        bool operator==(const Segment&) const = default;
    };

    explicit RichText(std::string_view text = {}, Style style = {});
    static Ref<RichText> createText(std::string_view text, Style style = {}) {
        return make<RichText>(text, std::move(style));
    }

    // The text where a label stands, which hides: in its font, colour and width. Called again for the same
    // label, as in a table's cells, it shows the new text. Null without a label.
    static RichText* inPlaceOf(Label* label, std::string_view text);

    // Markup for others to put into their texts.
    static std::string colored(std::string_view name, std::string_view text);
    static std::string colored(Color color, std::string_view text);
    static std::string picture(std::string_view path, float scale = 1);
    // The pieces of a marked text. Each tag, break and address first ends the piece before it, even an
    // empty one.
    static std::vector<Segment> textAnalysis(std::string_view text);

    // The width is where lines wrap; the size then is that of the text.
    void setSize(Size size) override;
    void setText(std::string_view text);
    Size getSize() const { return size(); }
    Size realSize() const { return m_realSize; }  // Without the margin at the end of the lines.
    void setOpacity(int opacity) override;
    void setClickEnable(bool enabled) { setTouchEnabled(enabled); }

    void insertElement(RichElement element, int index);
    void pushBackElement(RichElement element) { insertElement(std::move(element), elementCount()); }
    int elementCount() const { return static_cast<int>(m_elements.size()); }
    // Lays the text out; whatever changes it does so by itself.
    void formatText();

    bool touchBegan(Touch& touch) override;
    void touchEnded(Touch& touch) override;
    void touchCancelled(Touch&) override {}
    std::string shownText() const override;

private:
    RichElement elementOf(const Segment& segment, bool isClickable);
    Ref<Node> clickable(Ref<Node> face);
    void click();

    Style m_style;
    std::vector<RichElement> m_elements;
    Weak<Label> m_label;  // Whose place it takes.
    Size m_realSize;
};
