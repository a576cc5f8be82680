/*
 * Offers to finish a sub-area's path in one go and plays the walk to its flag. onMenuGo() sends
 * the request, walkToFlag() keeps the award and moves the walker, and on leaving the dialog hands
 * m_award to its caller, null if there was none.
 */
#include "Classes/Modules/Adventure/Drift/Map/VWDriftQuick.h"

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Adventure/Walker.h"
#include "engine/time/Actions.h"

const ViewBindings<VWDriftQuick> VWDriftQuick::bindings = {
    {"m_pNodePath", &VWDriftQuick::m_pNodePath},
    {"m_pNodeGoing", &VWDriftQuick::m_pNodeGoing},
    {"m_pLabelProgress", &VWDriftQuick::m_pLabelProgress},
    {"m_pLabelCost", &VWDriftQuick::m_pLabelCost},
    {"onMenuGo", &VWDriftQuick::onMenuGo},
    {"onMenuClose", &VWDriftQuick::exit},
};

Ref<VWDriftQuick> VWDriftQuick::createFromCCB(const std::string& area, const std::string& subArea,
                                              ForView<JsonValue> done) {
    const Ref<VWDriftQuick> dialog = loadView<VWDriftQuick>("drift_quick.ccbi");
    if (!dialog) return dialog;
    // layPath() reads both ids, so they are set first.
    dialog->m_area = area;
    dialog->m_subArea = subArea;
    dialog->layPath();
    // The dialog is captured as a plain pointer, since a Ref in its own callback would keep it
    // alive.
    dialog->tellWhenLeft([done, self = dialog.get()] { done(self->m_award); });
    return dialog;
}

void VWDriftQuick::layPath() {
    const int steps = MDrift::countOfStepsOfSubArea(m_subArea),
              walked = MDrift::stepOfSubArea(m_area, m_subArea) - 1;
    const float width = m_pNodePath->size().width;
    m_pNodePath->addChild(at(makeWavingFlag(0.6f)).place({width + 20, 0}).node());
    const Ref<Walker> walker = make<Walker>(0.6f);
    // With 3 of 10 steps walked it stands at 0.3 of the width. The bounds keep it on the path and
    // avoid dividing by 0.
    walker->setPosition(
        width * std::min(1.f, static_cast<float>(walked) / static_cast<float>(std::max(steps, 1))), 0);
    m_pNodePath->addChild(walker, 1);
    m_walker = walker;
    at(m_pLabelProgress).text(std::to_string(walked) + '/' + std::to_string(steps));
    everySecond(*this, [this, cost = MDrift::costOfQuickDrift(m_area, m_subArea)] {
        showShortage(at(m_pLabelCost).text(cost), MDrift::DP() < cost);
    });
}

void VWDriftQuick::onMenuGo() {
    if (isLeaving()) return;
    MDrift::quickDrift(m_area, m_subArea,
                       {this, [](VWDriftQuick& self, const JsonValue& award) { self.walkToFlag(award); }});
}

void VWDriftQuick::walkToFlag(const JsonValue& award) {
    constexpr double WholeWay = 2;
    // An award without elements leaves m_award null, so the caller shows no gain.
    if (!Element::elementsOfData(award).empty()) m_award = award;
    blockTouches(*this);
    at(m_pNodeGoing).visible(true).run(act::blink(0.2));
    const float width = m_pNodePath->size().width;
    // The rest of the way takes its share of 2 seconds: from 0.3 of the width, 1.4. Without an
    // award, a boss that can be attacked leads straight to the scene.
    m_walker->walk({{{width, 0}, WholeWay * (1 - m_walker->position().x / width)}}, [this] {
        m_award.isNull() && MDrift::canAttackBoss(m_area, m_subArea) ? MDrift::showScene(m_area, m_subArea)
                                                                     : exit();
    });
}
