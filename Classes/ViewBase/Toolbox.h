#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/Dialogs/VWConfirm.h"
#include "engine/Geometry.h"

// The short way to what pages need all the time. Each speaks over the running page and tells its answer by
// a function. A page that may have gone by then names itself, as for requests:
//     confirm("确定要购买吗？", {this, [](VStore& page) { page.buy(); }});
// What is written here in Chinese is looked up in the player's language; a text with something to fill in
// comes as MLanguage::getString(text, {…}).

// A message that goes by itself.
void toast(const std::string& text, Color color = {});
// Of what only a newer table knows the price can't be told, so nobody may pay it.
inline constexpr const char* UpdateFirst = "请重新登录，更新后再试";

// Asks; `yes` runs only when the player agreed.
void confirm(const std::string& body, std::function<void()> yes);
inline void confirm(const std::string& body, ForView<> yes) { confirm(body, std::function<void()>(yes)); }
// Asks; hears both answers.
void ask(const VWConfirm::Texts& texts, VWConfirm::Answer answer);
inline void ask(const VWConfirm::Texts& texts, ForView<bool> answer) {
    ask(texts, VWConfirm::Answer(answer));
}
// Tells; `done` runs once it was read.
void tell(const std::string& body, std::function<void()> done = nullptr);
inline void tell(const std::string& body, ForView<> done) { tell(body, std::function<void()>(done)); }

// The player picks one of the names; `chosen` hears of any but the present one. Over `page`, or else over the
// running one.
void select(std::vector<std::string> names, int current, std::function<void(int row)> chosen,
            Node* page = nullptr);

// Now, and then every second while the node is on the stage: countdowns, red dots. A node may have several;
// the same line of code run again, as at each entry, replaces its own. So each row of a list gives its own
// node.
void everySecond(Node& node, std::function<void()> show,
                 std::source_location line = std::source_location::current());

// The dialog that takes the player's touches, or else the running page.
Node* viewInFront();
// For a view that has asked for what should lead away from it, or a part of one that should give way to the
// answer: `then` runs should it still be there when all requests have ended and their prompts are closed.
void ifStillHere(Node& part, std::function<void()> then);

// Takes every touch from the page's buttons, until what it gives is removed or the page goes.
Node* blockTouches(Node& page, std::function<void()> tapped = nullptr);
void blockTouchesFor(Node& page, double seconds);
