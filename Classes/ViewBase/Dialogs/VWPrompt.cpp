/*
 * Builds a notice with an OK button and, on request, a second way on. Both ways end in exit(), and
 * the callback stored with tellWhenLeft() decides what follows. Creation stores `done`; the second
 * button swaps it before leaving.
 */
#include "Classes/ViewBase/Dialogs/VWPrompt.h"

#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "engine/core/Text.h"
#include "libs/richtext/AsWritten.h"
#include "libs/richtext/RichText.h"

namespace {

// What a server says in place of an answer may have several lines.
std::string linesAsWritten(std::string_view text) {
    std::string lines;
    // Each line passes through asWritten() by itself and the breaks are put in between, so they
    // still work as breaks.
    for (const std::string& line : split(text, "\r\n"))
        lines += (lines.empty() ? "" : "\n") + asWritten(line);
    return lines;
}

}  // namespace

const ViewBindings<VWPrompt> VWPrompt::bindings = {
    {"m_pLabelBody", &VWPrompt::m_pLabelBody},
    {"m_pNodeOther", &VWPrompt::m_pNodeOther},
    {"m_pMenuItemOther", &VWPrompt::m_pMenuItemOther},
    {"onMenuOther", &VWPrompt::onMenuOther},
    {"m_pNodeOK", &VWPrompt::m_pNodeOK},
    {"m_pMenuItemOK", &VWPrompt::m_pMenuItemOK},
    {"onMenuOK", &VWPrompt::exit},
};

VWPrompt::VWPrompt() : VWidget(heard(modalDialog(QuestionPriority))) {}

Ref<VWPrompt> VWPrompt::createFromCCB(std::function<void()> done, const Texts& texts) {
    Ref<VWPrompt> prompt = loadView<VWPrompt>("prompt.ccbi");
    if (!prompt) return nullptr;
    at(prompt->m_pLabelBody).visible(false);
    prompt->addChild(makeBody(texts.richText ? texts.body : linesAsWritten(texts.body), {640, 412}));
    setCaption(prompt->m_pNodeOK, captionOr(texts.ok, "确定"));
    // The callback decides, not the caption: `other` without `otherwise` shows no second button.
    // OK moves aside to make room for it.
    if (texts.otherwise) {
        setCaption(prompt->m_pNodeOther, texts.other);
        at(prompt->m_pNodeOther).visible(true);
        at(prompt->m_pNodeOK).place({458, 80});
        prompt->m_otherwise = texts.otherwise;
    }
    prompt->tellWhenLeft(std::move(done));
    return prompt;
}

void VWPrompt::onMenuOther() {
    // A press while the prompt is already going must not change which callback runs.
    if (isLeaving()) return;
    // Takes the place of `done`, so one of the two runs and not both.
    tellWhenLeft(m_otherwise);
    exit();
}
