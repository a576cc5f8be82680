#pragma once

#include <functional>
#include <string>

class JsonValue;

// The step `open NAME {json}` shows any page or dialog whose class a scene file names. One that needs more
// than its parameters says how it is opened, in a file of its room in tools/gallery/:
//     static const PageOpener chest("chest", [](const JsonValue& award) {
//         VWGain::createFromCCB(VWGain::Chest)->show(award);
//     });
class PageOpener {
public:
    PageOpener(std::string name, std::function<void(const JsonValue& parameters)> open);
};

// `open`. The folder holds the scene files.
void addPageSteps(std::string sceneFolder);
