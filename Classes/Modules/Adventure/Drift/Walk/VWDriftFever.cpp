/*
 * Asks whether to take the fever award and answers once the dialog has left; if it can't be
 * loaded, the answer is yes.
 */
#include "Classes/Modules/Adventure/Drift/Walk/VWDriftFever.h"

const ViewBindings<VWDriftFever> VWDriftFever::bindings = {
    {"onMenuOK", &VWDriftFever::onMenuOK},
    {"onMenuClose", &VWDriftFever::exit, silent},
};

void VWDriftFever::askOver(Node* page, ForView<bool> answer) {
    const Ref<VWDriftFever> dialog = loadView<VWDriftFever>("drift_fever.ccbi");
    if (!dialog) return answer(true);
    dialog->tellWhenLeft([answer, self = dialog.get()] { answer(self->m_isWanted); });
    dialog->addTo(page);
}

void VWDriftFever::onMenuOK() {
    // A tap while the dialog is already leaving doesn't change the answer.
    m_isWanted |= !isLeaving();
    exit();
}
