/*
 * Builds the yes or no dialog around a rich text body and hands the answer to VWQuestion. Cancel
 * is bound straight to the inherited handler, while OK passes through onMenuOK() for its sound.
 */
#include "Classes/ViewBase/Dialogs/VWConfirm.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ViewBase/Dialogs/DialogParts.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWConfirm> VWConfirm::bindings = {
    {"m_pLabelBody", &VWConfirm::m_pLabelBody},   {"m_pNodeCancel", &VWConfirm::m_pNodeCancel},
    {"m_pNodeOK", &VWConfirm::m_pNodeOK},         {"m_pMenuItemCancel", &VWConfirm::m_pMenuItemCancel},
    {"m_pMenuItemOK", &VWConfirm::m_pMenuItemOK}, {"onMenuCancel", &VWConfirm::onMenuNo},
    {"onMenuOK", &VWConfirm::onMenuOK, silent},
};

VWConfirm::VWConfirm() : VWQuestion(modalDialog(QuestionPriority)) {}

Ref<VWConfirm> VWConfirm::createFromCCB(Answer answer, const Texts& texts) {
    Ref<VWConfirm> dialog = loadView<VWConfirm>("confirm.ccbi");
    if (!dialog) return nullptr;
    dialog->m_soundOK = texts.soundOK;
    dialog->m_body = makeBody(texts.body, {640, 411});
    dialog->addChild(dialog->m_body);
    // The layout's label gets the text but stays hidden; the body made above is what the player
    // reads.
    at(dialog->m_pLabelBody).text(texts.body).visible(false);
    setCaption(dialog->m_pNodeCancel, captionOr(texts.cancel, "取消"));
    setCaption(dialog->m_pNodeOK, captionOr(texts.ok, "确定"));
    dialog->setAnswer(std::move(answer));
    return dialog;
}

// Needs the body that createFromCCB() makes; a dialog from the constructor alone has none.
void VWConfirm::setLabelBodyPosition(Vec2 place) { m_body->setPosition(place); }
Vec2 VWConfirm::getLabelBodyPosition() const { return m_body->position(); }

// Bound as silent, since it plays the sound chosen for this dialog itself.
void VWConfirm::onMenuOK() {
    MSound::playSound(m_soundOK);
    onMenuYes();
}
