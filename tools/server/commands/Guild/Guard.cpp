// The guard: twice a day all guilds fight one boss after another, and are ranked by their damage. What the
// player did lies under "guild_guards" in `kept`, by guard; what the others did follows from the clock.
#include <algorithm>

#include "Classes/ModuleBase/Module.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/fights/Fights.h"
#include "tools/server/world/Mail.h"
#include "tools/server/world/Ranking.h"

namespace standin {

using namespace calendar;
using namespace guilds;

namespace {

constexpr int BossSleeps = 100438;
// The first caps what another player scores in one watch. The second turns such points into kills,
// as the others fight no real battles.
constexpr int MostOfAnother = 1200, PointsPerKill = 150;
constexpr std::string_view RankingOf = "ranking_";  // A guard's "list_id" is not its id.
constexpr Guard Bosses{Battle_Pattern::GuildDefend, "guild_guard"};

// One window of one day.
struct Watch {
    Time midnight = 0;
    int slot = 0;

    // Reads back what id() writes: midnight 1767225600 with slot 1 is "17672256002", and the last
    // digit less one is the slot. Text that is no number yields 0 and is refused.
    static Watch named(std::string_view id) {
        const Time number = std::strtoll(std::string(id.substr(0, 11)).c_str(), nullptr, 10);
        Turn::require(number > 0 && (number % 10 == 1 || number % 10 == 2), "没有这场守卫战");
        return {number / 10, static_cast<int>(number % 10) - 1};
    }
    // Empty outside both windows, which callBoss takes as a refusal.
    static std::optional<Watch> running() {
        for (const int slot : {0, 1})
            if (GuardWindows[slot].isOpen()) return Watch{Midnights.at().begin, slot};
        return {};
    }
    std::string id() const { return std::to_string(midnight * 10 + slot + 1); }
    // Counted from midnight, the next window is the one of this day.
    Span span() const { return GuardWindows[slot].at(midnight, 1); }
    const JsonValue& row(const Turn& turn) const {
        return turn.row("json/guard.json", std::to_string(dateOf(midnight).weekday));
    }
    // A watch still to come scores nothing, so tomorrow's can be listed already.
    std::int64_t pointsOf(const Other& other) const {
        return Turn::now() < span().begin ? 0 : other.effort("guild guard", span(), MostOfAnother);
    }
    // Null until checkBoss has stored a result; closeWatch takes that as not having fought.
    const JsonValue& own(const Turn& turn) const { return turn.kept["guild_guards"][id()]; }

    Ranking ranking(const Turn& turn) const {
        // The player isn't among the others, so the own points start the sum of the own guild.
        // Guilds without points still get a place with 0, and sums under an id that allIds doesn't
        // list drop out.
        JsonValue points = JsonValue::object({{ownId(turn), Turn::bounded(own(turn)["gp"])}});
        for (const Other& other : others::all(turn)) Turn::addTo(points.edit(other.guild), pointsOf(other));
        std::vector<Ranking::Place> places;
        for (const std::string& id : allIds(turn)) places.push_back({id, points[id].asInt64()});
        return Ranking(std::move(places));
    }
    // The own guild's entry of "guard_list".
    JsonValue result(const Turn& turn, const std::vector<Other>& members) const {
        // The player's kills are counted in fights, the others' estimated for each member alone:
        // 440 points make 2 kills, but two members with 140 each make none.
        std::int64_t points = Turn::bounded(own(turn)["gp"]), kills = Turn::bounded(own(turn)["kills"]);
        for (const Other& member : members)
            points += pointsOf(member), kills += pointsOf(member) / PointsPerKill;
        return JsonValue::object(
            {{"list_id", std::string(RankingOf) + id()}, {"gp", points}, {"fight_num", kills}});
    }
    JsonValue result(const Turn& turn) const { return result(turn, others::membersOf(turn, ownId(turn))); }
};

void tellRanking(Turn& turn, const Watch& watch) {
    const Ranking ranking = watch.ranking(turn);
    // The client counts ranks from 0, so the first place is told as 0.
    for (const Ranking::Place& place : ranking.all())
        turn.told.edit("clan_guard_list")
            .set(place.id, JsonValue::object({{"rank", place.rank - 1}, {"gp_total", place.score}}));
}

void tellBattleScore(Turn& turn, const Watch& watch) {
    turn.told.edit("clan_guard_log").set("gp_total", watch.result(turn)["gp"]);
    tellRanking(turn, watch);
}

// The boss sleeps while a script says so, with "guard_sleeps" in `kept`.
void callBoss(Turn& turn) {
    requireJob(turn);
    requireSeasoned(turn, turn.uid());
    const std::optional<Watch> watch = Watch::running();
    Turn::require(watch.has_value(), "现在不是守卫战的时间");
    Turn::require(!turn.kept["guard_sleeps"].toBool(), "BOSS睡着了，要摸醒它吗？", BossSleeps);
    // A fight left from another watch is replaced by a bare entry, so its damage, kills and defeat
    // don't carry over. This must come before hasLost below, which decides the price.
    if (turn.kept[Bosses.name]["watch"].asText() != watch->id())
        turn.kept.set(Bosses.name, JsonValue::object({{"watch", watch->id()}}));

    // After a defeat the next call has its own price. It is paid before the fight is called, while
    // the defeat can still be seen.
    turn.pay("bp", configOf(turn, Bosses.hasLost(turn) ? "all_002" : "all_008").toInt());
    turn.edit({"player", "clan", "guard_attack_time"}) = Turn::now();
    const JsonValue& group = watch->row(turn)[watch->slot == 0 ? "monster_am" : "monster_pm"];
    Bosses.callBoss(turn,
                    JsonValue::object({{"group", group}, {"max_round", 10}, {"growth", 1}, {"step", 25}}),
                    corpsOf(turn, guildTeam));
    tellBattleScore(turn, *watch);
}

// A fight that began in time counts, also when the window has closed over it.
void checkBoss(Turn& turn) {
    // The check must come first: damage and kills are read from what it leaves in `kept`.
    Bosses.check(turn, turn.argument(1));
    const JsonValue fights = turn.kept[Bosses.name];
    const Watch watch = Watch::named(fights["watch"].textView());
    // Worked out from the damage of the whole watch, not of the last fight: 90500 with a divisor
    // of 1000 is 90. A missing divisor counts as 1.
    const int points =
        Turn::bounded(fights["damage"]) / std::max(watch.row(turn)["combo_divisor"].asInt(), 1);
    // The points are a running total, so the gain alone is credited: 140 after 90 adds 50. This
    // must happen before the stored "gp" is overwritten.
    credit(turn, turn.uid(), points - Turn::bounded(watch.own(turn)["gp"]));
    turn.kept.edit("guild_guards")
        .set(watch.id(), JsonValue::object({{"gp", points}, {"kills", Turn::bounded(fights["beaten"])}}));
    tellBattleScore(turn, watch);
}

void tellMembersPoints(Turn& turn) {
    const Watch watch = Watch::named(turn.text(1));
    JsonValue users = JsonValue::object();
    for (const Other& member : others::membersOf(turn, recordOf(turn, turn.text(2))["id"].asText())) {
        users.edit(member.uid).set("gp", watch.pointsOf(member));
        others::introduce(turn, member.uid);
    }
    // The player isn't in membersOf, so the own points are added by hand when the own guild is
    // asked for.
    if (turn.text(2) == ownId(turn)) users.edit(turn.uid()).set("gp", Turn::bounded(watch.own(turn)["gp"]));
    turn.told.edit("clan_detail_log").set("user", users);
    tellOwn(turn);
}

// Awards go to those who fought.
template <int slot>
void closeWatch(Turn& turn, Span ended) {
    if (ownId(turn).empty()) return;
    const Watch watch{Midnights.at(ended.begin).begin, slot};
    // The other members are credited here, once the watch is over. The player's points were
    // credited by checkBoss as they came.
    for (const Other& member : others::membersOf(turn, ownId(turn)))
        credit(turn, member.uid, watch.pointsOf(member));
    const JsonValue result = watch.result(turn), own = watch.own(turn), &row = watch.row(turn);
    const int rank = watch.ranking(turn).rankOf(ownId(turn));
    log(turn, "guild_log_guard", {result["gp"], rank});
    // The guild's result is logged in any case; the mails need a stored result of the player's
    // own.
    if (own.isNull()) return;
    // A rank without an award in the row gives an empty one, and mailAward then sends nothing.
    mailAward(turn, "guild_mail_guard_rank", rank, row["rank_" + std::to_string(rank)]);
    mailAward(turn, "guild_mail_guard_kills", own["kills"], killAwardOf(row, "person", own["kills"].asInt()));
    mailAward(turn, "guild_mail_guard_all", result["fight_num"],
              killAwardOf(row, "clan", result["fight_num"].asInt()));
}

// The function is told the span that ended but not its slot, so each window gets its own instance.
const Schedule watches[] = {{GuardWindows[0], closeWatch<0>, Schedule::FirstAndLast},
                            {GuardWindows[1], closeWatch<1>, Schedule::FirstAndLast}};

const Commands guardCommands = {
    {"Clan.clan_guard", callBoss},
    {"Clan.clan_guard_check", checkBoss},
    {"Clan.get_clan_guard_detail", tellMembersPoints},
    {"Clan.get_clan_guard_list",
     [](Turn& turn) {
         // A bare watch id is refused here; the prefix must go before named can read the number.
         Turn::require(turn.text(1).starts_with(RankingOf), "没有这场守卫战");
         tellRanking(turn, Watch::named(turn.text(1).substr(RankingOf.size())));
         introduce(turn, allIds(turn));
         tellOwn(turn);
     }},
};

const Foe guardFoe(MGuild::GuardFight, [](Turn& turn) {
    enlistFor(turn, GuardWindows[GuardWindows[0].isOpen() ? 0 : 1]);
    return JsonValue::object();
});

}  // namespace

namespace guilds {

JsonValue guardCalendar() {
    // Cuts the clock out of a full date: the first size, 10 characters and the terminator, also
    // skips the separator, and the second less one is the 5 characters of "19:00".
    const auto clockOf = [](Time time) {
        return textOf(time).substr(std::size("2026-01-09"), std::size("19:00") - 1);
    };
    JsonValue hours;
    for (const Timetable& window : GuardWindows)
        hours.append(JsonValue::list({clockOf(window.at().begin), clockOf(window.at().end)}));
    return JsonValue::object({{"expired_time", JsonValue::list({"2015-1-1", "2037-12-31"})},
                              {"cycle_week", JsonValue::list({1, 2, 3, 4, 5, 6, 7})},
                              {"hours", hours}});
}

JsonValue guardsAroundToday(const Turn& turn) {
    // Fetched once and handed to all six results, which would otherwise look the members up each
    // time.
    const std::vector<Other> members = others::membersOf(turn, ownId(turn));
    JsonValue guards;
    for (const int offset : {-1, 0, 1})
        for (const int slot : {0, 1}) {
            const Watch watch{Midnights.at(Turn::now(), offset).begin, slot};
            guards.set(watch.id(), watch.result(turn, members));
        }
    return guards;
}

std::int64_t guardPointsOf(const std::vector<Other>& members, Span period) {
    std::int64_t points = 0;
    for (Time midnight = Midnights.at(period.begin).begin; midnight <= Turn::now(); midnight += day)
        for (const int slot : {0, 1}) {
            const Span span = Watch{midnight, slot}.span();
            // A watch belongs to the period in which it ends, as in ownGuardPoints, so the two
            // sums cover the same watches. One that hasn't begun is skipped.
            if (!period.contains(span.end) || Turn::now() < span.begin) continue;
            for (const Other& member : members) points += member.effort("guild guard", span, MostOfAnother);
        }
    return points;
}

// Adds up the stored results by the time in their ids, so the keys of "guild_guards" must stay
// readable by Watch::named.
std::int64_t ownGuardPoints(const Turn& turn, Span period) {
    std::int64_t points = 0;
    for (const auto& [id, own] : turn.kept["guild_guards"].members())
        if (period.contains(Watch::named(id).span().end)) points += Turn::bounded(own["gp"]);
    return points;
}

JsonValue killAwardOf(const JsonValue& row, const std::string& kind, int kills) {
    JsonValue award;
    // The awards of all steps reached are merged, not just the highest: with steps at 5, 10 and
    // 20, twelve kills bring those of 5 and 10. Below the first step the award stays empty.
    for (const JsonValue& count : row[kind + "_kill_num"].items())
        if (count.toInt() <= kills) Module::mergeData(award, row[kind + "_kill_award_" + count.toText()]);
    return award;
}

// Callers needn't check whether anything was won, as an empty award sends no mail.
void mailAward(Turn& turn, const char* key, const JsonValue& value, const JsonValue& award) {
    if (!award.empty())
        sendMail(turn,
                 {.text = key, .values = JsonValue::list({value}), .award = award, .from = Mail::Guild});
}

}  // namespace guilds

}  // namespace standin
