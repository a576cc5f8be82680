#include "Classes/Modules/Activities/Turnplate/MTurnplate.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/ViewBase/Toolbox.h"

MTurnplate* MTurnplate::instance() { return Session::manager<MTurnplate>(); }

bool MTurnplate::isCycleOver() { return ServerClock::nowTime() >= timeOfRefresh(); }

int MTurnplate::countOfLighting() { return std::min(cycle()["award"].size(), Slots); }

bool MTurnplate::isOpenAtIndex(int slot) {
    return std::ranges::count(cycle()["award"].items(), slot, &JsonValue::toInt) > 0;
}

Amount MTurnplate::costOfTurn() {
    const JsonValue& prices = instance()->m_player.config["cost"];
    return timesForFree() > 0 ? 0 : prices[std::min(timesOfPurchase(), prices.size() - 1)].toAmount();
}

void MTurnplate::updateData(const JsonValue& data) {
    mergeMember(m_player.config, data, "lucky_table");
    mergeMember(m_player.data, data, "lucky_table_data");
    if (data.has("lucky_table_data")) MActivity::setTimesForFreeTurnplate(timesForFree());
}

bool MTurnplate::accept(const JsonValue& data) {
    instance()->updateData(data);
    if (instance()->isAvailable()) return true;
    leavePage();
    toast("活动未开启");
    return false;
}

void MTurnplate::getData(ForView<> loaded) {
    const auto answered = [loaded](const JsonValue& reply) {
        if (!reply["data"].has("lucky_table_data")) instance()->m_player.data = nullptr;
        if (accept(reply["data"])) loaded();
    };
    MNetwork::request({"Activity.lucky_table"}, {.answered = answered});
}

void MTurnplate::turn(ForView<Roll> rolled) {
    const auto answered = [rolled](const JsonValue& reply) {
        if (!accept(reply["data"])) return;
        Roll roll{.award = Element::elementOfData(reply["data"]["award"])};
        for (const JsonValue& stop : reply["data"]["log"].items()) roll.stops.push_back(slotOf(stop));
        rolled(roll);
    };
    MNetwork::request({"Activity.roll"}, {.answered = answered});
}

void MTurnplate::takeAward(int cell, ForView<JsonValue> taken) {
    const auto answered = [taken](const JsonValue& reply) {
        if (accept(reply["data"])) taken(reply["data"]["award"]);
    };
    MNetwork::request({"Activity.get_lucky_table_award", cell}, {.answered = answered});
}
