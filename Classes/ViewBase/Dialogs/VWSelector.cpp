/*
 * Slides in a panel with a wheel of names and reports the row that was last on the line. The
 * choice is stored when the dialog is created, but the wheel is built on the first entry, from
 * callbacks that read m_choice. Each row the wheel reports is written back to m_choice.current. A
 * tap beside the panel calls exit(), which starts the leaving and then hands that row to the
 * caller.
 */
#include "Classes/ViewBase/Dialogs/VWSelector.h"

#include "engine/At.h"
#include "engine/input/Touch.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"
#include "libs/UI/FadingEdge.h"
#include "libs/UI/UITool.h"

namespace {

constexpr VWidget::Manner Sliding{.swallow = true,
                                  .show = VWidget::Animation::Slide,
                                  .hide = VWidget::Animation::Slide,
                                  .modal = true,
                                  .priority = -1000};
constexpr Size Panel{438, 720};
constexpr float Line = 0.68f, CellHeight = 96, PanelEdge = 450;

}  // namespace

const ViewBindings<VWSelector> VWSelector::bindings = {
    {"m_pNodeSelector", &VWSelector::m_pNodeSelector},
    {"m_pNodeOK", &VWSelector::m_pNodeOK},
};

VWSelector::VWSelector() : VWidget(Sliding) {}

Ref<VWSelector> VWSelector::createFromCCB(Choice choice) {
    Ref<VWSelector> dialog = loadView<VWSelector>("selector.ccbi");
    if (dialog) dialog->m_choice = std::move(choice);
    return dialog;
}

void VWSelector::onEnter() {
    VWidget::onEnter();
    // onEnter() can run again when the page returns; a second pass would add another wheel and
    // more fading edges.
    if (!isFirstEntry() || !m_pNodeSelector) return;
    // Copied before the wheel exists, because its chosen callback overwrites m_choice.current;
    // select() below needs the row that was asked for.
    const int current = m_choice.current;
    const auto light = [](At cell, int, float nearness, bool) {
        // Opacity runs from 100 far from the line to 255 on it, and the scale from 32/44, about
        // 0.73, to 1.
        cell.child(0).opacity(static_cast<int>(nearness * 155) + 100);
        cell.child(1).scale((nearness * 12 + 32) / 44);  // A font size for each moment would fill the atlas.
    };
    m_selector = UISelector::create({.size = Panel,
                                     .cell = CellHeight,
                                     .line = Line,
                                     .direction = UISelectorEnum::Vertical,
                                     .count = [this] { return m_choice.names.size(); },
                                     .make = [this](int row) { return makeRow(row); },
                                     .moved = light,
                                     .chosen = [this](int row) { m_choice.current = row; }});
    m_pNodeSelector->addChild(m_selector);
    constexpr Color Ground{54, 32, 34};  // The names fade where the window cuts them.
    m_pNodeSelector->addChild(fadingEdge({0, 0, Panel.width, CellHeight}, {0, 1}, Ground));
    m_pNodeSelector->addChild(
        fadingEdge({0, Panel.height - CellHeight, Panel.width, CellHeight}, {0, -1}, Ground));
    select(current);
    UITool::setOpacityWith(m_pNodeOK, 0);
    UITool::runActionWith(m_pNodeOK,
                          act::sequence({act::wait(0.2), act::fadeTo(1, 255), act::blink(1, 192)}));
}

void VWSelector::select(int row) {
    // Stored even without a wheel, so a call before the first entry sets the row to start on.
    m_choice.current = row;
    if (m_selector) m_selector->select(row);
}

Ref<Node> VWSelector::makeRow(int row) {
    const Ref<Node> content = SceneFile::load("selector_cell");
    at(content, 1).text(m_choice.names[row]);
    const Ref<Node> picture = m_choice.picture ? m_choice.picture(row) : nullptr;
    // The holder is looked up only when there is a picture; a missing callback or a null result
    // leaves the row with its name alone.
    if (Node* holder = picture ? at(content, 2).node() : nullptr) holder->addChild(picture);
    return content;
}

void VWSelector::touchEnded(Touch& touch) {
    // The start of the touch counts, so a drag that begins on the wheel and ends beyond x 450
    // doesn't close the panel.
    if (isVisible() && touch.start().x > PanelEdge) exit();
}

void VWSelector::exit() {
    // A second tap while the panel slides out would otherwise give the answer twice.
    if (isLeaving()) return;
    VWidget::exit();
    if (m_choice.chosen) m_choice.chosen(m_choice.current);
}
