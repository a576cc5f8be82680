/*
 * Decides frame by frame when the view in front may have its picture taken, and hands the file
 * name to the save callback. For the current sitter watch() runs two clocks: one goes back to zero
 * whenever the look changes, the other doesn't, so that a view without rest gets its picture too.
 */
#include "tools/driver/Album.h"

#include <cstdio>
#include <filesystem>
#include <utility>

#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/core/Text.h"
#include "engine/input/Menu.h"
#include "tools/driver/Reach.h"
#include "tools/driver/Shown.h"

namespace {

constexpr double Stillness = 0.4;
constexpr double LongestSitting = 2.5;  // Some never rest.

// Effects may go on for ever; buttons and texts settle.
std::string lookOfStage() {
    std::string look;
    for (const ShownNode& shown : shownNodes())
        if (dynamic_cast<MenuItem*>(shown.node) || !shown.node->shownText().empty())
            look += describe(*shown.node) + std::to_string(shown.node->opacity());
    return look;
}

}  // namespace

Album::Album(std::string folder, std::function<void(const std::string&)> save)
    : m_folder(std::move(folder)), m_save(std::move(save)) {
    std::error_code failure;  // Shows when the first picture is saved.
    std::filesystem::create_directories(m_folder, failure);
}

bool Album::watch(double seconds) {
    const Node* view = viewInFront();
    std::string name = view ? classNameOf(typeid(*view)) : "";
    if (m_taken.contains(name)) name.clear();
    // Both clocks start anew with a new sitter. The name is empty when there is no view or its
    // picture is already taken.
    if (std::exchange(m_sitter, name) != name) m_waited = m_rested = 0;
    if (name.empty()) return false;

    const std::string look = lookOfStage();
    // At 0.2 seconds a frame, two unchanged frames in a row reach 0.4 and are enough; a transition
    // sets the count back to 0.
    m_rested = std::exchange(m_look, look) == look && !VScene::isTransiting() ? m_rested + seconds : 0;
    m_waited += seconds;
    if (m_rested < Stillness && m_waited < LongestSitting) return true;
    m_taken.insert(name);
    m_save(m_folder + '/' + name + ".png");
    return false;
}

void Album::addNumbered(const std::string& name) {
    char number[24];
    std::snprintf(number, sizeof number, "_%03d.png", ++m_numbered);
    m_save(m_folder + '/' + name + number);
}
