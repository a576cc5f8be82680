/*
 * Builds the input fields of the account forms and checks what was typed. A form adds its fields
 * once, then calls the checks when its button is pressed and goes on only if they return true. The
 * checks tell the player what is wrong themselves, so the form has nothing more to show.
 */
#include "Classes/Modules/LoginServer/Login/AccountForm.h"

#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/ViewBase/Dialogs/VWConfirmExt.h"
#include "engine/At.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "engine/input/EditBox.h"

Ref<EditBox> AccountForm::addField(const Field& field) {
    Ref<EditBox> box = make<EditBox>(Size{field.width, 50}, NineSlice::create("ui/common/9gg_1.png"));
    box->setTextColor({0, 0, 0});
    box->setFont("Arial-BoldMT", 26);
    box->setPlaceholder(MLanguage::getString(field.placeholder), {104, 88, 68});
    box->setPassword(field.isPassword);
    box->setPosition(field.place);
    addChild(box);
    return box;
}

bool AccountForm::areLongEnough(std::initializer_list<const EditBox*> inputs) {
    // The first input that is too short ends the check, so at most one dialog appears. The result
    // is false even if the dialog couldn't be made.
    for (const EditBox* input : inputs) {
        if (countCharacters(input->text()) >= ShortestInput) continue;
        if (const auto dialog = VWConfirmExt::createFromCCB(
                nullptr, {.body = MLanguage::getString("账号或者密码长度小于6位!")}))
            dialog->addTo(this);
        return false;
    }
    return true;
}

bool AccountForm::areSame(const EditBox& password, const EditBox& again, Node* notice) {
    const bool same = password.text() == again.text();
    // Set either way, so a notice left from an earlier try disappears once the passwords agree.
    at(notice).visible(!same);
    return same;
}
