#pragma once

#include "libs/richtext/RichText.h"

// A rich text that fills the holder from its top, in place of what stood there, and can be dragged when it is
// longer.
void showLongText(Node* holder, const std::string& text, RichText::Style style);
