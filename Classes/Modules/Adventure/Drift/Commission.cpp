/*
 * Answers what can be asked of a commission by joining its table row with what the player holds
 * and owns. Nothing is stored besides the id and the row, so each answer reflects the moment of
 * the call.
 */
#include "Classes/Modules/Adventure/Drift/Commission.h"

#include <algorithm>

#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/MItem.h"

Commission Commission::of(const std::string& id) { return {id, MDrift::rowOfTask(id)}; }

std::vector<Element> Commission::randomAwards() const {
    std::vector<Element> all;
    for (const JsonValue& award : row["corritor_random"].items())
        std::ranges::move(Element::elementsOfData(award), std::back_inserter(all));
    return all;
}

bool Commission::isHeld() const { return MDrift::isMyTask(id); }

// Each wanted element is compared with the owned amount by itself. A request without elements
// counts as satisfied.
bool Commission::isSatisfied() const {
    return std::ranges::all_of(request(),
                               [](const Element& wanted) { return wanted.owned() >= wanted.count; });
}

bool Commission::asksForCurrency() const {
    const std::vector<Element> wanted = request();
    return wanted.size() == 1 && wanted.front().isCurrency();
}

bool Commission::asksForRarity() const {
    // From 4 upwards, by quality for items and by stars for equipment: an item of quality 3 passes
    // unnoticed, one of 4 counts. Other element types never do.
    constexpr int Rare = 4;
    if (row.isNull()) return true;  // It may, if only a newer table knows it.
    return std::ranges::any_of(request(), [](const Element& wanted) {
        return (wanted.type == Element::Item && MItem::qualityOfId(wanted.id) >= Rare) ||
               (wanted.type == Element::Equip && MEquip::starnumOfId(wanted.id) >= Rare);
    });
}

bool Commission::leadsToPlace() const { return row["rount"].toInt() == 24 || row["rount"].toInt() == 25; }
