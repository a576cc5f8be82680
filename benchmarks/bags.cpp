/*
 * Times how long the page of items and the page of equipment take to open, with 20 entries and
 * then with 1000. stock puts the player's data in place, and openingMs then runs a new page on the
 * stage and draws one frame of it. Both pages are timed on one stock before the next is laid in.
 * The ratios tell how the time grows with the entries: near 1 means that it hardly does.
 */
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Items/Bag/VBag.h"
#include "Classes/Modules/Items/Equip/Lists/VEquipBag.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"
#include "benchmarks/Bench.h"
#include "benchmarks/GameStage.h"
#include "engine/core/Text.h"

namespace {

// So many stacks and so many pieces, of all kinds that the tables have.
void stock(int entries) {
    const JsonValue table = JsonValue::parse(Files::read("json/item.json").value_or(""));
    std::vector<std::string> items;
    for (const JsonValue::Member item : table.members()) items.emplace_back(item.name);
    const MEquip::Keys kinds = MEquip::allEquips(MEquip::AllTypes, MEquip::GradeUp);
    JsonValue data;
    for (int i = 0; i < entries; ++i) {
        const std::string& id = items[i % items.size()];
        // When there are more entries than items, an item comes round again and its count grows by
        // one more overlay: of 400 items, the first is met at 0, 400 and 800.
        JsonValue& count = data.edit("bag").edit("data").edit(id);
        count = count.asInt() + MItem::overlayOfId(id);
        // The step of 7 mixes the kinds: of 10 kinds, the first pieces take 0, 7, 4 and 1.
        data.edit("equip")
            .edit("equip_list")
            .set(formatPrintf("e%05d", {i}), JsonValue::object({{"eid", kinds[i * 7 % kinds.size()]},
                                                                {"level", 1 + i % 30},
                                                                {"status", i % 9 ? "" : "hero"}}));
    }
    ManagerLists::logOut();
    ManagerLists::merge(data);
}

// From nothing to the first frame. Each time the list is worked out anew.
template <class Page>
double openingMs(GameStage& stage) {
    return shortestMs(60, [&] {
        stage.director.run(Page::createFromCCB());
        stage.showFrame();
    });
}

Figures measureBags() {
    GameStage stage;
    stock(20);
    const double fewItems = openingMs<VBag>(stage), fewPieces = openingMs<VEquipBag>(stage);
    stock(1000);
    const double manyItems = openingMs<VBag>(stage), manyPieces = openingMs<VEquipBag>(stage);
    return {{"bag_20_ms", fewItems},
            {"bag_1000_ms", manyItems},
            {"bag_ratio", manyItems / fewItems},
            {"equipment_20_ms", fewPieces},
            {"equipment_1000_ms", manyPieces},
            {"equipment_ratio", manyPieces / fewPieces}};
}

const Benchmark bags("bags", measureBags);

}  // namespace
