#include "Classes/ViewBase/Dialogs/DialogParts.h"

#include <iterator>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/At.h"
#include "libs/richtext/RichText.h"

void setCaption(Node* holder, const std::string& text) { at(holder, 0).text(text); }

std::string captionOr(const std::string& text, const char* otherwise) {
    return text.empty() ? MLanguage::getString(otherwise) : text;
}

Ref<RichText> makeBody(const std::string& text, Vec2 place) {
    // Between title and buttons. The wider box keeps a last word or two from taking a line of their own; what
    // is longer becomes smaller, and is cut at last, however much a server has to say.
    constexpr float Room = 230;
    constexpr struct {
        float size, width;
        int mostLines;
    } Boxes[] = {{30, 480, 7}, {30, 540, 7}, {24, 560, 9}, {20, 560, 10}};
    const auto lay = [&](int box) {
        const auto& [size, width, mostLines] = Boxes[box];
        return RichText::createText(text, {.size = size, .width = width, .mostLines = mostLines});
    };
    Ref<RichText> body = lay(0);
    if (const Ref<RichText> wider = lay(1); wider->getSize().height < body->getSize().height) body = wider;
    for (int box = 2; box < std::ssize(Boxes) && body->getSize().height > Room; ++box) body = lay(box);
    body->setPosition(place);
    return body;
}
