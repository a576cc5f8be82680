/*
 * Fills the scene file's title, body and button caption with the given texts and shows the dialog
 * at z-order 100001. Pressing OK runs the stored callback first and then takes the dialog off its
 * parent.
 */
#include "Classes/ViewBase/Dialogs/VWPromptDialog.h"

#include "Classes/ViewBase/Dialogs/DialogParts.h"

const ViewBindings<VWPromptDialog> VWPromptDialog::bindings = {
    {"m_pLabelTitle", &VWPromptDialog::m_pLabelTitle}, {"m_pLabelBody", &VWPromptDialog::m_pLabelBody},
    {"m_pNodeOK", &VWPromptDialog::m_pNodeOK},         {"m_pMenuItemOK", &VWPromptDialog::m_pMenuItemOK},
    {"onMenuOK", &VWPromptDialog::onMenuOK, silent},
};

VWPromptDialog::VWPromptDialog() : VWidget({.swallow = true, .modal = true}) {}

Ref<VWPromptDialog> VWPromptDialog::createFromCCB(const std::string& title, const std::string& body,
                                                  const std::string& ok) {
    Ref<VWPromptDialog> dialog = loadView<VWPromptDialog>("prompt_dialog.ccbi");
    if (!dialog) return nullptr;
    at(dialog->m_pLabelTitle).text(title);
    at(dialog->m_pLabelBody).text(body);
    setCaption(dialog->m_pNodeOK, captionOr(ok, "确定"));
    return dialog;
}

void VWPromptDialog::show() {
    constexpr int Front = 100001;
    VWidget::show(View::JSON_NULL, {.zOrder = Front, .tag = Front});
}

void VWPromptDialog::onMenuOK() {
    // The callback may drop the last outside reference to this dialog. This one keeps it alive
    // until removeFromParent() has returned.
    const Ref<Node> keep(this);
    if (m_confirmed) m_confirmed();
    removeFromParent();
}
