/*
 * Lays out the guide book's topics as a table and opens a viewer for the one that is pressed. The
 * table asks MRaiders for the count and the rows, so the cell number is also the topic index
 * handed to the viewer.
 */
#include "Classes/Modules/Town/Raiders/VRaiders.h"

#include "Classes/Modules/Town/Raiders/VWRaiders.h"
#include "Classes/ViewBase/Home.h"

const ViewBindings<VRaiders> VRaiders::bindings = {
    {"m_pNodeList", &VRaiders::m_pNodeList},
    {"onMenuBackCity", &VRaiders::onMenuBackCity},
};

void VRaiders::onLoaded() {
    UITable::create({.size = {810, 550},
                     .cell = {810, 110},
                     .count = [] { return static_cast<int>(MRaiders::topics().size()); },
                     .file = "raiders_cell",
                     .fill = [this](At cell, int topic) { fill(cell, topic); },
                     .style = 1,
                     .bar = "ui/common/tdt.png"})
        ->addTo(m_pNodeList);
}

void VRaiders::fill(At cell, int topic) {
    const MRaiders::Topic& row = MRaiders::topics()[topic];
    cell.child(1).text(row.title);
    cell.child(2).text(row.summary);
    // Set both ways, so that a cell filled again does not keep the state of another topic.
    cell.child(3).visible(!row.icon.empty());
    if (!row.icon.empty()) cell.child(3).picture(row.icon);
    cell.child(5, 0).pressed([this, topic] { openTopic(topic); });
}

void VRaiders::openTopic(int topic) {
    constexpr int ViewerTag = 9090;
    // The tag marks the open viewer, so a second press cannot stack another on it.
    if (child(ViewerTag)) return;
    if (const auto viewer = VWRaiders::createFromCCB(topic)) viewer->addTo(this, {}, {.tag = ViewerTag});
}

void VRaiders::onMenuBackCity() { goHome(); }
