#include "Classes/ViewBase/Dialogs/DialogParts.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/At.h"
#include "libs/richtext/RichText.h"

void setCaption(Node* holder, const std::string& text) { at(holder, 0).text(text); }

std::string captionOr(const std::string& text, const char* otherwise) {
    return text.empty() ? MLanguage::getString(otherwise) : text;
}

Ref<RichText> makeBody(const std::string& text, Vec2 place) {
    Ref<RichText> body = RichText::createText(text, {.size = 30, .width = 480});
    // A last word or two don't take a line of their own where the margins can hold them.
    const Ref<RichText> wider = RichText::createText(text, {.size = 30, .width = 540});
    if (wider->getSize().height < body->getSize().height) body = wider;
    body->setPosition(place);
    // However much the server has to say, it stays above the buttons.
    constexpr float Room = 270;
    if (const float height = body->getSize().height; height > Room) body->setScale(Room / height);
    return body;
}
