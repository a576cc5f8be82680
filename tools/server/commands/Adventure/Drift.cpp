// The walk through a drift area, and the commissions met on it. Whoever asks for what is no longer due has
// missed a reply: they are told how things stand, and nothing is paid or given.
#include <algorithm>

#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Adventure/Adventure.h"
#include "tools/server/commands/Adventure/DriftArea.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

// Ten fever for each find, five seals for a box game, and at most five commissions held at once.
constexpr int FeverOfStep = 10, SealsOfGame = 5, MostCommissions = 5;
const std::string chestsFile = "json/chest.json", gamesFile = "json/game_1.json",
                  commissionsFile = "json/piaoliu_task.json";

bool isTaught(const Turn& turn, const char* step) {
    return turn.state["player"]["guide"]["pemoki_step"][step].toBool();
}

// An empty object under the award's usual name, so a late request still gets a reply of the
// familiar shape.
void tellNoAward(Turn& turn, const char* name = "award") { turn.tell(name, JsonValue::object()); }

// Each member with the same weight, unless it has its own.
std::string drawKey(Turn& turn, std::string_view name, const JsonValue& rows) {
    JsonValue weights;
    for (const auto& [key, row] : rows.members())
        weights.set(key, row.has("weight") ? row["weight"] : JsonValue(1));
    return turn.draw(name, weights);
}

// The area's row lists all that its steps can bring.
JsonValue findOnStep(Turn& turn, DriftArea& area, bool findsThing) {
    // This only builds the award and raises the fever; giving is left to the caller, which lets
    // the quick drift merge many finds into one.
    const JsonValue& finds = area.row["passthrough2"];
    JsonValue award =
        JsonValue::object({{"coin", finds["coin"]}, {"exp", finds["exp"]}, {"bp", finds["bp"]}});
    // Clan experience equals bp and is left out for a player without a clan.
    if (!turn.state["player"]["clan"]["clan_id"].textView().empty()) award.set("clan_exp", finds["bp"]);
    if (findsThing) award.edit("item").set(drawKey(turn, "drift_find", finds["item"]), 1);
    // Money comes only with a found thing, and only where the area's row names it; an open
    // special_double doubles it.
    if (findsThing && finds.has("money")) {
        const bool isDouble = calendar::isOpen(turn.table("json/activity.json")["special_double"]);
        award.set("money", finds["money"].asAmount() * (isDouble ? 2 : 1));
    }
    // Fever stops at the area's energy_num: with a limit of 100, 95 becomes 100 and not 105.
    // cashFever waits for that full value.
    const int fever = Turn::bounded(area.state()["fever"]) + FeverOfStep;
    area.edit("fever") = std::min(fever, area.row["energy_num"].asInt());
    return award;
}

JsonValue commissionsNotHeld(const Turn& turn) {
    // Works on a copy of the table, so taking out the held ones leaves the table whole. It keeps a
    // commission from being held twice.
    JsonValue open = turn.table(commissionsFile);
    for (const JsonValue& held : turn.state["piaoliu"]["task"].items()) open.remove(held.textView());
    return open;
}

std::string drawEncounter(Turn& turn, const DriftArea& area) {
    // Until the lessons are over the encounter is fixed: the first step brings an award, the next
    // a chest, and then awards follow until the boss lesson is done.
    if (!isTaught(turn, "slide")) return "award";
    if (!isTaught(turn, "chest")) return "chest";
    if (!isTaught(turn, "boss")) return "award";
    const bool takesCommission = turn.state["piaoliu"]["task"].size() < MostCommissions;
    // The row is asked first because canMeetSuperBoss brings the whole pool of bosses up to date,
    // which other areas don't need.
    const bool luresBoss = area.row["special_quest"].toBool() && canMeetSuperBoss(turn);
    // The weights sum to 100 in the usual case. With five commissions held the sum is 92, and a
    // possible super boss raises 100 to 130, so it is met in 30 of 130 steps.
    return turn.draw("drift", JsonValue::object({{"award", 50},
                                                 {"wind", 10},
                                                 {"thing", 16},
                                                 {"chest", 16},
                                                 {"commission", takesCommission ? 8 : 0},
                                                 {"superboss", luresBoss ? 30 : 0}}));
}

void takeStep(Turn& turn) {
    DriftArea area = DriftArea::asked(turn);
    const std::string part = area.partAt(2);
    turn.tellWhole({"piaoliu", "task"});
    // Checked before paying, so a step that can't be taken costs no energy and counts for no deed.
    if (area.isHeldUp(part)) return tellNoAward(turn);
    turn.pay("piaoliu_energy", area.rowOf(part)["consume"]);
    deeds::raise(turn, "drifted");

    // Drawn before the slide lesson is finished: the other way round, the very first step would
    // already count as taught and bring the chest.
    const std::string met = drawEncounter(turn, area);
    finishGuide(turn, "slide");
    if (met == "chest") {
        const std::string chest = drawKey(turn, "chest", turn.table(chestsFile));
        // The step isn't advanced here. The chest holds the sub-area up until openChest, or
        // endBoxGame after a fifth seal, advances it.
        area.edit(part, "chest") = chest;
        return;
    }
    if (met == "commission") {
        const std::string commission = drawKey(turn, "commission", commissionsNotHeld(turn));
        turn.edit({"piaoliu", "task"}).append(commission);
    } else if (met == "superboss") {
        meetSuperBoss(turn);
        turn.tell("piaoliu", JsonValue::object({{"spboss", 1}}));
    } else {
        // Award, wind and thing all bring the ordinary finds, but only a thing adds an item and
        // perhaps money. Commissions and super bosses bring no finds and no fever.
        giveAndTell(turn, findOnStep(turn, area, met == "thing"));
    }
    // Wind carries the player two or three steps for the price of one; advance stops at the flag
    // if that is too far.
    area.advance(part, met == "wind" ? turn.random("wind", 2, 3) : 1);
}

void takeAreaAward(Turn& turn, DriftArea& area, const std::string& part) {
    if (!area.stateOf(part)["award"].toBool()) return tellNoAward(turn, "piaoliu_area_award");
    // The mark is cleared as the award is given, so a second request gets the empty reply.
    area.edit(part, "award") = 0;
    giveAndTell(turn, area.rowOf(part)["area_reward"], "piaoliu_area_award");
}

void driftQuickly(Turn& turn) {
    constexpr int ThingChance = 25;
    DriftArea area = DriftArea::asked(turn);
    const std::string part = area.partAt(2);
    Turn::require(area.state()["finish_times"].toBool(), "请先完成首次讨伐任务");
    Turn::require(!area.isHeldUp(part), "这个板块还有事情没有了结，请先前往查看");
    // Taken once, before advance changes it, since the price, the deeds, the finds and the walk
    // must all use the same number. With 16 steps left and a consume of 2, 32 energy is paid.
    const int steps = area.stepsLeft(part);
    turn.pay("piaoliu_energy", steps * area.rowOf(part)["consume"].asInt());
    deeds::raise(turn, "drifted", steps);
    JsonValue found = JsonValue::object();
    for (int step = 0; step < steps; ++step)
        Module::mergeData(found, findOnStep(turn, area, turn.chance(ThingChance)));
    giveAndTell(turn, found);
    area.advance(part, steps);
    // Comes after advance, which marks the award when it completes the sub-area. If a boss is
    // waiting at the flag instead, nothing is marked and the reply is empty.
    takeAreaAward(turn, area, part);
}

void openChest(Turn& turn) {
    DriftArea area = DriftArea::asked(turn);
    // The kind is copied out, as the chest's entry in the state is emptied below while its table
    // row is still needed.
    const std::string part = area.partAt(2), key = turn.text(3), kind = area.stateOf(part)["chest"].asText();
    if (kind.empty()) return tellNoAward(turn);
    const JsonValue& chest = turn.row(chestsFile, kind);
    // Three ways to open it: energy at the chest's own price, the master key, or the key named by
    // its box_type.
    Turn::require(key == "energy" || key == "master_key" || key == chest["box_type"].textView(), "钥匙不对");
    if (key == "energy")
        turn.pay("piaoliu_energy", chest["drop3_consume"]);
    else
        turn.pay("item", JsonValue::object({{key == "master_key" ? "item_9001" : key, 1}}));
    area.edit(part, "chest") = "";
    finishGuide(turn, "chest");

    JsonValue award = drawAward(turn, "chest_award", chest["awards"]);
    // Given before the seal joins the award: the seal is shown in the reply but kept as a count in
    // the area's state, not handed over by give.
    turn.give(award);
    int seals = Turn::bounded(area.state()["seal"]);
    if (turn.chance("seal", chest["seal"].asInt())) award.set("seal", 1), ++seals;
    turn.tell("award", award);
    // The fifth seal empties the count: from 4, a new seal makes 5, 0 is stored and a game begins.
    // Without a new seal the 4 stays.
    area.edit("seal") = seals < SealsOfGame ? seals : 0;
    // Without a game the step that met the chest ends here. With one, the sub-area stays held up
    // and endBoxGame makes the step.
    if (seals < SealsOfGame) return area.advance(part, 1);
    const std::string game = drawKey(turn, "box_game", turn.table(gamesFile));
    area.edit(part, "game") = JsonValue::object({{"file", "game_1"}, {"game_id", game}});
}

// A game that was begun and not ended shows its first outcome again.
void playBoxGame(Turn& turn) {
    constexpr int OneInThree = 33;
    DriftArea area = DriftArea::asked(turn);
    const std::string part = area.partAt(2);
    if (area.stateOf(part)["game"].isNull()) return tellNoAward(turn);
    // The outcome is kept under the sub-area, so drawing and giving happen once for each game,
    // however often the command is sent.
    if (!turn.kept["box_games"].has(part)) {
        const JsonValue& game = turn.row(gamesFile, area.stateOf(part)["game"]["game_id"].toText());
        const JsonValue prize =
            JsonValue::object({{"item", JsonValue::object({{game["behave"].textView(), 1}})}});
        const JsonValue award = turn.chance("box_won", OneInThree) ? prize : game["consolation"];
        turn.give(award);
        turn.kept.edit("box_games").set(part, award);
    }
    turn.tell("award", turn.kept["box_games"][part]);
}

void endBoxGame(Turn& turn) {
    DriftArea area = DriftArea::asked(turn);
    const std::string part = area.partAt(2);
    if (area.stateOf(part)["game"].isNull()) return;
    // The removal is also the test: it fails for a game that hasn't been played, and it clears the
    // outcome so that the next game here is drawn anew.
    Turn::require(turn.kept.edit("box_games").remove(part), "请先打开一个宝箱");
    area.edit(part, "game") = nullptr;
    area.advance(part, 1);
}

// A full fever is worth 15 steps of coin and exp, without bp, items or money: 200 coin a step
// makes 3000.
void cashFever(Turn& turn) {
    constexpr int StepsWorth = 15;
    DriftArea area = DriftArea::asked(turn);
    if (area.state()["fever"].asInt64() < area.row["energy_num"].asInt()) return tellNoAward(turn);
    area.edit("fever") = 0;
    const JsonValue& finds = area.row["passthrough2"];
    giveAndTell(turn, JsonValue::object({{"coin", finds["coin"].asAmount() * StepsWorth},
                                         {"exp", finds["exp"].asAmount() * StepsWorth}}));
}

void useEye(Turn& turn) {
    DriftArea area = DriftArea::asked(turn);
    const int boss = area.hiddenBoss();
    Turn::require(area.row["yan_on"].toBool(), "本区域不能使用天眼");
    // hiddenBoss gives -1 when no boss may show itself now, and this is refused before the item is
    // spent.
    Turn::require(boss >= 0, "无需使用天眼");
    turn.pay("item", JsonValue::object({{"item_1012", 1}}));
    const std::string lair = area.lairOf(boss);
    // The boss becomes visible in its lair, but the player still has to walk there; it holds the
    // sub-area up only at the flag.
    area.editBoss(boss).set("area", lair);
    finishGuide(turn, "eye");
}

// With a second argument it is given up.
void settleCommission(Turn& turn) {
    const JsonValue::Items held = turn.state["piaoliu"]["task"].items();
    const auto found = std::ranges::find(held, turn.argument(1));
    Turn::require(found != held.end(), "没有这个委托");
    // The position found in the copied list serves for the state's list too, as nothing changes
    // between the two. Giving up and settling both remove the commission.
    turn.edit({"piaoliu", "task"}).removeItem(static_cast<int>(found - held.begin()));
    turn.tellWhole({"piaoliu", "task"});
    if (turn.number(2) == 1) return;

    const JsonValue& commission = turn.row(commissionsFile, turn.text(1));
    turn.pay(commission["corritor_item"]);
    JsonValue award = commission["corritor_reward"];
    Module::mergeData(award, drawAward(turn, "commission_extra", commission["corritor_random"]));
    // The award travels by mail; the reply below only shows it, so it mustn't be given here as
    // well.
    sendMail(turn, {.text = commission["corritor_npc"].asText() + "送来了谢礼。", .award = award});
    turn.tell("award", award);
}

void layAreasAtLogin(Turn& turn) {
    if (turn.text(0) != "Player.user_init") return;
    // Building a DriftArea fills in its missing state and puts it in the reply, so the object
    // itself can be dropped at once.
    for (const auto& [area, row] : turn.table("json/piaoliu.json").members())
        DriftArea(turn, std::string(area));
    if (!turn.state["piaoliu"]["task"].isList()) turn.edit({"piaoliu", "task"}) = JsonValue::list();
}

// Whoever is being taught has the eye, and energy for a step or the hammer.
void provideForLesson(Turn& turn) {
    constexpr int Enough = 12;
    if (!isTaught(turn, "start") || isTaught(turn, "boss")) return;
    // The exchange sets the mark and returns the old one, so the item is given once even if the
    // lesson takes many commands.
    if (!isTaught(turn, "eye") && !std::exchange(turn.kept.edit("was_given_eye"), true).toBool())
        turn.give("item", JsonValue::object({{"item_1012", 1}}));
    // Only the gap is filled: a player with 5 energy gets 7.
    if (const int energy = Turn::bounded(turn.state["player"]["pl"]["num"]); energy < Enough)
        turn.give("piaoliu_energy", Enough - energy);
}

const Routine driftRoutines[] = {{Routine::BeforeCommand, layAreasAtLogin},
                                 {Routine::AfterCommand, provideForLesson}};

// All of these but the commission go through DriftArea::asked, so a commission can be settled
// without naming an area the player may enter.
const Commands driftCommands = {
    {"Piaoliu.piao", takeStep},
    {"Piaoliu.quick_piao", driftQuickly},
    {"Piaoliu.open_chest", openChest},
    {"Piaoliu.play_game", playBoxGame},
    {"Piaoliu.play_game_end", endBoxGame},
    {"Piaoliu.fever_toaward", cashFever},
    {"Piaoliu.find_boss", useEye},
    {"Piaoliu.corritor", settleCommission},
    {"Piaoliu.refresh", [](Turn& turn) { DriftArea::asked(turn).reset(); }},
    {"Piaoliu.get_area_award",
     [](Turn& turn) {
         DriftArea area = DriftArea::asked(turn);
         takeAreaAward(turn, area, area.partAt(2));
     }},
};

}  // namespace

}  // namespace standin
