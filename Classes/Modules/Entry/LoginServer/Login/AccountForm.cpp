/*
 * Builds the input boxes of the account forms in one look; the form gets the box as a child, and
 * the caller a reference for reading its text.
 */
#include "Classes/Modules/Entry/LoginServer/Login/AccountForm.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/Sprite.h"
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
