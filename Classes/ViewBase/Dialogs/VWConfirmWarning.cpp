/*
 * Fills a question that sets its warning apart from its body. All three texts go into labels of
 * the layout, without the rich text body other dialogs make. Both buttons lead straight to the
 * inherited handlers, which deliver the answer stored at creation.
 */
#include "Classes/ViewBase/Dialogs/VWConfirmWarning.h"

#include "Classes/ViewBase/Dialogs/DialogParts.h"

const ViewBindings<VWConfirmWarning> VWConfirmWarning::bindings = {
    {"m_pLabelTitle", &VWConfirmWarning::m_pLabelTitle},
    {"m_pLabelBody", &VWConfirmWarning::m_pLabelBody},
    {"m_pLabelWarning", &VWConfirmWarning::m_pLabelWarning},
    {"m_pNodeCancel", &VWConfirmWarning::m_pNodeCancel},
    {"m_pNodeOK", &VWConfirmWarning::m_pNodeOK},
    {"m_pMenuItemCancel", &VWConfirmWarning::m_pMenuItemCancel},
    {"m_pMenuItemOK", &VWConfirmWarning::m_pMenuItemOK},
    {"onMenuCancel", &VWConfirmWarning::onMenuNo},
    {"onMenuOK", &VWConfirmWarning::onMenuYes},
};

// Takes the default of modalDialog() instead of QuestionPriority, unlike VWConfirm and
// VWConfirmExt.
VWConfirmWarning::VWConfirmWarning() : VWQuestion(modalDialog()) {}

Ref<VWConfirmWarning> VWConfirmWarning::createFromCCB(Answer answer, const Texts& texts) {
    // Without the layout the caller gets null and the answer is dropped uncalled, so nothing may
    // depend on it alone.
    Ref<VWConfirmWarning> dialog = loadView<VWConfirmWarning>("confirm_warning.ccbi");
    if (!dialog) return nullptr;
    at(dialog->m_pLabelTitle).text(texts.title);
    at(dialog->m_pLabelBody).text(texts.body);
    at(dialog->m_pLabelWarning).text(texts.warning);
    setCaption(dialog->m_pNodeCancel, captionOr(texts.cancel, "取消"));
    setCaption(dialog->m_pNodeOK, captionOr(texts.ok, "确定"));
    dialog->setAnswer(std::move(answer));
    return dialog;
}
