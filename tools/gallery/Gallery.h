#pragma once

#include <string>
#include <vector>

#include "engine/Node.h"

class MenuItem;

// Shows each widget and dialog in its states, for those who build, test and review them. A page registers
// itself, in a file of its own:
//     static const GalleryPage page("table", [] { return makeTablePage(); });
// The driver's step `gallery table` opens it, in place of the running scene.
class GalleryPage {
public:
    GalleryPage(std::string name, std::function<Ref<Node>()> make);

    static std::vector<std::string> names();
    // False when there is no such page.
    static bool open(const std::string& name);
    // A button that says what it does, without a menu yet.
    static Ref<MenuItem> makeButton(const char* text, std::function<void()> press);
    // A button for each of `open`, for pages of dialogs.
    struct Opener {
        const char* name;
        std::function<void()> open;
    };
    static Ref<Node> makeOpeners(const std::vector<Opener>& openers);

    // Adds the step to the driver.
    static void addStep();
};
