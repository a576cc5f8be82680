/*
 * Joins the table of dishes with the player's own progress. Words, pictures, limits and recipes
 * come from m_food, experience and use from m_dishes, and both are looked up by the same id. The
 * two may disagree, so several getters have an answer for a dish the table lacks.
 */
#include "Classes/Modules/Social/Farm/MFarmKitchen.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"

MFarmKitchen* MFarmKitchen::instance() { return Session::manager<MFarmKitchen>(); }

bool MFarmKitchen::isAvailable() { return Gates::Kitchen.isOpen(); }

std::string MFarmKitchen::descOfFood(Id id, int grade) {
    return row(id)[grade == 2 ? "catfood_bsdes" : grade == 3 ? "catfood_hsdes" : "catfood_des"].asText();
}

std::string MFarmKitchen::descOfCoditionOfFood(Id id) {
    return row(id).isNull() ? MLanguage::getString(UpdateFirst) : row(id)["limit_des"].asText();
}

std::string MFarmKitchen::pictureOfFood(Id id) {
    return row(id).isNull() ? "item_lost.png" : "download/images/food/" + row(id)["icon"].asText() + ".png";
}

int MFarmKitchen::qualityOfFood(Id id) {
    const int quality = row(id)["lv"].asInt();
    // Anything out of range becomes 1, not the nearest bound: 6 gives 1 as well.
    return quality >= 1 && quality <= 5 ? quality : 1;
}

std::vector<Element> MFarmKitchen::formulaOfFood(Id id) {
    return Element::elementsOfData(JsonValue::object({{"item", row(id)["formula"]["item"]}}));
}

std::vector<std::string> MFarmKitchen::myfood() {
    std::vector<std::string> ids;
    for (const auto& [id, dish] : instance()->m_dishes.members())
        if (!dish.isNull() && (!isActivity(std::string(id)) || ServerClock::isAvailable(dish)))
            ids.emplace_back(id);
    // False sorts before true, hence the negation: an event dish of level 30 stands before an
    // ordinary one of level 5.
    std::ranges::stable_sort(ids, {}, [](Id id) { return std::pair(!isActivity(id), limitOfLevel(id)); });
    return ids;
}

bool MFarmKitchen::isFoodAvailable(Id id) {
    // Besides the level, each dish named in the comma-separated "limit_pre" must already be full.
    return !row(id).isNull() && MPlayerData::level() >= limitOfLevel(id) &&
           std::ranges::all_of(split(row(id)["limit_pre"].textView(), ","), isFull);
}

std::string MFarmKitchen::usingFood() {
    for (const auto& [id, dish] : instance()->m_dishes.members())
        if (dish["use"].asInt() > 0) return std::string(id);
    return {};
}

void MFarmKitchen::eat(Id id, ForView<bool> becameFull) {
    // Fullness is noted before sending and compared when the reply comes, so only the step across
    // the limit reports true. With 100 needed, 90 to 100 does, 100 to 110 doesn't. The capture
    // copies the string behind id, so the caller's may be gone by then.
    MNetwork::request(
        {"Player.use_catfood_init", id},
        {.answered = [=, wasFull = isFull(id)](const JsonValue&) { becameFull(!wasFull && isFull(id)); }});
}
