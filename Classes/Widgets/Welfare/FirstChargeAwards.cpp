/*
 * Reads the awards from the "first_pay" setting and lays them out in a table inside the holder.
 */
#include "Classes/Widgets/Welfare/FirstChargeAwards.h"

#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Widgets/Awards/VWElement.h"

void showFirstChargeAwards(Node* holder) {
    constexpr int Columns = 4, InSight = 8;
    const std::vector<Element> awards =
        Element::elementsOfData(GameTerms::valueOfConfig("first_pay")["detail"]);
    const int count = static_cast<int>(awards.size());
    // The callbacks hold copies, as the table lives on after this function returns.
    const auto table = UITable::create(
        {.size = {430, 240},
         .cell = {107.5, 107.5},
         .columns = Columns,
         .count = [count] { return count; },
         .file = "first_pay_cell",
         .fill = [awards](At cell, int i) { cell.child(0).as<VWElement>()->setElement(awards[i]); }});
    // Eight awards fill two rows, 215 of the 240 points; a ninth needs scrolling.
    table->enableScrollY(count > InSight);
    table->addTo(holder);
}
