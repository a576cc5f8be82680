// Dishes. One in effect raises its row's "stats" by so many per cent, half as much again for each further
// grade, until three battles are won.
#include <algorithm>

#include "Classes/ModuleBase/Module.h"
#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/commands/Social/Social.h"
#include "tools/server/world/Deeds.h"

namespace standin {

namespace {

// A cooked dish earns ExpOfGrade for each grade: 10, 20 or 30.
constexpr int BattlesOfDish = 3, ExpOfGrade = 10;

const JsonValue& dishes(const Turn& turn) { return turn.table("json/food.json"); }

// A dish is in effect while its "use" holds a grade above zero. cook() refuses a second one until
// digest() has set that back to 0, so the first match is enough.
std::string dishInEffect(const Turn& turn) {
    for (const auto& [id, dish] : turn.state["player"]["food"].members())
        if (dish["use"].asInt() > 0) return std::string(id);
    return {};
}

// Runs after each command, so a dish appears as soon as the level or the last dish it waits for
// allows it.
void learnDishes(Turn& turn) {
    if (levelOf(turn) < configOf(turn, "gn_food").asInt()) return;
    const auto isFull = [&](const std::string& id) {
        return turn.state["player"]["food"][id]["exp"].asInt() >= dishes(turn)[id]["need_exp"].asInt();
    };
    for (const auto& [id, row] : dishes(turn).members()) {
        // Dishes already known are passed over; writing them again would put their "exp" and "use"
        // back to 0.
        if (turn.state["player"]["food"].has(id) ||
            !std::ranges::all_of(split(row["limit_pre"].textView(), ","), isFull))
            continue;
        JsonValue dish = JsonValue::object({{"exp", 0}, {"use", 0}, {"is_activity", int{row.has("window")}}});
        if (row.has("window")) Module::updateData(dish, row["window"]);
        turn.edit({"player", "food", id}) = dish;
    }
}

void cook(Turn& turn) {
    const std::string id = turn.text(1);
    const JsonValue& row = turn.row("json/food.json", id);
    // The dish must be known here, because the steps below read and write its record.
    Turn::require(turn.state["player"]["food"].has(id) && levelOf(turn) >= row["limit_lv"].asInt(),
                  "还不会做这道料理");
    Turn::require(!row.has("window") || calendar::isOpen(row["window"]), "活动已经结束了");
    // The checks stand before pay(), so a refusal costs no ingredients.
    Turn::require(dishInEffect(turn).empty(), "已经吃饱了，先去战斗吧");
    turn.pay(row["formula"]);
    // The weights add up to 100. The clamp keeps the grade at 1 or more, as a "use" of 0 would
    // mean that nothing was eaten.
    const int grade =
        std::clamp(leadingInt(turn.draw("dish", JsonValue::object({{"1", 65}, {"2", 25}, {"3", 10}}))), 1, 3);
    // Experience stops at "need_exp", the mark that learnDishes() tests: with 40 of 50, a dish of
    // grade 2 comes to 60 and is stored as 50.
    const int exp = Turn::bounded(turn.state["player"]["food"][id]["exp"]) + grade * ExpOfGrade;
    turn.edit({"player", "food", id, "exp"}) = std::min(exp, row["need_exp"].asInt());
    turn.edit({"player", "food", id, "use"}) = grade;
    // Set and not added to, so nothing that the last dish left in the counter carries over.
    turn.kept.set("dish_battles", BattlesOfDish);
}

void digest(Turn& turn, std::string_view deed, std::int64_t times) {
    const bool isSweep = turn.text(0) == "Guanka.sweep";  // Nobody fought.
    if (isSweep || (deed != "stage_won" && deed != "fight_won")) return;
    const std::string id = dishInEffect(turn);
    if (id.empty()) return;
    // One deed may stand for several wins and exceed the battles left, hence the test for zero or
    // less instead of exactly zero.
    Turn::addTo(turn.kept.edit("dish_battles"), -times);
    if (turn.kept["dish_battles"].asInt() <= 0) turn.edit({"player", "food", id, "use"}) = 0;
}

const Routine routines[] = {{Routine::AfterCommand, learnDishes}};
const deeds::Witness stomach(digest);
const Commands commands = {{"Player.use_catfood_init", cook}};

}  // namespace

JsonValue withDish(const Turn& turn, JsonValue values) {
    const std::string id = dishInEffect(turn);
    const int grade = Turn::bounded(turn.state["player"]["food"][id]["use"], 3);
    // Grade 1 gives the plain per cent, since 2 / 200 is 1 / 100. With 1000 hp and 10 per cent,
    // grade 1 adds 100, grade 2 adds 150 and grade 3 adds 200. The product is taken in 64 bits, as
    // a large stat times its per cent could overflow an int; the division drops fractions.
    for (const auto& [stat, percent] : dishes(turn)[id]["stats"].members())
        values.set(stat, values[stat].asInt() +
                             std::int64_t{values[stat].asInt()} * percent.asInt() * (grade + 1) / 200);
    return values;
}

}  // namespace standin
