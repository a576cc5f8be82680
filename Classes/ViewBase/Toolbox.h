#pragma once

#include <functional>
#include <string>

#include "Classes/ViewBase/VWConfirm.h"
#include "Classes/ViewBase/VWPopup.h"
#include "Classes/ViewBase/VWPrompt.h"

// The short way to what pages need all the time. Each speaks over the running page and tells its answer by
// a function; texts go through MLanguage.

// A message that goes by itself.
inline void toast(const std::string& text, Color color = {}) { VWPopup::showPopup(text, color); }

// Asks; `yes` runs only when the player agreed.
void confirm(const std::string& body, std::function<void()> yes);
// Asks; hears both answers.
void ask(const VWConfirm::Texts& texts, VWConfirm::Answer answer);
// Tells; `done` runs once it was read.
void tell(const std::string& body, std::function<void()> done = nullptr);
