#pragma once

#include <string>

#include "Classes/ViewBase/VWidget.h"

class EditBox;

// What the forms for accounts have in common: fields to type into, and the rules for names and passwords.
class AccountForm : public VWidget {
protected:
    static constexpr int ShortestInput = 6;  // Characters.

    struct Field {
        Vec2 place;
        const char* placeholder;
        bool isPassword = false;
        float width = 380;
    };

    explicit AccountForm(const Manner& manner) : VWidget(manner) {}
    Ref<EditBox> addField(const Field& field);
    // False, and the player is told, when one of them is too short.
    bool areLongEnough(std::initializer_list<const EditBox*> inputs);
    // False, and the notice is shown, when they differ.
    static bool areSame(const EditBox& password, const EditBox& again, Node* notice);
};
