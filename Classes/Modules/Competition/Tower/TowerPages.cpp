#include "Classes/Modules/Competition/Tower/MTower.h"
#include "Classes/Modules/Competition/Tower/VTower.h"
#include "Classes/Modules/Competition/Tower/VWTowerEntry.h"
#include "Classes/Modules/Heroes/Egg/MEgg.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

void MTower::showView(const JsonValue& parameters, View*) {
    checkOpen([parameters] {
        if (!isTowerOpened()) return toast("尚未开启!");
        runPage<VTower>(parameters);
    });
}

void MTower::tower_isopen() {
    checkOpen(ForView<>{VScene::running(), [](VScene& page) {
                            if (const auto hub = VWTowerEntry::createFromCCB())
                                hub->addTo(&page, {}, {.zOrder = 101});
                        }});
}

void MTower::showTowerRuleView() {
    instance()->showView(JsonValue::object({{"tower_from", "bag"}, {"floor", get_occupy_floor()}}), nullptr);
}

void MTower::showEggView() {
    MEgg::showSummon(JsonValue::object({{"from", "VTower"}, {"from_sub", "drift_entry"}}));
}
