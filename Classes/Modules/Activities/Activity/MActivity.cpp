#include "Classes/Modules/Activities/Activity/MActivity.h"

#include <algorithm>

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/NotYet.h"

namespace {

constexpr const char* LimitedKinds[] = {
    "limit_award",    "capsule_score",       "once_award", "activity_copy",       "capsule_rateup",
    "arena_rank",     "total_cost",          "total_pay",  "single_pay",          "single_recharge",
    "total_recharge", "guanka_double_award", "cost_rank",  "capsule_times_award", "srdz"};

bool canAfford(const JsonValue& price) {
    return std::ranges::all_of(Element::elementsOfData(price), [](const Element& part) {
        // Heroes and equipment that are in use can't be handed in.
        const int owned = part.type == Element::Card    ? MHero::countOfId(part.id, true)
                          : part.type == Element::Equip ? MEquip::countOfId(part.id, true)
                                                        : part.owned();
        return owned >= part.count;
    });
}

// An activity has a step for each of its daily hours, sums of money or prices.
struct Activity {
    const JsonValue& record;
    const JsonValue& claims;

    std::string_view kind() const { return record["tid"].textView(); }
    int progress() const { return record["self_val"].toInt(); }
    int counter(int step) const {
        return claims[kind()][record["special_key"].toText()]["c" + std::to_string(step)].toInt();
    }

    int steps() const {
        for (const char* list : {"hours", "money", "cost"})
            if (record[list].isList() && !record[list].empty()) return record[list].size();
        return 1;
    }
    bool isOpen(int step) const {
        JsonValue window = record;
        if (!record["hours"].empty()) window.set("hours", JsonValue::list({record["hours"][step]}));
        return ServerClock::isAvailable(window);
    }

    bool canClaim(int step) const {
        const JsonValue& money = record["money"].isList() ? record["money"][step] : record["money"];
        if (kind() == "single_recharge") return counter(step) == 1;
        if (kind() == "cost_rank") return record["cost"][step].toInt() < progress() && counter(step) == 0;
        if (kind() == "srdz")  // A lone offer is never counted.
            return steps() > 1 && record["award_num"][step].toInt() > counter(step) &&
                   canAfford(record["cost"][step]);
        if (kind() == "capsule_times_award") {
            const int each = record["num"].toInt();
            return each > 0 && counter(0) < std::min(progress(), record["max_num"].toInt()) / each;
        }
        if (!isOpen(step)) return false;
        if (kind() == "once_award") return counter(0) == 0;
        if (kind() == "limit_award") return counter(step) == 0;
        if (kind() == "total_recharge")
            return progress() >= (steps() == 1 ? record["days"] : money).toInt() && counter(0) == 0;
        const bool isAboutMoney = kind() == "single_pay" || kind() == "total_pay" || kind() == "total_cost";
        return isAboutMoney && progress() >= money.toInt() && counter(step) == 0;
    }
    bool canClaim() const {
        for (int step = 0; step < steps(); ++step)
            if (canClaim(step)) return true;
        return false;
    }
};

}  // namespace

MActivity* MActivity::instance() { return Session::manager<MActivity>(); }

int MActivity::numOfShortActiviy() {
    int count = 0;
    bool hasSeenRecharge = false;  // Only the first of these counts.
    for (const auto& [key, record] : instance()->m_player.limited.members()) {
        const Activity activity{record, instance()->m_player.claims};
        if (activity.kind() == "single_recharge" && std::exchange(hasSeenRecharge, true)) continue;
        count += activity.canClaim();
    }
    return count;
}

bool MActivity::isHasNewHuodong() {
    for (const auto& [key, record] : instance()->m_player.limited.members()) {
        const std::string seen = record["tid"].asText() + record["expired_time"][1].asText();
        if (record["is_new"].textView() == "1" && !PlayerSettings::getBoolForKey(seen, false)) return true;
    }
    return false;
}

const JsonValue& MActivity::openWheel() {
    const JsonValue* last = &JSON_NULL;
    for (const auto& [key, wheel] : instance()->m_player.wheels.members())
        if (ServerClock::isAvailable(wheel)) last = &wheel;
    return *last;
}

void MActivity::updateData(const JsonValue& data) {
    mergeMember(m_player.claims, data, "activity");
    if (!data.has("activity_list")) return;
    const JsonValue& list = data["activity_list"];
    m_player.wheels = list["lucky_table"];
    m_player.limited = nullptr;
    for (const char* kind : LimitedKinds)
        for (const auto& [key, record] : list[kind].members()) m_player.limited.set(key, record);
    if (!list["money_tree"].empty()) MMoneyTree::getInstance()->updateData(list["money_tree"]);
}

void MActivity::get_activity_client_data() { notYet("活动"); }
void MActivity::show_VWActivity_personal_kuang() { notYet("活动"); }
