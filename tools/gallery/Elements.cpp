/*
 * Shows one made-up award in two ways: "elements" lays its parts out as large cells and small
 * lines, and "gains" has buttons for the dialogs that present such parts or ask for them.
 * someElements turns the JSON text into elements, while the gain dialogs get the parsed text
 * itself. Answers from the other dialogs go through say to a label; the gain dialogs are given no
 * callback.
 */
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "Classes/ViewBase/Dialogs/VWSelector.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWElementSmall.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "Classes/Widgets/Prices/VWElementExchange.h"
#include "Classes/Widgets/Prices/VWSubmitCurrency.h"
#include "Classes/Widgets/Prices/VWSubmitItem.h"
#include "engine/Director.h"
#include "tools/gallery/Gallery.h"

namespace {

// Under "card", "equip" and "item" an ID stands with its count, while the other entries are a
// count alone. The counts run from one digit to ten, and the largest still fits an int of 32 bits.
constexpr const char* SomeAward = R"({"gold": 100, "coin": 52000, "exp": 30, "friendship": 5,
    "card": {"card_5012": 1}, "equip": {"equip_1202": 1}, "item": {"item_1001": 12}, "arena_score": 80,
    "money": 40, "prestige": 1234567890})";

// Parsed anew at each call, so every caller has a list of its own.
std::vector<Element> someElements() { return Element::elementsOfData(JsonValue::parse(SomeAward)); }

// Cells in their states; pressed they tell what they are.
Ref<Node> makeCells() {
    MLanguage::instance()->onUpdateFinished();
    Ref<Node> page = make<Node>();
    int place = 0;
    for (const Element& element : someElements()) {
        const Ref<VWElement> cell = VWElement::createFromCCB(element);
        // Eight to a row: place 7 stands at 1090, 540, and place 8 starts the second row at 40,
        // 370. Both divisions are of whole numbers; only the result becomes a float.
        cell->setPosition(static_cast<float>(40 + place % 8 * 150),
                          static_cast<float>(540 - place / 8 * 170));
        // These three states go by place, not by kind, so another order of the elements would move
        // them to other cells.
        if (place == 1) cell->setShowOwn(true);
        if (place == 2) cell->setShowBox(false);
        if (place == 3) cell->setGray();
        page->addChild(cell);
        ++place;
    }
    place = 0;
    for (const Element& element : someElements()) {
        const Ref<VWElementSmall> line = VWElementSmall::createFromCCB(element);
        // Five to a row, so place 6 stands at 300, 135. The lines at even places have setShowOwn
        // on, the others off.
        line->setPosition(static_cast<float>(60 + place % 5 * 240), static_cast<float>(230 - place / 5 * 95));
        line->setShowOwn(place % 2 == 0);
        page->addChild(line);
        ++place;
    }
    return page;
}

// What tells of them and asks for them; the last answer is shown below.
Ref<Node> makeDialogs() {
    MLanguage::instance()->onUpdateFinished();
    Ref<Node> page = make<Node>();
    const Ref<Label> said = make<Label>("-", 28);
    said->setPosition(640, 60);
    page->addChild(said);
    const auto say = [said](const std::string& text) { said->setText(text); };
    const auto heard = [say](bool yes) { say(yes ? "yes" : "no"); };
    // A plain pointer, since the page owns the buttons that hold this function, and a Ref would
    // keep the two alive through each other.
    const auto gain = [page = page.get()](int type, double delay = 0) {
        // Only the type is given at creation; the award follows as the parameters of addTo, and
        // the delay among its options.
        VWGain::createFromCCB(type)->addTo(page, JsonValue::parse(SomeAward), {.delay = delay});
    };
    // One price serves "exchange", "hero" and "currency". Their handlers copy it, as they run
    // after this function has returned.
    const Element price{.type = Element::Coin, .count = 50};
    page->addChild(GalleryPage::makeOpeners({
        {"gain", [=] { gain(VWGain::Award); }},
        {"gain later", [=] { gain(VWGain::DriftMap, 0.5); }},
        {"gain boss",
         [=, page = page.get()] {
             // This changes the one shared MSPBoss instance, not just the dialog, and comes first
             // so that the number is there whenever the dialog looks for it.
             MSPBoss::instance()->updateData(JsonValue::object({{"spboss_help_num", 2}}));
             const Ref<VWGain> dialog = VWGain::createFromCCB(VWGain::DriftFever);
             // Both extra parts are switched on before addTo hands over the award.
             dialog->showSPDouble(true);
             dialog->showSPRequest(true);
             dialog->addTo(page, JsonValue::parse(SomeAward));
         }},
        {"exchange",
         [=, page = page.get()] {
             VWElementExchange::createFromCCB(heard, {.type = Element::GuildPoint, .count = 3}, price)
                 ->addTo(page);
         }},
        {"hero",
         [=, page = page.get()] {
             VWElementExchange::createFromCCB(heard, {.type = Element::Card, .id = "card_5012", .count = 1},
                                              price)
                 ->addTo(page);
         }},
        {"currency", [=, page = page.get()] { VWSubmitCurrency::createFromCCB(heard, price)->addTo(page); }},
        {"items",
         [=, page = page.get()] { VWSubmitItem::createFromCCB(heard, someElements())->addTo(page); }},
        {"select",
         [=] {
             // The row that comes back is used as an index into these names, so row 2 writes 水属性.
             // The inner handler has its own copy of them, because the answer may come after the
             // press is over.
             const std::vector<std::string> names{"全部",   "火属性", "水属性", "木属性", "光属性",
                                                  "暗属性", "防御型", "攻击型", "速度型", "回复型"};
             select(names, 3, [=](int row) { say(names[row]); });
         }},
    }));
    return page;
}

const GalleryPage cells("elements", makeCells);
const GalleryPage dialogs("gains", makeDialogs);

}  // namespace
