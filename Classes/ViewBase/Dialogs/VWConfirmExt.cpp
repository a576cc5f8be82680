/*
 * Builds a question with optional parts: a price, a single button, a tick box and a rich text
 * body. Creation fills the label first, lets the options move or hide parts of the layout, and
 * makes the rich body last. The two callbacks are joined into the one answer that VWQuestion
 * expects.
 */
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "Classes/ViewBase/Pieces/RowList.h"
#include "libs/UI/UICheckBoxExt.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWConfirmExt> VWConfirmExt::bindings = {
    {"m_pNodeCheck", &VWConfirmExt::m_pNodeCheck},           {"m_pSpriteCurX", &VWConfirmExt::m_pSpriteCurX},
    {"m_pLabelBody", &VWConfirmExt::m_pLabelBody},           {"m_pLabelCurX", &VWConfirmExt::m_pLabelCurX},
    {"m_pNodeCancel", &VWConfirmExt::m_pNodeCancel},         {"m_pNodeOK", &VWConfirmExt::m_pNodeOK},
    {"m_pMenuItemCancel", &VWConfirmExt::m_pMenuItemCancel}, {"m_pMenuItemOK", &VWConfirmExt::m_pMenuItemOK},
    {"onMenuCancel", &VWConfirmExt::onMenuNo, silent},       {"onMenuOK", &VWConfirmExt::onMenuYes, silent},
};

VWConfirmExt::VWConfirmExt() : VWQuestion(modalDialog(QuestionPriority)) {}

Ref<VWConfirmExt> VWConfirmExt::createFromCCB(std::function<void()> confirmed, const Question& question) {
    Ref<VWConfirmExt> dialog = loadView<VWConfirmExt>("confirmExt.ccbi");
    if (!dialog) return nullptr;
    at(dialog->m_pLabelBody).text(question.body);
    setCaption(dialog->m_pNodeCancel, question.cancel);
    setCaption(dialog->m_pNodeOK, captionOr(question.ok, "确定"));
    // The price comes before isUsedRichText(), which copies the label's position into the body.
    // The other way round the body would stay 48 lower, over the room for the price.
    if (!question.currency.empty()) dialog->setCurX(question.currency, question.amount);
    if (question.cancel.empty()) dialog->setButtonNum();
    if (question.check) dialog->addCheckBox(question.check);
    dialog->isUsedRichText(question.richText);
    dialog->setAnswer([confirmed = std::move(confirmed), declined = question.declined](bool agreed) {
        // Agreeing picks `confirmed`, anything else `declined`; an empty function is skipped, so a
        // no may go unheard.
        if (const auto& answer = agreed ? confirmed : declined) answer();
    });
    return dialog;
}

void VWConfirmExt::setCurX(const std::string& picture, const std::string& amount) {
    at(this, 0, 1).visible(true);
    at(m_pSpriteCurX).picture(picture).visible(true);
    at(m_pLabelCurX).text(amount).visible(true);
    // Raises the label from where it stands, so a second call adds another 48. A rich body that
    // already exists does not move with it.
    if (m_pLabelBody) at(m_pLabelBody).place(m_pLabelBody->position() + Vec2{0, 48});
}

void VWConfirmExt::setButtonNum() {
    at(m_pNodeCancel).visible(false);
    // Just the x changes; the height stays that of the layout.
    if (m_pNodeOK) m_pNodeOK->setPosition(319, m_pNodeOK->position().y);
}

void VWConfirmExt::addCheckBox(std::function<void(bool)> check) {
    const auto box = UICheckBoxExt::createFromCCB(
        [check = std::move(check)](UICheckBoxExt&, bool checked) { check(checked); },
        {.text = MLanguage::getString("不再提示")});
    // Checked before fitDialog(), so the dialog keeps its shape when there is no box or no node to
    // hold it.
    if (!box || !m_pNodeCheck) return;
    constexpr float Room = 60;  // Between the words and the price.
    fitDialog(m_pNodeCheck, Room);
    // Half of Room is 30, the middle of the added height.
    box->setPosition(-76, Room / 2);
    m_pNodeCheck->addChild(box);
}

void VWConfirmExt::isUsedRichText(bool used) {
    if (!m_pLabelBody) return;
    m_pLabelBody->setVisible(!used);
    // Made at the first use and kept; later calls switch between label and body. Text given to the
    // label after that does not reach the body.
    if (used && !m_body) {
        m_body = makeBody(m_pLabelBody->text(), m_pLabelBody->position());
        m_pLabelBody->parent()->addChild(m_body);
    }
    if (m_body) m_body->setVisible(used);
}
