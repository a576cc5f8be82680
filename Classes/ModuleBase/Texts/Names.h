#pragma once

#include <initializer_list>
#include <string>

#include "Classes/ModuleBase/Texts/MLanguage.h"

// One of some names, in the player's language; empty when there is none of that number.
inline std::string nameAmong(std::initializer_list<const char*> names, int index) {
    const bool isThere = index >= 0 && index < static_cast<int>(names.size()) && *names.begin()[index];
    return isThere ? MLanguage::getString(names.begin()[index]) : "";
}

// Words in the player's language, and a figure right after them: wordsAnd("LV.", 3).
inline std::string wordsAnd(const char* words, long long figure) {
    return MLanguage::getString(words) + std::to_string(figure);
}
