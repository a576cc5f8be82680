// The super bosses. Each week is an event, with its ranking and its store. A shared boss is attacked by other
// players as time passes, and some of theirs always call for help.
#include <algorithm>

#include "Classes/ModuleBase/Module.h"

#include "Classes/Modules/Adventure/Chess/ChessRules.h"
#include "Classes/Modules/Adventure/SPBoss/MSPBoss.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Adventure/Adventure.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Ranking.h"

namespace standin {

namespace {

using calendar::minute;
using BossId = const std::string&;

// A boss shared the moment it is met leaves time for 19 attacks by others: the twentieth would
// fall on the full hour, when it is already gone.
constexpr calendar::Time BossStays = calendar::hour, ComboLasts = 5 * minute, HelpEvery = 3 * minute;
// Four living bosses of other players are kept in the pool, and an own boss grows no further than
// level 20.
constexpr int CallsForHelp = 4, HighestBossLevel = 20, RankRows = 20;
const std::string bossTypesFile = "json/spboss.json";

const JsonValue& bossOf(const Turn& turn, BossId id) { return turn.state["spbosspool"][id]; }
const JsonValue& typeOf(const Turn& turn, BossId id) {
    return turn.row(bossTypesFile, bossOf(turn, id)["boss_type"].textView());
}
bool isOwn(const Turn& turn, BossId id) { return bossOf(turn, id)["uid"].textView() == turn.uid(); }
// A logged boss keeps its place in the pool after its end, until its report is closed.
bool isLogged(const Turn& turn, BossId id) {
    return std::ranges::count(turn.state["spboss"]["fight_log"].items(), JsonValue(id)) > 0;
}
// The time can lie in the past, which lets attacks be replayed as they would have happened. At the
// very moment of expiry the boss is gone.
bool isAtLarge(const JsonValue& boss, calendar::Time time = Turn::now()) {
    return boss["boss_hp"].asInt64() > 0 && time < Turn::timeOf(boss["expired_time"]);
}
// In percent: 100 at level 1, 190 at level 4 and 670 at level 20.
int strengthAtLevel(int level) { return 100 + 30 * (level - 1); }

std::string addBoss(Turn& turn, const std::string& owner, const std::string& type, int level,
                    calendar::Time met = Turn::now()) {
    const std::string id = "boss_" + std::to_string(turn.newSerial());
    // Dividing first keeps the numbers small and drops what is below a hundred: 12345 at level 2
    // gives 123 * 130 = 15990.
    const int health = healthOfGroup(turn, turn.row(bossTypesFile, type)["monster"].textView()) / 100 *
                       strengthAtLevel(level);
    turn.edit({"spbosspool", id}) = JsonValue::object({{"uid", owner},
                                                       {"boss_type", type},
                                                       {"boss_lv", level},
                                                       {"boss_hp", health},
                                                       {"boss_maxhp", health},
                                                       {"add_time", met},
                                                       {"expired_time", met + BossStays},
                                                       {"user", JsonValue::list()}});
    return id;
}

// The types are expected under the keys "1" up to the size of the table, without gaps.
std::string drawBossType(Turn& turn) {
    return std::to_string(turn.random("superboss_type", 1, turn.table(bossTypesFile).size()));
}

// The share time is the start from which letOthersAttack counts its attacks.
void shareBoss(Turn& turn, BossId id, calendar::Time time = Turn::now()) {
    turn.edit({"spbosspool", id, "is_share"}) = 1;
    turn.edit({"spbosspool", id, "share_time"}) = time;
}

void killBoss(Turn& turn, BossId id, calendar::Time time) {
    JsonValue drop = typeOf(turn, id)["drop"];
    // Judged at the time of the kill, which may be earlier than the command that finds it out.
    if (calendar::isOpen(turn.table("json/activity.json")["special_double"], time))
        drop.set("money", 2 * drop["money"].asAmount());
    // The award is fixed here with the doubling included; status tells a killed boss from one that
    // escaped.
    Module::updateData(turn.edit({"spbosspool", id}),
                       JsonValue::object({{"status", 1}, {"dead_time", time}, {"award", drop}}));
    // Only an own boss raises the level at which its type is next met: beaten at 3, it returns at
    // 4.
    if (!isOwn(turn, id)) return;
    const int level = std::min(Turn::bounded(bossOf(turn, id)["boss_lv"]) + 1, HighestBossLevel);
    turn.edit({"spboss", "my_boss", bossOf(turn, id)["boss_type"].asText()}) = level;
}

// Expects a living boss, since damage equal to the health left counts as the kill.
void woundBoss(Turn& turn, BossId id, const std::string& uid, int damage, calendar::Time time) {
    JsonValue boss = bossOf(turn, id);
    const int health = Turn::bounded(boss["boss_hp"]);
    // Damage beyond the remaining health isn't credited to the attacker or to the combo.
    damage = std::min(damage, health);
    boss.set("boss_hp", health - damage);
    // The combo grows while each hit falls within five minutes of the last: 300 and then 200 four
    // minutes later make 500, while after a longer pause the 200 stands alone.
    boss.set("combo", damage + (time < Turn::timeOf(boss["combo_time"]) ? Turn::bounded(boss["combo"]) : 0));
    boss.set("combo_time", time + ComboLasts);

    // Ends at the attacker's entry, or one past the last, where editItem starts a new one.
    int place = 0;
    while (place < boss["user"].size() && boss["user"][place]["uid"].textView() != uid) ++place;
    JsonValue& attacker = boss.edit("user").editItem(place);
    attacker.set("uid", uid);
    Turn::addTo(attacker.edit("fight_hp"), damage);
    Turn::addTo(attacker.edit("fight_num"), 1);
    if (damage == health) attacker.set("last_fight", 1);
    // The changed copy goes back before killBoss, which edits the state itself; written
    // afterwards, it would wipe out the status and the award.
    turn.edit({"spbosspool", id}) = boss;
    if (damage == health) killBoss(turn, id, time);
}

// What the others have done to a shared boss since it was last looked at.
void letOthersAttack(Turn& turn, BossId id) {
    const calendar::Time shared = Turn::timeOf(bossOf(turn, id)["share_time"]);
    for (int attack = Turn::bounded(turn.kept["boss_attacks"][id]) + 1;; ++attack) {
        const calendar::Time time = shared + attack * HelpEvery;
        if (time > Turn::now() || !isAtLarge(bossOf(turn, id), time)) return;
        // The dice depend on the boss and the number of the attack, not on when the player looks.
        Dice dice(id, attack);
        const std::string helper = dice.pick(others::nearLevel(turn, levelOf(turn), 8)).uid;
        // Others do more to the player's own boss, 8 to 22 percent of full health, than to
        // somebody else's, 3 to 9.
        const int percent = isOwn(turn, id) ? dice.roll(8, 22) : dice.roll(3, 9);
        woundBoss(turn, id, helper, Turn::bounded(bossOf(turn, id)["boss_maxhp"]) / 100 * percent, time);
        // Noted after each attack, so that none is dealt twice.
        turn.kept.edit("boss_attacks").set(id, attack);
    }
}

std::string guildOfPlayer(const Turn& turn) { return turn.state["player"]["clan"]["clan_id"].asText(); }

void addCallForHelp(Turn& turn, bool isOfGuild) {
    std::vector<Other> finders =
        isOfGuild ? others::membersOf(turn, guildOfPlayer(turn)) : std::vector<Other>();
    // Also serves a guild that has no members to offer.
    if (finders.empty()) finders = others::nearLevel(turn, levelOf(turn), 30);
    const Other& finder = finders[turn.random(0, static_cast<int>(finders.size()) - 1)];
    // Met up to 14 minutes ago, so the call already has some history when it is first seen.
    const calendar::Time met = Turn::now() - Dice(finder.uid, Turn::now()).roll(60, 14 * minute);
    const std::string id = addBoss(turn, finder.uid, drawBossType(turn), turn.random(1, 4), met);
    // The finder takes at most 50 percent, and the four attacks that fit into 14 minutes at most 9
    // each, 86 in all. A new call is therefore still alive when settleBosses counts it.
    const int damage = Turn::bounded(bossOf(turn, id)["boss_maxhp"]) / 100 * turn.random(10, 50);
    woundBoss(turn, id, finder.uid, damage, met);
    shareBoss(turn, id, met);
    letOthersAttack(turn, id);
}

// The player's score is read from the state, so the ranking must be made before the points of a
// week are removed.
Ranking bossRanking(Turn& turn, calendar::Span week) {
    constexpr int KeenestPoints = 9000;
    return Ranking::ofPlayers(turn, turn.state["spboss"]["point"].asAmount(), [&](const Other& other) {
        return other.effort("spboss", week, KeenestPoints);
    });
}

// Brings the pool up to now.
void settleBosses(Turn& turn) {
    int calls = 0;
    for (const auto& [key, before] : turn.state["spbosspool"].members()) {
        // The key is copied because the entry it belongs to may be removed below.
        const std::string id(key);
        // Missed attacks come first, as they decide whether the boss is still at large.
        if (before["is_share"].toBool()) letOthersAttack(turn, id);
        if (isAtLarge(bossOf(turn, id))) {
            calls += !isOwn(turn, id);
        } else if (!isLogged(turn, id)) {
            turn.remove({"spbosspool", id});
            turn.kept.edit("boss_attacks").remove(id);
        }
    }
    // Tops the calls up to four. From none, the second and fourth come from the guild, if the
    // player has one.
    for (; calls < CallsForHelp; ++calls)
        addCallForHelp(turn, calls % 2 == 1 && !guildOfPlayer(turn).empty());

    const JsonValue own = bossOf(turn, turn.state["spboss"]["my_boss_id"].asText());
    const bool isShared = isAtLarge(own) && own["is_share"].toBool();
    // Zero means that no own boss is at large, which is what canMeetSuperBoss looks for.
    turn.edit({"piaoliu", "spmonster_time"}) = isAtLarge(own) ? own["expired_time"] : JsonValue(0);
    turn.edit({"piaoliu", "spmonster_share"}) = isShared ? 1 : 0;
    // The player's own boss counts among the calls once it is shared.
    turn.edit({"spboss_help_num"}) = calls + isShared;
}

// The pool, and whom it names.
void tellBosses(Turn& turn) {
    settleBosses(turn);
    if (turn.state["spboss"]["point"].toBool()) {
        const int rank = bossRanking(turn, calendar::Weekly.at()).rankOf(turn.uid());
        // Stored from zero, so the first place is 0. A player without points gets no rank here.
        turn.edit({"spboss", "my_rank"}) = rank - 1;
    }
    turn.tellWhole({"spboss"});
    turn.tellWhole({"spbosspool"});
    for (const auto& [id, boss] : turn.state["spbosspool"].members()) {
        // The pool names players only by uid, so finders and attackers are introduced along with
        // it.
        others::introduce(turn, boss["uid"].textView());
        for (const JsonValue& attacker : boss["user"].items())
            others::introduce(turn, attacker["uid"].textView());
    }
}

void listCallsForHelp(Turn& turn) {
    tellBosses(turn);
    const bool isOfGuild = turn.text(1) == "clan";
    const std::string guild = guildOfPlayer(turn);
    JsonValue calls = JsonValue::list();
    for (const auto& [id, boss] : turn.state["spbosspool"].members()) {
        const std::optional<Other> finder = others::find(turn, boss["uid"].textView());
        // Without a guild the clan's list stays empty. A finder that others::find doesn't know
        // isn't filtered out.
        if (isOfGuild && (guild.empty() || (finder && finder->guild != guild))) continue;
        if (boss["is_share"].toBool() && isAtLarge(boss)) calls.append(id);
    }
    turn.tell(isOfGuild ? "spboss_clan" : "spboss_world", calls);
}

void shareOwnBoss(Turn& turn) {
    const std::string id = turn.state["spboss"]["my_boss_id"].asText();
    Turn::require(isAtLarge(bossOf(turn, id)), "BOSS不存在");
    // A repeated request must not move the share time, since the times of the numbered attacks are
    // counted from it.
    if (!bossOf(turn, id)["is_share"].toBool()) shareBoss(turn, id);
    tellBosses(turn);
}

void fightSuperBoss(Turn& turn) {
    requireSuperBossEvent(turn);
    // Brings in the others' attacks first, so the fight starts from the health that is really
    // left, or is refused if they have killed the boss.
    settleBosses(turn);
    const std::string id = turn.text(1);
    // A copy, so that the health from before the fight stays at hand while the state changes.
    const JsonValue boss = bossOf(turn, id);
    Turn::require(isAtLarge(boss), "BOSS已经不在了");
    // Helping with another player's boss costs half as much as fighting one's own.
    turn.pay("sp", isOwn(turn, id) ? 30 : 15);
    const StandingBoss standing{typeOf(turn, id)["monster"].asText(), Turn::bounded(boss["boss_hp"]),
                                Turn::bounded(boss["boss_maxhp"]),
                                strengthAtLevel(Turn::bounded(boss["boss_lv"], HighestBossLevel))};
    const RaidOutcome outcome = fightStandingBoss(
        turn, {Battle_Pattern::SuperBoss, {}, "", corpsNamedAt(turn, 2), turn.text(3)}, standing);

    // An attack_cov of zero is read as 1, which keeps the division below possible.
    const int damage = standing.hp - outcome.hp,
              perPoint = std::max(1, typeOf(turn, id)["attack_cov"].asInt());
    woundBoss(turn, id, turn.uid(), damage, Turn::now());
    // Rounded up, so that any damage earns a point: 250 at 100 a point gives 3.
    turn.add({"spboss", "point"}, (damage + perPoint - 1) / perPoint);
    // Must come before tellBosses, which settles the pool and would drop a beaten boss that has no
    // report open.
    if (!isLogged(turn, id)) turn.edit({"spboss", "fight_log"}).append(id);
    turn.tell("win", outcome.isWon ? 1 : 2);
    turn.tell("spboss_info", outcome.bossInfo());
    tellBosses(turn);
}

JsonValue awardOfKill(const Turn& turn, BossId id) {
    const JsonValue &boss = bossOf(turn, id), &type = typeOf(turn, id);
    // Starts from what killBoss fixed, then adds the finder's bonus by level and type, the bonus
    // for speed and the one for the last blow.
    JsonValue award = boss["award"];
    const JsonValue& ofLevel = turn.table("json/spboss_lv_award.json")[boss["boss_lv"].toText()];
    if (isOwn(turn, id) && !ofLevel.isNull()) Module::mergeData(award, ofLevel[boss["boss_type"].textView()]);
    // A limit that is met to the second counts.
    const int took = Turn::bounded(Turn::timeOf(boss["dead_time"]) - Turn::timeOf(boss["add_time"]));
    // The tier is asked for one second less than was needed: a kill after 600 seconds asks for 599
    // and still meets a limit of 600.
    if (const JsonValue tier = chess::quickTier(type["quick_award"], "money", took - 1);
        tier["remain"].asInt() > 0)
        Turn::addTo(award.edit("money"), tier["award"].asAmount());
    for (const JsonValue& attacker : boss["user"].items())
        if (attacker["last_fight"].toBool() && attacker["uid"].textView() == turn.uid())
            Module::mergeData(award, type["last_award"]);
    return award;
}

// One that has escaped leaves the reports without an award.
void closeReport(Turn& turn) {
    // Also clears finished bosses that are no longer in the log, so a second request for the same
    // report finds no status and sends no mail.
    settleBosses(turn);
    const std::string id = turn.text(1);
    Turn::require(!isAtLarge(bossOf(turn, id)), "BOSS还没有被讨伐");
    if (bossOf(turn, id)["status"].toBool())
        sendMail(turn, {.text = "讨伐乱入BOSS的奖励。", .award = awardOfKill(turn, id), .from = Mail::Event});
    JsonValue log = JsonValue::list();
    for (const JsonValue& other : turn.state["spboss"]["fight_log"].items())
        if (other.textView() != id) log.append(other);
    // Once the id is out of the log, the settling inside tellBosses removes the boss, so its award
    // had to be worked out before.
    turn.edit({"spboss", "fight_log"}) = log;
    if (turn.state["spboss"]["my_boss_id"].textView() == id) turn.edit({"spboss", "my_boss_id"}) = "";
    tellBosses(turn);
}

void tellBossRanking(Turn& turn) {
    tellBosses(turn);
    const std::string kind = turn.text(1), guild = guildOfPlayer(turn);
    Turn::require(kind == "all" || kind == "me" || kind == "clan", "没有这个排行榜");
    // Kept in a variable because the clan's places are a view into it.
    const Ranking ranking = bossRanking(turn, calendar::Weekly.at());
    const auto places = kind == "all"  ? ranking.top(RankRows)
                        : kind == "me" ? ranking.around(turn.uid(), RankRows / 2)
                                       : std::span(ranking.all());
    JsonValue uids = JsonValue::list();
    for (const Ranking::Place& place : places) {
        const bool isPlayer = place.id == turn.uid();
        // Without points the player is left out of the list, and the list around the player is
        // empty.
        if (!turn.state["spboss"]["point"].toBool() && (isPlayer || kind == "me")) continue;
        if (kind == "clan" && (guild.empty() || (!isPlayer && others::of(turn, place.id).guild != guild)))
            continue;
        uids.append(place.id);
        others::introduce(turn, place.id);
        turn.told.edit("spboss_pointlist").set(place.id, JsonValue::object({{"point", place.score}}));
        // Counted from zero, like my_rank, and over the whole ranking, not within the clan.
        if (kind == "clan") turn.told.edit("clan_user_rank").set(place.id, place.rank - 1);
    }
    turn.tell("spboss_ranklist_" + kind, uids);
}

void buyForSoulStones(Turn& turn) {
    Turn::require(calendar::isOpen(turn.state["sp_piaoliu_time"]["spshop_time"]), "商店已经关闭");
    const std::string level = turn.text(1), id = turn.text(2);
    const int count = turn.count(3);
    const JsonValue &store = turn.table("json/spboss_shop.json"), &good = store[level][id];
    const JsonValue bought = turn.state["spboss"]["shop"]["list"];
    Turn::require(!good.isNull(), "没有这件商品");
    // What was spent is worked out from the purchases: three of a good that costs 20 add 60,
    // whichever tier it is in.
    std::int64_t spent = 0;
    for (const auto& [tier, goods] : store.members())
        for (const auto& [key, other] : goods.members())
            spent += other["cost"].asInt64() * Turn::bounded(bought[tier][key]);
    // The first tier is open from the start; a higher one asks for the total set in the
    // configuration.
    Turn::require(level == "1" || spent >= configOf(turn, "unsteady_shop_lv" + level).asAmount(),
                  "此物品尚未解锁");
    // The limit covers earlier purchases too: with a max of 5 and 3 bought, 2 more are allowed.
    // endBossEvent removes the shop's list, so both sums begin anew with the next event.
    Turn::require(Turn::bounded(bought[level][id]) + count <= good["max"].asInt(), "剩余数不足");
    turn.pay("money", good["cost"].asAmount() * count);
    turn.give(good["type"].textView(), JsonValue::object({{good["item_id"].textView(), count}}));
    turn.add({"spboss", "shop", "list", level, id}, count);
    deeds::raise(turn, "bought:spboss", count);
}

void announceBossEvent(Turn& turn, calendar::Span week) {
    const JsonValue window = JsonValue::object({{"expired_time", calendar::datesOf(week)}});
    // The event and its store share the same dates.
    turn.edit({"sp_piaoliu_time"}) = JsonValue::object({{"sp_time", window}, {"spshop_time", window}});
}

void endBossEvent(Turn& turn, calendar::Span ended) {
    if (turn.state["spboss"]["point"].toBool()) {
        // Ranked over the week that ended, and before the points are removed below.
        const int rank = bossRanking(turn, ended).rankOf(turn.uid());
        // Both ends of a bracket belong to it.
        for (const auto& [key, bracket] : turn.table("json/spboss_rank_award.json").members())
            if (rank >= bracket["start_lv"].toInt() && rank <= bracket["end_lv"].toInt())
                sendMail(turn, {.text = "您在特殊漂流中排名第" + std::to_string(rank) + "位。",
                                .award = bracket["award"],
                                .from = Mail::Event});
    }
    // The log and my_boss_id stay, so reports still open can be closed after the week ends. Levels
    // start over, as my_boss is removed.
    for (const char* member : {"point", "my_rank", "shop", "my_boss"}) turn.remove({"spboss", member});
    // The next window is the week that begins where the last one ended.
    announceBossEvent(turn, calendar::Weekly.at(ended.end));
}

const Schedule bossEvents(calendar::Weekly, endBossEvent);
// Gives a new player the current week's window at once, since the schedule only announces one when
// a week ends.
const Routine firstBossEvent(Routine::Creation, [](Turn& turn) {
    if (!turn.state.has("sp_piaoliu_time")) announceBossEvent(turn, calendar::Weekly.at());
});

const Commands superBossCommands = {
    {"spboss.get_spboss_status", tellBosses},
    {"spboss.get_report", tellBosses},
    {"spboss.get_boss_row", tellBosses},
    {"spboss.get_help_boss", listCallsForHelp},
    {"spboss.share_spboss", shareOwnBoss},
    {"spboss.fight_boss", fightSuperBoss},
    {"spboss.get_award", closeReport},
    {"spboss.get_rank", tellBossRanking},
    {"Spboss.shop", [](Turn& turn) { turn.tell("spboss_shop", turn.table("json/spboss_shop.json")); }},
    {"Spboss.buy", buyForSoulStones},
};

const Foe superFoe(MSPBoss::BossFight, [](Turn& turn) {
    return JsonValue::object({{"boss_id", meetSuperBoss(turn)}});
});

}  // namespace

void requireSuperBossEvent(const Turn& turn) {
    Turn::require(calendar::isOpen(turn.state["sp_piaoliu_time"]["sp_time"]), "活动未开启");
}

// Settles first, so that an own boss killed by others or gone by now no longer stands in the way.
// One own boss can be at large at a time.
bool canMeetSuperBoss(Turn& turn) {
    settleBosses(turn);
    return !turn.state["piaoliu"]["spmonster_time"].toBool();
}

std::string meetSuperBoss(Turn& turn) {
    const std::string type = drawBossType(turn);
    // A type not yet beaten has no level stored and starts at 1.
    const int level = std::max(1, Turn::bounded(turn.state["spboss"]["my_boss"][type], HighestBossLevel));
    const std::string id = addBoss(turn, turn.uid(), type, level);
    // The id is set before settling, which takes the time shown for the own boss from it; the log
    // entry keeps the boss in the pool until its report is closed.
    turn.edit({"spboss", "my_boss_id"}) = id;
    turn.edit({"spboss", "fight_log"}).append(id);
    settleBosses(turn);
    return id;
}

}  // namespace standin
