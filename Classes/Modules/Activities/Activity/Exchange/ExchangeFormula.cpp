/*
 * Draws one offer as a row of cells, the award first and its costs after it, shrunk to fit the
 * room; a holder can be filled again for another offer.
 */
#include "Classes/Modules/Activities/Activity/Exchange/ExchangeFormula.h"

#include <algorithm>

#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"

void showFormula(At holder, const Activity& exchange, int step) {
    constexpr float Room = 690, CellWidth = 146, SignWidth = 34;
    constexpr int FormulaTag = 0, SignTags = 10;  // A cost's sign stands before it.
    Node* node = holder.node();
    if (!node) return;
    // Loaded once per holder and found again by its tag on later calls.
    if (!node->child(FormulaTag))
        if (const Ref<Node> formula = SceneFile::load("city_hd_formula"))
            node->addChild(formula, 0, FormulaTag);

    const At formula = holder.child(FormulaTag);
    std::vector<Element> parts = Element::elementsOfData(exchange.priceOf(step));
    parts.insert(parts.begin(), Element::elementOfData(exchange.awardOf(step)));
    const float signs = SignWidth * static_cast<float>(parts.size() - 1);
    // Signs keep their width and only cells shrink: an award with five costs leaves 690 - 170 =
    // 520 for 876, a scale of about 0.59.
    const float scale = std::min(1.f, (Room - signs) / (CellWidth * static_cast<float>(parts.size())));
    // Runs over unused places too, to hide what an earlier offer left there.
    for (int place = 0; place <= MostExchangeCosts; ++place) {
        const bool isUsed = place < std::ssize(parts);
        if (place > 0) formula.child(SignTags + place).visible(isUsed);
        if (auto* cell = formula.child(place).scale(scale).visible(isUsed).as<VWElement>(); cell && isUsed)
            cell->setElement(parts[place]);
    }
}
