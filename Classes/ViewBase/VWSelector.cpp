/*
 * Runs a sliding panel with a wheel of names and hands back the chosen row. The panel is the
 * wheel's delegate: it supplies the cells and is told on which row the wheel stops.
 * m_choice.current is the one record of the choice, and exit() reports it. The names must be in
 * place before the first onEnter(), which builds the wheel.
 */
#include "Classes/ViewBase/VWSelector.h"

#include "engine/Actions.h"
#include "engine/At.h"
#include "engine/Touch.h"
#include "engine/scene/SceneFile.h"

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
    if (!isFirstEntry() || !m_pNodeSelector) return;
    // Kept aside first, so that a row reported while the wheel is being set up cannot replace the
    // one asked for.
    const int current = m_choice.current;
    m_selector = UISelector::create(this, Panel, Line, UISelectorEnum::Vertical);
    m_pNodeSelector->addChild(m_selector);
    select(current);
    for (const int hint : {0, 1, 2}) {
        Node* label = at(m_pNodeOK, hint).opacity(0).node();
        // The wait is as long as the slide of the panel, so the hints fade in once it stands
        // still.
        if (label) label->run(act::sequence({act::wait(0.2), act::fadeTo(1, 255), act::blink(1, 192)}));
    }
}

void VWSelector::select(int row) {
    m_choice.current = row;
    // Before the first entry there is no wheel yet; the row is only stored and onEnter() selects
    // it.
    if (m_selector) m_selector->select(row);
}

float VWSelector::UISelector_heigthOfCell(UISelector*) { return CellHeight; }

Ref<UISelectorCell> VWSelector::UISelector_cellForRow(UISelector*, int row) {
    Ref<UISelectorCell> cell = UISelectorCell::create();
    const Ref<Node> content = SceneFile::load("selector_cell");
    if (!content) return cell;
    at(content, 1).text(m_choice.names[row]);
    if (const Ref<Node> picture = m_choice.picture ? m_choice.picture(row) : nullptr)
        if (Node* holder = at(content, 2).node()) holder->addChild(picture);
    cell->addChild(content, 0, 0);
    return cell;
}

void VWSelector::UISelector_selectingProgress(UISelector*, UISelectorCell* cell, float progress, bool) {
    // Progress 0 gives opacity 100 and scale 32/44, progress 1 gives 255 and full size; halfway it
    // is 177 and 38/44.
    at(cell, 0, 0).opacity(static_cast<int>(progress * 155) + 100);
    at(cell, 0, 1).scale((progress * 12 + 32) / 44);  // A font size for each moment would fill the atlas.
}

void VWSelector::touchEnded(Touch& touch) {
    // The start of the touch counts, so a drag that begins on the wheel and ends beside it does
    // not close the panel.
    if (isVisible() && touch.start().x > PanelEdge) exit();
}

void VWSelector::exit() {
    // VWidget::exit() ignores a second call by itself, but `chosen` would run again without this
    // test.
    if (isLeaving()) return;
    VWidget::exit();
    if (m_choice.chosen) m_choice.chosen(m_choice.current);
}
