// Guilds by their points in the guards of the day, the week and the season, which is the month.
#include <map>

#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/world/Ranking.h"

namespace standin {

using namespace calendar;
using namespace guilds;

namespace {

// The month's number is part of the id, so a new month begins a new board. The same id names the
// period in periods() and goes to the client as "redis_id" in seasons().
std::string seasonId() { return "season_" + std::to_string(Monthly.numberAt()); }

// Scores a guild by its other members' points. The player's own are added on top, to their guild
// alone. A guild without members still gets a place, with an empty list to sum.
Ranking rankingOf(const Turn& turn, Span period) {
    std::map<std::string, std::vector<Other>> members;
    for (Other& other : others::all(turn)) members[other.guild].push_back(std::move(other));
    std::vector<Ranking::Place> places;
    for (const std::string& id : allIds(turn))
        places.push_back({id, guardPointsOf(members[id], period) +
                                  (id == ownId(turn) ? ownGuardPoints(turn, period) : 0)});
    return Ranking(std::move(places));
}

// These keys are what tellRanks() accepts, so an earlier season's id is refused.
std::map<std::string, Span> periods() {
    return {{"day", Daily.at()}, {"week", Weekly.at()}, {seasonId(), Monthly.at()}};
}

void tellRanks(Turn& turn) {
    constexpr int Top = 20, Around = 5;
    const std::string scope = turn.text(1), period = turn.text(2);
    Turn::require(periods().contains(period), "没有这个排行榜");
    const Ranking ranking = rankingOf(turn, periods()[period]);
    const int rank = ranking.rankOf(ownId(turn));
    // Ranks count from 1 here but from 0 at the client: rank 1 is told as 0, and no rank as null.
    turn.tell("my_clan_rank" + period, rank > 0 ? JsonValue(rank - 1) : JsonValue());
    tellOwn(turn);
    if (scope == "only_my") return;
    std::vector<std::string> ids;
    for (const Ranking::Place& place : scope == "my" ? ranking.around(ownId(turn), Around) : ranking.top(Top))
        ids.push_back(place.id);
    turn.tell((scope == "my" ? "my_clan_ranklist_" : "clan_rank_") + period, JsonValue::listOf(ids));
    introduce(turn, ids);
}

// Works on the span that ended, not on the current month, whose points have started anew. Players
// without points in it get no mail.
void closeSeason(Turn& turn, Span season) {
    if (ownGuardPoints(turn, season) == 0) return;
    const JsonValue& terms = guilds::termsOf(turn)["season"];
    const int rank = rankingOf(turn, season).rankOf(ownId(turn));
    mailAward(turn, "guild_mail_season", rank,
              terms["award"][Ranking::bracketOf(rank, terms["startrank"], terms["endrank"])]);
}

const Schedule guardSeasons(Monthly, closeSeason);
const Commands rankCommands = {{"Clan.clan_rank", tellRanks}};

}  // namespace

JsonValue guilds::standings(const Turn& turn) {
    JsonValue all;
    for (const auto& [name, period] : periods()) {
        const Ranking ranking = rankingOf(turn, period);
        for (const Ranking::Place& place : ranking.all()) {
            // The three periods gather in one record per guild, each adding a score under its own
            // name and a rank counted from 0.
            all.edit(place.id).set(name, place.score);
            all.edit(place.id).set("my_clan_rank" + name, place.rank - 1);
        }
    }
    return all;
}

JsonValue guilds::seasons(const Turn& turn) {
    JsonValue season = termsOf(turn)["season"];
    season.set("redis_id", seasonId());
    season.set("expired_time", datesOf(Monthly.at()));
    return JsonValue::object({{"guard", season}});
}

}  // namespace standin
