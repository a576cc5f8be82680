/*
 * Builds three kinds of question dialogs from their layouts and reports the answer after they have
 * left. The button handlers only note the choice in m_confirmed and call exit(); the function
 * given to tellWhenLeft() reads the flag later. The flag starts as false, so leaving without a tap
 * on OK can't pass for a yes. VWConfirm and VWConfirmWarning get their texts at creation, while
 * VWConfirmExt keeps its question and fills in the body on first entry.
 */
#include "Classes/ViewBase/VWConfirm.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/ViewBase/DialogParts.h"
#include "engine/At.h"
#include "libs/UI/UICheckBoxExt.h"
#include "libs/UI/UIMenu.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr VWidget::Manner Asking{.swallow = true,
                                 .show = VWidget::Animation::Scale,
                                 .hide = VWidget::Animation::Scale,
                                 .modal = true,
                                 .priority = -9000};
// Differs from Asking only in leaving the priority at its default.
constexpr VWidget::Manner Warning{
    .swallow = true, .show = VWidget::Animation::Scale, .hide = VWidget::Animation::Scale, .modal = true};
constexpr float BodyWidth = 480;

}  // namespace

// --- VWConfirm

const ViewBindings<VWConfirm> VWConfirm::bindings = {
    {"m_pLabelBody", &VWConfirm::m_pLabelBody},   {"m_pNodeCancel", &VWConfirm::m_pNodeCancel},
    {"m_pNodeOK", &VWConfirm::m_pNodeOK},         {"m_pMenuItemCancel", &VWConfirm::m_pMenuItemCancel},
    {"m_pMenuItemOK", &VWConfirm::m_pMenuItemOK}, {"onMenuCancel", &VWConfirm::onMenuCancel},
    {"onMenuOK", &VWConfirm::onMenuOK, silent},
};

VWConfirm::VWConfirm() : VWidget(Asking) {}

Ref<VWConfirm> VWConfirm::createFromCCB(Answer answer, const Texts& texts) {
    Ref<VWConfirm> dialog = loadView<VWConfirm>("confirm.ccbi");
    if (!dialog) return nullptr;
    dialog->m_soundOK = texts.soundOK;
    dialog->m_body = makeBody(texts.body, BodyWidth, {640, 411});
    dialog->addChild(dialog->m_body);
    // The rich text made above is what the player sees. The layout's own label gets the same text
    // but stays hidden, or the two would show over each other.
    at(dialog->m_pLabelBody).text(texts.body).visible(false);
    setCaption(dialog->m_pNodeCancel, captionOr(texts.cancel, "取消"));
    setCaption(dialog->m_pNodeOK, captionOr(texts.ok, "确定"));
    // The dialog is captured by plain reference on purpose: a Ref inside a function that the
    // dialog itself keeps would hold it alive for good. m_confirmed is read when the function
    // runs, not now, when it is still false.
    dialog->tellWhenLeft([&view = *dialog, answer = std::move(answer)] {
        if (answer) answer(view.m_confirmed);
    });
    return dialog;
}

void VWConfirm::onEnter() {
    VWidget::onEnter();
    liftMenus();
}

// Moves the rich text, not the hidden label. Both this and the getter need a dialog from
// createFromCCB(), where m_body is made.
void VWConfirm::setLabelBodyPosition(Vec2 place) { m_body->setPosition(place); }
Vec2 VWConfirm::getLabelBodyPosition() const { return m_body->position(); }

void VWConfirm::onMenuOK() {
    MSound::playSound(m_soundOK);
    // Set before exit(), as the answer is read from it once the dialog leaves.
    m_confirmed = true;
    exit();
}

void VWConfirm::onMenuCancel() {
    m_confirmed = false;
    exit();
}

// --- VWConfirmExt

const ViewBindings<VWConfirmExt> VWConfirmExt::bindings = {
    {"m_pSpriteCurX", &VWConfirmExt::m_pSpriteCurX}, {"m_pLabelBody", &VWConfirmExt::m_pLabelBody},
    {"m_pLabelCurX", &VWConfirmExt::m_pLabelCurX},   {"m_pNodeCancel", &VWConfirmExt::m_pNodeCancel},
    {"m_pNodeOK", &VWConfirmExt::m_pNodeOK},         {"m_pMenuItemCancel", &VWConfirmExt::m_pMenuItemCancel},
    {"m_pMenuItemOK", &VWConfirmExt::m_pMenuItemOK}, {"onMenuCancel", &VWConfirmExt::onMenuCancel, silent},
    {"onMenuOK", &VWConfirmExt::onMenuOK, silent},
};

VWConfirmExt::VWConfirmExt() : VWidget(Asking) {}

Ref<VWConfirmExt> VWConfirmExt::createFromCCB(std::function<void()> confirmed, const Question& question) {
    Ref<VWConfirmExt> dialog = loadView<VWConfirmExt>("confirmExt.ccbi");
    if (!dialog) return nullptr;
    // Kept as a copy, because the body, the check function and the choice of rich text are needed
    // only on first entry, when the caller's question may be gone.
    dialog->m_question = question;
    if (!question.currency.empty()) dialog->setCurX(question.currency, question.amount);
    // Without a cancel text the cancel node is hidden, so the empty caption set next is never
    // seen.
    if (question.cancel.empty()) dialog->setButtonNum();
    setCaption(dialog->m_pNodeCancel, question.cancel);
    setCaption(dialog->m_pNodeOK, captionOr(question.ok, "确定"));
    dialog->tellWhenLeft([&view = *dialog, confirmed = std::move(confirmed)] {
        // A no ends here without a word; a caller that must hear both answers needs one of the
        // other two dialogs.
        if (view.m_confirmed && confirmed) confirmed();
    });
    return dialog;
}

// Call it before the first entry if the body is rich text: isUsedRichText() looks at whether the
// picture is visible when it places the body, and does so just once.
void VWConfirmExt::setCurX(const std::string& picture, const std::string& amount) {
    at(this, 0, 1).visible(true);
    at(m_pSpriteCurX).picture(picture).visible(true);
    at(m_pLabelCurX).text(amount).visible(true);
}

void VWConfirmExt::setButtonNum() {
    at(m_pNodeCancel).visible(false);
    // Only x changes, so the button keeps the height it has in the layout.
    if (m_pNodeOK) m_pNodeOK->setPosition(319, m_pNodeOK->position().y);
}

void VWConfirmExt::onEnter() {
    VWidget::onEnter();
    liftMenus();
    // Once only, as a second pass would add another box and lift the label by 50 again. The order
    // matters as well: the rich text is made last, from the label's text and its final position. A
    // label at y 300 moves to 350 when there is a box, and with a price shown the rich text stands
    // at 370.
    if (!isFirstEntry()) return;
    at(m_pLabelBody).text(m_question.body);
    if (m_question.check) {
        const auto box =
            UICheckBoxExt::createFromCCB([this](UICheckBoxExt&, bool checked) { m_question.check(checked); },
                                         {.text = MLanguage::getString("不再提示")});
        if (box) {
            box->setPosition(160, 320);
            addChild(box);
        }
        if (m_pLabelBody) m_pLabelBody->setPosition(m_pLabelBody->position() + Vec2{0, 50});
    }
    isUsedRichText(m_question.richText);
}

// Switches between the plain label and the rich text. The rich text is made at the first call that
// wants it, and later calls merely show or hide it, so a label text or position changed afterwards
// doesn't reach it. Call it with true only once the label has its text. Without a label just the
// wish is noted.
void VWConfirmExt::isUsedRichText(bool used) {
    m_question.richText = used;
    if (!m_pLabelBody) return;
    m_pLabelBody->setVisible(!used);
    // Makes room for the price: the rich text stands 20 higher than the label while the picture is
    // visible.
    const float lift = m_pSpriteCurX && m_pSpriteCurX->isVisible() ? 20 : 0;
    if (!m_body && used) {
        m_body = makeBody(m_pLabelBody->text(), BodyWidth, m_pLabelBody->position() + Vec2{0, lift});
        addChild(m_body);
    }
    if (m_body) m_body->setVisible(used);
}

void VWConfirmExt::onMenuOK() {
    // The flag has to be set before exit(), since the function from createFromCCB() runs
    // `confirmed` only if it finds it true.
    m_confirmed = true;
    exit();
}

void VWConfirmExt::onMenuCancel() {
    m_confirmed = false;
    exit();
}

// --- VWConfirmWarning

const ViewBindings<VWConfirmWarning> VWConfirmWarning::bindings = {
    {"m_pLabelTitle", &VWConfirmWarning::m_pLabelTitle},
    {"m_pLabelBody", &VWConfirmWarning::m_pLabelBody},
    {"m_pLabelWarning", &VWConfirmWarning::m_pLabelWarning},
    {"m_pNodeCancel", &VWConfirmWarning::m_pNodeCancel},
    {"m_pNodeOK", &VWConfirmWarning::m_pNodeOK},
    {"m_pMenuItemCancel", &VWConfirmWarning::m_pMenuItemCancel},
    {"m_pMenuItemOK", &VWConfirmWarning::m_pMenuItemOK},
    {"onMenuCancel", &VWConfirmWarning::onMenuCancel},
    {"onMenuOK", &VWConfirmWarning::onMenuOK},
};

VWConfirmWarning::VWConfirmWarning() : VWidget(Warning) {}

// Unlike the other two, this one writes the body straight into the layout's label and makes no
// rich text. Title, body and warning have no fallback when empty; only the two captions do.
Ref<VWConfirmWarning> VWConfirmWarning::createFromCCB(VWConfirm::Answer answer, const Texts& texts) {
    Ref<VWConfirmWarning> dialog = loadView<VWConfirmWarning>("confirm_warning.ccbi");
    if (!dialog) return nullptr;
    at(dialog->m_pLabelTitle).text(texts.title);
    at(dialog->m_pLabelBody).text(texts.body);
    at(dialog->m_pLabelWarning).text(texts.warning);
    setCaption(dialog->m_pNodeCancel, captionOr(texts.cancel, "取消"));
    setCaption(dialog->m_pNodeOK, captionOr(texts.ok, "确定"));
    // Both answers are told here, and a dialog that left without a tap reports false.
    dialog->tellWhenLeft([&view = *dialog, answer = std::move(answer)] {
        if (answer) answer(view.m_confirmed);
    });
    return dialog;
}

void VWConfirmWarning::onMenuOK() {
    m_confirmed = true;
    exit();
}

void VWConfirmWarning::onMenuCancel() {
    // Written out although the flag starts as false, so the last button tapped decides.
    m_confirmed = false;
    exit();
}
