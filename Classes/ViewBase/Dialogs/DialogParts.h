#pragma once

#include <string>

#include "engine/Node.h"

class RichText;

// What the shared dialogs have in common.

constexpr int QuestionPriority = -9000;  // Before all that belongs to a page.

// Of a button, or of the node that holds button and caption.
void setCaption(Node* holder, const std::string& text);
// The text, or the game's word for it when it is empty.
std::string captionOr(const std::string& text, const char* otherwise);
// The body of a dialog, standing on its middle.
Ref<RichText> makeBody(const std::string& text, Vec2 place);
