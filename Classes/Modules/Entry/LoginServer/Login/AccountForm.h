/*
 * Gives the account forms a shared way to describe a field and have it built, along with the hints
 * they show.
 */
#pragma once

#include "Classes/ViewBase/VWidget.h"

class EditBox;

// What the forms for accounts have in common: fields to type into.
class AccountForm : public VWidget {
protected:
    // These are untranslated texts: addField looks them up, so pass them on as they are.
    static constexpr const char* AccountHint = "请输入6到15位账号";
    static constexpr const char* PasswordHint = "请输入6到15位密码";
    static constexpr const char* AgainHint = "请再次输入上方密码";
    static constexpr const char* MailHint = "请输入正确的邮箱以便账号安全";

    struct Field {
        Vec2 place;
        const char* placeholder;
        bool isPassword = false;
        float width = 380;
    };

    explicit AccountForm(const Manner& manner) : VWidget(manner) {}
    Ref<EditBox> addField(const Field& field);
};
