/*
 * Fills a row with named award cells, and animates a seal.
 */
#include "Classes/Widgets/Welfare/NamedAwards.h"

#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"
#include "engine/time/Actions.h"

void showNamedAwards(Node* row, const std::vector<Element>& awards, int most) {
    if (!row) return;
    row->removeAllChildren();
    // Stops at whichever is smaller, so two awards with `most` at 4 give two cells.
    for (int index = 0; index < most && index < std::ssize(awards); ++index) {
        const Ref<Node> cell = SceneFile::load("named_award");
        if (auto* picture = at(cell, 0).as<VWElement>()) picture->setElement(awards[index]);
        at(cell, 1).text(awards[index].name());
        row->addChild(cell);
    }
}

void dropStamp(At seal, double wait) {
    // Stopping first keeps a repeated call from running two animations at once.
    seal.stop().run(act::sequence({act::wait(wait), act::scaleTo(0.1, 2), act::scaleTo(0.2, 1)}));
}
