/*
 * Gives titles their colours and pictures by the row of their id, while a request to show the page
 * goes only to notYet.
 */
#include "Classes/Modules/Title/MTitle.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/NotYet.h"
#include "engine/Sprite.h"
#include "engine/core/Text.h"
#include "libs/richtext/RichText.h"

MTitle* MTitle::instance() { return Session::manager<MTitle>(); }

Color MTitle::fontColorOfId(Id id) {
    constexpr Color colors[] = {{168, 252, 255}, {233, 168, 255}, {255, 201, 57}, {255, 70, 62}};
    const int grade = row(id)["colour"].toInt();
    // Grades 1 to 4 pick entries 0 to 3; others are black.
    return grade >= 1 && grade <= std::ssize(colors) ? colors[grade - 1] : Color{0, 0, 0};
}

std::string MTitle::nameByRichTextOfId(Id id) { return RichText::colored(fontColorOfId(id), nameOfId(id)); }

Ref<Sprite> MTitle::headOfTitle(Id id) { return Sprite::create(pathOfId(id)); }

void MTitle::showView(const JsonValue&, View*) { notYet("称号"); }
