/*
 * Gives the driver two steps, `open` and `dot`. `open` first asks the registered openers for the
 * name; failing that, it seeks a scene file, loads it through the registered view of its root
 * class, and runs it as a page or shows it as a dialog. `dot` finds a shown button, looks for a
 * red dot around it and polls until that reads as wanted.
 */
#include "tools/driver/PageSteps.h"

#include <filesystem>
#include <map>

#include "Classes/ViewBase/Pieces/RedDot.h"
#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWidget.h"
#include "engine/core/Text.h"
#include "engine/scene/Bindings.h"
#include "tools/driver/Driver.h"
#include "tools/driver/Shown.h"

namespace {

using State = Driver::State;

// Made on first use, so that a PageOpener which is a static object of another file can register
// before main, in whatever order the files are initialised.
std::map<std::string, std::function<void(const JsonValue&)>>& openers() {
    static std::map<std::string, std::function<void(const JsonValue&)>> all;
    return all;
}

// The scene file of that name, or else the one whose root is of that class.
std::string sceneFileOf(const std::string& name, const std::string& folder) {
    // The folder is joined as it stands, so it has to end in a slash: "scenes/" and "VShop" give
    // "scenes/VShop.ccbi". What is returned is relative to the folder, here as below.
    if (std::filesystem::exists(folder + name + ".ccbi")) return name + ".ccbi";
    std::error_code failure;
    // With the error code, a folder that can't be opened gives an empty walk, so the name counts
    // as not found instead of throwing.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, failure)) {
        const std::string file = entry.path().lexically_relative(folder).string();
        if (entry.is_regular_file() && SceneFile::rootClass(file) == name) return file;
    }
    return {};
}

Ref<Node> loadByFile(const std::string& file) {
    if (file.empty()) return nullptr;
    for (const RegisteredView& view : RegisteredView::all())
        if (view.load && classNameOf(*view.type) == SceneFile::rootClass(file)) return view.load(file);
    return nullptr;
}

bool openPage(const std::string& name, const JsonValue& parameters, const std::string& folder) {
    if (const auto opener = openers().find(name); opener != openers().end()) {
        opener->second(parameters);
        return true;
    }
    const Ref<Node> view = loadByFile(sceneFileOf(name, folder));
    // A null view, or a root that is neither page nor dialog, leaves both pointers null, and the
    // step fails.
    auto* page = dynamic_cast<VScene*>(view.get());
    auto* dialog = dynamic_cast<VWidget*>(view.get());
    if (page) page->runScene(parameters);
    if (dialog) dialog->show(parameters);
    return page || dialog;
}

Driver::Run openStep(Driver& driver, const Driver::Arguments& words, const std::string& folder) {
    std::string error;
    const JsonValue parameters = Driver::jsonAfter(words, 1, error);
    if (words.empty() || !error.empty())
        return driver.failing("open wants a name, and may take JSON " + error);
    if (!openPage(words[0], parameters, folder))
        return driver.failing("neither a PageOpener nor a scene file opens " + words[0]);
    // The page is opened already while the step is being built; what runs afterwards only waits
    // out the transition.
    return [](double) { return VScene::isTransiting() ? State::Waiting : State::Done; };
}

// "off", "on" or its figure. A dot hangs on its button, or beside the button's menu.
std::string dotOf(const Node& button) {
    constexpr int Generations = 3;
    const Node* holder = &button;
    // From the inside out: the button's own children, then those of its parent, then those of its
    // grandparent. The first dot met decides, even a hidden one.
    for (int up = 0; holder && up < Generations; ++up, holder = holder->parent())
        for (const Ref<Node>& child : holder->children()) {
            if (!dynamic_cast<const RedDot*>(child.get())) continue;
            const std::string figure(child->child(0)->shownText());
            return !child->isVisible() ? "off" : figure.empty() ? "on" : figure;
        }
    return "off";
}

Driver::Run dotStep(Driver& driver, const Driver::Arguments& words) {
    if (words.size() != 2) return driver.failing("dot wants a name, and on, off or a figure");
    return [&driver, words](double now) {
        constexpr double Patience = 3;
        // Looked up anew at each call, since the button may still be on its way in. Out of sight
        // matches no state of a dot, so it fails after three seconds, whereas a shown button
        // without a dot passes for "off".
        const auto button = findShown(words[0]);
        const std::string dot = button ? dotOf(*button->node) : "out of sight";
        if (dot == words[1]) return State::Done;
        return now < Patience ? State::Waiting : driver.fail("the dot of " + words[0] + " is " + dot);
    };
}

}  // namespace

PageOpener::PageOpener(std::string name, std::function<void(const JsonValue&)> open) {
    // A second opener of the same name replaces the first.
    openers()[std::move(name)] = std::move(open);
}

void addPageSteps(std::string sceneFolder) {
    Driver::addStep("dot", dotStep);
    Driver::addStep("open",
                    [folder = std::move(sceneFolder)](Driver& driver, const Driver::Arguments& words) {
                        return openStep(driver, words, folder);
                    });
}
