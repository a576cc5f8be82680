#pragma once

#include <functional>
#include <string>
#include <vector>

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

// The player picks one of the names; `chosen` hears of any but the present one. Over `page`, or else over the
// running one.
void select(const std::vector<std::string>& names, int current, std::function<void(int row)> chosen,
            Node* page = nullptr);

// Now, and then every second while the node is on the stage: countdowns, red dots.
void everySecond(Node& node, std::function<void()> show);
