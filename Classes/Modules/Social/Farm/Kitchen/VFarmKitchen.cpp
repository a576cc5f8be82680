/*
 * Lists the player's dishes, shows the recipe of the selected one and lets the player eat it. An
 * order passes through the checks, a confirmation and the request, and then through cook(), which
 * plays a timed show before the results appear. Two flags hold the page still meanwhile:
 * m_isCooking stops revalidate(), and either flag stops followClock(). If the dish became full,
 * learnNewDishes() ends the sequence by announcing what is new.
 */
#include "Classes/Modules/Social/Farm/Kitchen/VFarmKitchen.h"

#include <algorithm>
#include <utility>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Social/Farm/MFarm.h"
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Dialogs/VWRule.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Items/SmithyShow.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UIBar.h"

namespace {

using Kitchen = MFarmKitchen;
// The values 0 to 7 pick the children of a cell in fill(), so their order must agree with the
// layout farm_kitchen_cell.
enum DishTag { DishButton, DishFrame, DishIcon, DishName, DishEffect, DishBar, DishPercent, DishInEffect };
constexpr int MaterialPlaces = 3;
// Seconds from the start of cook(). Touches are blocked for ServedAfter, so the player gets the
// page back just as the dish is served.
constexpr double StampAfter = 2, ServedAfter = 3.4;

// Gives the reason why a dish can't be made, or null if nothing is lacking. Materials come before
// points, so a player short of both hears of the materials.
const char* lackOfDish(const std::string& id) {
    for (const Element& material : Kitchen::formulaOfFood(id))
        if (material.owned() < material.count) return "食材不足";
    return MPlayerData::farmPoint() < Kitchen::farmpointOfFood(id) ? "农场点不足" : nullptr;
}

}  // namespace

const ViewBindings<VFarmKitchen> VFarmKitchen::bindings = {
    {"m_pNodeTable", &VFarmKitchen::m_pNodeTable},
    {"m_pNodeEmpty", &VFarmKitchen::m_pNodeEmpty},
    {"m_pNodeRecipe", &VFarmKitchen::m_pNodeRecipe},
    {"m_pNodeMaterials", &VFarmKitchen::m_pNodeMaterials},
    {"m_pMenuItemOrder", &VFarmKitchen::m_pMenuItemOrder},
    {"m_pLabelPrompt", &VFarmKitchen::m_pLabelPrompt},
    {"m_pSpriteRecipeBg", &VFarmKitchen::m_pSpriteRecipeBg},
    {"m_pSpriteRecipe", &VFarmKitchen::m_pSpriteRecipe},
    {"m_pLabelName", &VFarmKitchen::m_pLabelName},
    {"m_pLabelDesc", &VFarmKitchen::m_pLabelDesc},
    {"m_pLabelFarmpoint", &VFarmKitchen::m_pLabelFarmpoint},
    {"m_pLabelCost", &VFarmKitchen::m_pLabelCost},
    {"onMenuOrder", &VFarmKitchen::onMenuOrder},
    {"onMenuRule", &VFarmKitchen::onMenuRule},
    {"onMenuBack", &VFarmKitchen::onMenuBack, PressSound{"higher.mp3"}},
};

void VFarmKitchen::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    m_glow = VWButton::layOn(m_pMenuItemOrder, "order");
    listDishes();
    m_table = UITable::create({.size = m_pNodeTable->size(),
                               .cell = {500, 104},
                               .count = [this] { return std::ssize(m_dishes); },
                               .file = "farm_kitchen_cell",
                               .fill = [this](At cell, int row) { fill(cell, m_dishes[row]); },
                               .bar = "ui/common/gundongtiao.png"});
    m_table->addTo(m_pNodeTable);
    revalidate();
    followModel([this] { revalidate(); });
    everySecond(*this, [this] { followClock(); });
}

// Dishes of an event come and go.
void VFarmKitchen::followClock() {
    // The clock rebuilds the table only if the dishes differ from those listed, so an ordinary
    // second costs one comparison.
    if (m_isCooking || m_isLearning || Kitchen::myfood() == m_dishes) return;
    listDishes();
    m_table->revalidate(true);
    revalidate();
}

void VFarmKitchen::listDishes() {
    m_dishes = Kitchen::myfood();
    // A selection survives as long as its dish is still listed; otherwise the first dish takes
    // over, or none if the list is empty.
    if (std::ranges::count(m_dishes, m_selected) == 0) m_selected = m_dishes.empty() ? "" : m_dishes.front();
}

void VFarmKitchen::revalidate() {
    // Changes that arrive during the cooking are passed over here; the serving clears the flag
    // first and then calls this again to catch up.
    if (m_isCooking) return;
    const std::string& id = m_selected;
    const bool isFed = !Kitchen::usingFood().empty();
    m_table->refresh();
    at(m_pLabelFarmpoint).text(MPlayerData::farmPoint());
    at(m_pNodeEmpty).visible(m_dishes.empty());
    at(m_pNodeRecipe).visible(!id.empty());
    // Hidden while a dish is in effect. When shown but not ready, the reason comes from
    // onMenuOrder, which repeats both checks.
    at(m_pMenuItemOrder)
        .visible(!id.empty() && !isFed)
        .ready(!lackOfDish(id) && Kitchen::isFoodAvailable(id));
    at(m_pLabelPrompt).visible(isFed);
    const Amount cost = Kitchen::farmpointOfFood(id);
    showShortage(at(m_pLabelCost).text(cost), MPlayerData::farmPoint() < cost);
    // The parts above also serve an empty kitchen, as they hide the recipe; what follows needs a
    // real dish.
    if (id.empty()) return;
    at(m_pSpriteRecipeBg).picture(formatText("ui/farm/llw_0%1%.png", {Kitchen::qualityOfFood(id)}));
    // A dish without any usage left shows its plate without the picture; cook() brings the picture
    // in with the stamp.
    at(m_pSpriteRecipe).picture(Kitchen::pictureOfFood(id)).visible(Kitchen::usageOfFood(id) > 0);
    at(m_pLabelName).text(Kitchen::nameOfFood(id)).color(colorOfQuality(Kitchen::qualityOfFood(id)));
    const bool canCook = Kitchen::isFoodAvailable(id);
    at(m_pLabelDesc)
        .style(canCook ? "plain" : "bad")
        .text(canCook ? Kitchen::descOfFood(id, Kitchen::usageOfFood(id))
                      : Kitchen::descOfCoditionOfFood(id));
    showMaterials(id);
}

void VFarmKitchen::showMaterials(const std::string& id) {
    const std::vector<Element> materials = Kitchen::formulaOfFood(id);
    // Two lie beside the dish; one or three begin above it.
    const int first = materials.size() == 2 ? 1 : 0;
    // With two materials, place 0 is hidden and places 1 and 2 take materials[0] and materials[1].
    // With one, place 0 takes it and the other two are hidden. Places beyond the materials must be
    // hidden, as they may still show those of the last dish.
    for (int i = 0; i < MaterialPlaces; ++i) {
        const bool isTaken = i >= first && i - first < std::ssize(materials);
        const At place = at(m_pNodeMaterials, i).visible(isTaken);
        if (!isTaken) continue;
        const Element& material = materials[i - first];
        if (auto* cell = place.child(0).as<VWElement>())
            cell->setElement({.type = material.type, .id = material.id});
        showNeed(place.child(1), material.owned(), material.count);
    }
}

void VFarmKitchen::fill(At cell, const std::string& id) {
    // At least 1, so the percentage below never divides by zero, and the experience is kept within
    // the bar: 30 of 120 gives 25%, while 130 of 120 stays at 100%.
    const double full = std::max(1, Kitchen::fullExpOfFood(id)),
                 exp = std::clamp<double>(Kitchen::expOfFood(id), 0, full);
    cell.child(DishButton).pressed([this, id] { select(id); });
    cell.child(DishFrame).visible(id == m_selected);
    showFitted(cell.child(DishIcon), Kitchen::pictureOfFood(id), 92);
    cell.child(DishName).text(Kitchen::nameOfFood(id)).color(colorOfQuality(Kitchen::qualityOfFood(id)));
    cell.child(DishEffect).text(Kitchen::effectOfFood(id));
    fillBar(cell.child(DishBar).as<Bar>(), exp, full);
    cell.child(DishPercent).text(formatPrintf("%.0f%%", {100 * exp / full}));
    cell.child(DishInEffect).visible(Kitchen::usageOfFood(id) > 0);
}

void VFarmKitchen::select(const std::string& id) {
    // exchange() stores the new dish and returns the old one, so a tap on the dish already
    // selected ends here without a redraw or a glow.
    if (std::exchange(m_selected, id) == id) return;
    revalidate();
    if (m_glow) m_glow->highLight();
}

void VFarmKitchen::onMenuOrder() {
    // A copy, because followClock may move the selection while the confirmation is open; the dish
    // eaten must be the one asked about.
    const std::string id = m_selected;
    if (!Kitchen::isFoodAvailable(id)) return toast(Kitchen::descOfCoditionOfFood(id));
    if (const char* lack = lackOfDish(id)) return toast(lack);
    confirm("您要食用该料理吗?", {this, [id](VFarmKitchen& page) { page.order(id); }});
}

void VFarmKitchen::order(const std::string& id) {
    // Checked again after the confirmation, since a dish of an event may have gone in the
    // meantime.
    if (std::ranges::count(Kitchen::myfood(), id) == 0) return toast("活动已经结束了");
    // The experience is noted before the request goes out, so that showGain can later tell the
    // difference.
    Kitchen::eat(id, {this, [id, before = Kitchen::expOfFood(id)](VFarmKitchen& page, bool becameFull) {
                          page.cook(id, before, becameFull);
                      }});
}

void VFarmKitchen::cook(const std::string& id, int expBefore, bool becameFull) {
    // Set before anything else, so neither the clock nor a model change gives the result away
    // during the show.
    m_isCooking = true;
    blockTouchesFor(*this, ServedAfter);
    MSound::playSound("cooking.mp3");
    at(playEffect(m_pNodeRecipe, {.folder = "download/animates/farm/",
                                  .name = "food_1",
                                  .place = m_pSpriteRecipe->position(),
                                  .loops = true}))
        .run(act::sequence({act::wait(StampAfter), act::remove()}));
    // The visible places are those that showMaterials filled for this dish.
    for (const Ref<Node>& place : m_pNodeMaterials->children())
        if (place->isVisible()) flash(place, "animates/farm/food_2", {});

    once(StampAfter, "stamp", [=, this] {
        const int grade = Kitchen::usageOfFood(id);
        at(m_pSpriteRecipe).visible(true);
        // Usages 2 and 3 have stamps of their own; any other number takes the first, so 5 gives
        // dish_1.png.
        stampOn(*this, formatText("text/dish_%1%.png", {grade == 2 || grade == 3 ? grade : 1}),
                m_pNodeRecipe->position() + m_pSpriteRecipe->position() + Vec2{0, -66}, 3);
        MSound::playSound("stamp.mp3", StampFall);
        // The shake waits for StampFall from the moment the stamp is set going.
        once(StampFall, "shake", [this] { shakeScreen(); });
    });
    // The dishes known at the start of cooking are kept by value, to be compared with the list
    // once the new ones may appear.
    once(ServedAfter, "serve", [=, this, known = m_dishes] {
        m_isCooking = false;
        // Taken up in the same step in which m_isCooking is dropped, so there is no moment between
        // them for followClock to list the new dishes unannounced.
        m_isLearning = becameFull;
        revalidate();
        showGain(id, expBefore);
        // Comes 1.5 seconds after the serving, 4.9 after the start, which leaves the gain time to
        // be seen.
        if (becameFull) once(1.5, "learn", [=, this] { learnNewDishes(known); });
    });
}

void VFarmKitchen::showGain(const std::string& id, int expBefore) {
    const int exp = Kitchen::expOfFood(id), gained = exp - expBefore, full = Kitchen::fullExpOfFood(id);
    // A dish that is no longer listed gives the index just past the last row; without a cell, or
    // without a gain, nothing is shown.
    const At cell = m_table->contentAt(static_cast<int>(std::ranges::find(m_dishes, id) - m_dishes.begin()));
    if (!cell || gained < 1) return;
    Bar* bar = cell.child(DishBar).as<Bar>();
    // The redraw before this has already filled the bar to its new value. From 40 to 55, the bar
    // is first put back to 40 and then led to 55, and the figure raised is 15.
    fillBar(bar, expBefore, full);
    fillBar(bar, exp, full, 1);
    const Vec2 place = fromWorld(bar->worldBox().middle());
    flash(this, "animates/farm/food_3", place);
    // Up to between the name and the effect: the next row is another dish's.
    raiseGain(this, place + Vec2{25, 0}, gained, nullptr, 36);
}

void VFarmKitchen::learnNewDishes(const std::vector<std::string>& known) {
    // Lets followClock work again from here on.
    m_isLearning = false;
    listDishes();
    double delay = 0;
    for (const std::string& id : m_dishes) {
        if (std::ranges::find(known, id) != known.end()) continue;
        VWPopup::showPopup(MLanguage::getString("恭喜你！新学会了%1%料理！！", {Kitchen::nameOfFood(id)}), {},
                           1, delay);
        // Spaces the announcements: three new dishes appear after 0, 2 and 4.
        delay += 2;
    }
    m_table->revalidate(true);
    revalidate();
}

void VFarmKitchen::onMenuRule() {
    constexpr int KitchenRules = 2;
    VWRule::showRule(KitchenRules);
}

void VFarmKitchen::onMenuBack() {
    // Without a way back of its own, the page leads to the farm with "sub" set to the kitchen.
    leaveBy(wayBack().orElse([] {
        MFarm::instance()->showView(JsonValue::object({{"sub", "kitchen"}}), nullptr);
    }));
}
