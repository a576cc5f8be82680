#pragma once

#include <string>
#include <string_view>

// What a stranger wrote, made safe to stand inside a rich text, also within a colour:
//     MLanguage::getString("%1%击败了你", {RichText::colored("Yel", asWritten(name))})
// Only a rich text can show the result; a label takes the text itself.

// Nothing in it is markup.
std::string asWritten(std::string_view text);
// Its colours count; line breaks, pictures and all other tags are shown as written.
std::string withColorsOnly(std::string_view text);
// The characters as they were, for the rich text that has found the markup around them.
std::string restoreWritten(std::string text);
