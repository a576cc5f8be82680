// Expeditions. A section is passed with its "difficulty"; a hero of one of its natures counts a quarter more,
// and without any such the party may lose its way.
#include <algorithm>
#include <set>

#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/commands/Items/Items.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Dice.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

// Sends a party of heroes along a route and settles the outcome when the time is up. depart stores
// start, route and party under "explore" and marks the heroes as away; nothing runs meanwhile,
// since timeLeft works out the rest from the start. finish goes through the sections in order,
// mails the gains and calls comeHome; giveUp calls comeHome without any gain. hasten moves the
// start back, after which finish is open.
constexpr int Sections = 3, PartySize = 5, HasteningPerHour = 20, ChanceOfLosingWay = 30;

const JsonValue& routes(const Turn& turn) { return turn.table("json/explore.json"); }

const JsonValue& expedition(const Turn& turn) { return turn.state["explore"]; }

// Also the guard for finish, hasten and giveUp, as it refuses when nobody is under way. Started at
// 1000 with a limit of 3600, at 2000 it gives 2600; past the end it stays at 0.
calendar::Time timeLeft(const Turn& turn) {
    Turn::require(Turn::timeOf(expedition(turn)["ex_time"]) != 0, "没有正在进行的探索");
    const int length = routes(turn)[expedition(turn)["ex_area"].asText()]["time_limit"].toInt();
    return std::max<calendar::Time>(0, Turn::timeOf(expedition(turn)["ex_time"]) + length - Turn::now());
}

void offerRoutes(Turn& turn) {
    std::vector<std::string> offered;
    for (const auto& [id, route] : routes(turn).members())
        if (levelOf(turn) >= route["level"].asInt()) offered.emplace_back(id);
    if (offered.empty()) return;
    // Runs after commands all day long, so the dice are built from the day's number: the same list
    // of routes gives the same doubled section. A route newly opened changes the list and may
    // change the pick.
    Dice dice("doubled section", calendar::Daily.numberAt());
    turn.edit({"explore", "area"}) = JsonValue::listOf(offered);
    turn.edit({"explore", "double_area"}) = dice.pick(offered);
    turn.edit({"explore", "double_filed"}) = dice.roll(1, Sections);
}

void markParty(Turn& turn, int away) {
    // A hero may have left the player since departure; without this test the edit would write an
    // entry for one who no longer exists.
    for (const JsonValue& key : expedition(turn)["samurai"].items())
        if (turn.state["samurai"]["samurai"].has(key.asText()))
            turn.edit({"samurai", "samurai", key.asText(), "search"}) = away;
}

void depart(Turn& turn) {
    requireGate(turn, "explore");
    Turn::require(Turn::timeOf(expedition(turn)["ex_time"]) == 0, "上一次探索还没有结束");
    const JsonValue party = turn.argument(1), &route = turn.row("json/explore.json", turn.text(2));
    Turn::require(levelOf(turn) >= route["level"].asInt(), "这条线路还没有开放");
    Turn::require(party.isList() && !party.empty() && party.size() <= PartySize, "请您先选择武将");
    // The set catches a hero named twice, who would otherwise count twice in the strength.
    std::set<std::string> keys;
    for (const JsonValue& key : party.items())
        Turn::require(heroOf(turn, key.asText())["search"].asInt() == 0 && !isHeroInUse(turn, key.asText()) &&
                          keys.insert(key.asText()).second,
                      "使用中武将无法探索");
    // The day's first expedition is free, the later ones cost maps. The count rises in finish, so
    // one given up does not use up the free one.
    if (expedition(turn)["finish_times"].asInt() > 0)
        payItem(turn, "item_4009", route["explore_map"].toInt());
    if (turn.argument(4).asBool()) finishGuide(turn, "explore");
    turn.edit({"explore", "ex_time"}) = Turn::now();
    turn.edit({"explore", "ex_area"}) = turn.text(2);
    turn.edit({"explore", "samurai"}) = party;
    // Must follow the line above, since markParty reads the party from the state.
    markParty(turn, 1);
}

void comeHome(Turn& turn) {
    // Must come first: once the list is emptied, nobody would know whose mark to clear.
    markParty(turn, 0);
    turn.edit({"explore", "ex_time"}) = 0;
    turn.edit({"explore", "ex_area"}) = "";
    turn.edit({"explore", "samurai"}) = JsonValue::list();
}

// What the party is worth in one section; the natures differ by section, so finish works it out
// anew each time.
struct Party {
    std::int64_t strength = 0;
    bool knowsTheWay = false;
};

Party partyIn(const Turn& turn, const JsonValue& natures) {
    Party party;
    for (const JsonValue& key : expedition(turn)["samurai"].items()) {
        if (!turn.state["samurai"]["samurai"].has(key.asText())) continue;
        const int nature = heroTypeOf(turn, key.asText())["stype"].asInt();
        const bool isAtHome =
            std::ranges::any_of(natures.items(), [=](const JsonValue& one) { return one.toInt() == nature; });
        // A hero with a fitting nature counts 5/4, rounded down: 1001 becomes 1251. Others count
        // 4/4, which is their plain strength. Widened first, so the product does not overflow an
        // int.
        party.strength +=
            std::int64_t{heroOf(turn, key.asText())["strength"].asInt()} * (isAtHome ? 5 : 4) / 4;
        party.knowsTheWay |= isAtHome;
    }
    return party;
}

void finish(Turn& turn) {
    Turn::require(timeLeft(turn) == 0, "探索尚未完成");
    const std::string area = expedition(turn)["ex_area"].asText();
    const JsonValue& route = routes(turn)[area];
    JsonValue result = JsonValue::object({{"award", JsonValue::object()},
                                          {"fail_area", 0},
                                          {"search_fail", 0},
                                          {"double_award", 0},
                                          {"double_award_area", ""}});
    JsonValue mailed;
    for (int section = 1; section <= Sections && result["fail_area"].asInt() == 0; ++section) {
        const std::string n = std::to_string(section);
        const Party party = partyIn(turn, route["stype_" + n]);
        // The first section cannot be lost this way. Losing the way ends the expedition without an
        // award for this section, but the earlier ones are kept.
        if (section > 1 && !party.knowsTheWay && turn.chance("lost", ChanceOfLosingWay)) {
            result.set("search_fail", section);
            break;
        }
        JsonValue award = route["drop_client_" + n];
        // Too weak in the first section means no award at all; in a later one its coins are still
        // given. Either way fail_area ends the loop.
        if (party.strength < route["difficulty_" + n].toInt()) {
            result.set("fail_area", section);
            if (section == 1) break;
            award = JsonValue::object({{"coin", award["coin"]}});
        } else if (area == expedition(turn)["double_area"].asText() &&
                   section == expedition(turn)["double_filed"].asInt()) {
            // The same drop is merged in a second time, which is how it doubles. A failed section
            // does not get here, even if it is the doubled one.
            Module::mergeData(award, route["drop_client_" + n]);
            result.set("double_award", section);
            result.set("double_award_area", area);
        }
        result.edit("award").set(n, award);
        // The client sees the awards by section, while the mail carries them as one sum.
        Module::mergeData(mailed, award);
    }
    if (!mailed.empty())
        sendMail(turn, {.text = "mail_explore", .values = JsonValue::list({route["name"]}), .award = mailed});
    turn.tell("explore_finish", result);
    // Counts a failed expedition as well, so the next one that day costs maps.
    turn.add({"explore", "finish_times"}, 1);
    comeHome(turn);
}

void hasten(Turn& turn) {
    const calendar::Time left = timeLeft(turn);
    Turn::require(left > 0, "探索已完成，无需加速");
    // Begun hours are paid in full: with 3601 seconds left it is two hours, so 40.
    const auto price = (left + calendar::hour - 1) / calendar::hour * HasteningPerHour;
    // The client may name more than the price, as its clock can be behind; the server's own price
    // is what is paid.
    Turn::require(turn.number(1) >= price, "价格已经变化，请重试");
    turn.pay("gold", price);
    turn.add({"explore", "ex_time"}, -left);
}

// Refused once the time is up, so that finish settles it. Maps already paid are not given back.
void giveUp(Turn& turn) {
    Turn::require(timeLeft(turn) > 0, "探索已经完成了");
    comeHome(turn);
}

const Routine routines[] = {
    {Routine::AfterCommand, offerRoutes},
    {Routine::NewDay,
     [](Turn& turn) {
         // Makes the next expedition free again.
         turn.edit({"explore", "finish_times"}) = 0;
     }},
};

const Commands commands = {{"explore.go", depart},
                           {"explore.finish", finish},
                           {"explore.clear_cold", hasten},
                           {"explore.give_up", giveUp}};

}  // namespace

}  // namespace standin
