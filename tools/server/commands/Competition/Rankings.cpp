// The server's best lineups, stages and heroes. Each list has the group "all", its top, and "my", the stretch
// in which the player is the fifth.
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Competition/Ladder.h"
#include "tools/server/commands/Heroes/Heroes.h"
#include "tools/server/world/Ranking.h"

namespace standin {

namespace {

constexpr int RowsOfTop = 20, RowsAroundPlayer = 10;

// Tells the player's rank under this name, and introduces those who are shown.
std::vector<Ranking::Place> shownPlaces(Turn& turn, const Ranking& ranking, const char* ownRank) {
    // The callers append this word to the names under which they tell their lists, so nothing but
    // the two groups may pass.
    turn.require(turn.text(1) == "all" || turn.text(1) == "my", "排行榜不存在");
    const bool isTop = turn.text(1) == "all";
    // Rank 50 shows 46 to 55, which makes the player the fifth. Rank 3 would start at -1 and shows
    // 1 to 10 instead, so there the player stands higher in the stretch.
    const int rank = ranking.rankOf(turn.uid()), first = isTop ? 1 : std::max(rank - 4, 1);
    std::vector<Ranking::Place> places;
    for (const Ranking::Place& place : ranking.all())
        if (place.rank >= first && place.rank < first + (isTop ? RowsOfTop : RowsAroundPlayer))
            places.push_back(place);
    // Introduces just the chosen rows, not everybody who was ranked.
    for (const Ranking::Place& place : places) others::introduce(turn, place.id);
    turn.tell(ownRank, rank);
    return places;
}

void tellLineupRanking(Turn& turn) {
    const auto strengthOfTeam = [&](int team) {
        return turn.state["samurai"]["lineup"][std::to_string(team)]["strength"].asInt();
    };
    // The player competes with the strongest of their lineups. The comparison is strict, so among
    // equals the lowest number stays, and the same number then picks the team that is shown.
    int best = 1;
    for (int team = 2; team <= TeamCount; ++team)
        best = strengthOfTeam(team) > strengthOfTeam(best) ? team : best;
    const Ranking ranking = Ranking::ofPlayers(
        turn, strengthOfTeam(best), [&](const Other& other) { return others::strengthOf(turn, other); });
    JsonValue order, lineups;
    for (const Ranking::Place& place : shownPlaces(turn, ranking, "my_lineup_rank")) {
        // The player's own row is built from the state, with its real leader slot; the others'
        // lineups are computed and have the leader first.
        JsonValue team = place.id == turn.uid()
                             ? ownTeamOf(turn, best)
                             : teamOfHeroes(others::lineupOf(turn, others::of(turn, place.id)));
        // Wraps the plain slot map, so that "lineup" holds the map as "list" beside the strength
        // by which the row was ranked.
        team.set("lineup", JsonValue::object({{"list", team["lineup"]}, {"strength", place.score}}));
        lineups.set(place.id, team);
        order.append(place.id);
    }
    // The records are keyed by player and don't say who comes first, so the order is told as a
    // list of its own.
    turn.tell("lineup_rank_list" + turn.text(1), order);
    turn.tell("samurai_rank_list", lineups);
}

// Progress is the stage's sequence number, followed by its stars.
void tellStageRanking(Turn& turn) {
    // The stage outweighs the stars: stage 12 with 3 stars gives 123, and stage 13 with 1 star
    // gives 131. This works as long as stars stay below 10. An unknown stage or one without stars
    // counts as 0.
    const auto progressAt = [&](std::string_view stage, int stars) {
        const int sequence = turn.table("json/guanka_stages.json")[stage]["sequence"].toInt();
        return sequence > 0 && stars > 0 ? std::int64_t{sequence} * 10 + stars : 0;
    };
    std::int64_t own = 0;
    // Looks through all stage records for the furthest one, since they needn't be stored in
    // sequence; stars are held to 3.
    for (const auto& [stage, record] : turn.state["guanka"].members())
        own = std::max(own, progressAt(stage, Turn::bounded(record["star"], 3)));
    const Ranking ranking = Ranking::ofPlayers(turn, own, [&](const Other& other) {
        // The others' stars come from their zeal: below 34 gives one, from 34 two, and from 68
        // three.
        return progressAt(others::stageOf(turn, other), 1 + other.zeal / 34);
    });
    JsonValue order, progress;
    for (const Ranking::Place& place : shownPlaces(turn, ranking, "my_guanka_rank")) {
        // A score of 0 means no progress and is sent as an empty text instead of a number.
        progress.set(place.id, place.score > 0 ? std::to_string(place.score) : "");
        order.append(place.id);
    }
    turn.tell("guanka_rank_list_repair" + turn.text(1), order);
    turn.tell("guanka_rank_list" + turn.text(1), progress);
}

// By their keys.
JsonValue heroesOfPlayer(const Turn& turn, const std::string& uid) {
    // The player's whole collection counts, but of another player only the lineup is known. Its
    // heroes get the keys "rival_1", "rival_2" and so on by position; the hero ranking sends these
    // keys, and tellHeroInfo finds the same hero by them again.
    if (uid == turn.uid()) return turn.state["samurai"]["samurai"];
    JsonValue heroes;
    for (const JsonValue& hero : others::lineupOf(turn, others::of(turn, uid)).items())
        heroes.set("rival_" + std::to_string(heroes.size() + 1), hero);
    return heroes;
}

std::pair<std::string, JsonValue> bestHeroOf(const Turn& turn, const std::string& uid) {
    std::pair<std::string, JsonValue> best;
    // Starts from a missing hero of strength 0, so a player without a stronger one gets an empty
    // key and a null record. Among equals the first stays.
    for (const auto& [key, hero] : heroesOfPlayer(turn, uid).members())
        if (hero["strength"].asInt() > best.second["strength"].asInt()) best = {std::string(key), hero};
    return best;
}

// Each player takes part with one hero.
void tellHeroRanking(Turn& turn) {
    const auto strengthOf = [&](const std::string& uid) {
        return bestHeroOf(turn, uid).second["strength"].asInt();
    };
    const Ranking ranking = Ranking::ofPlayers(turn, strengthOf(turn.uid()),
                                               [&](const Other& other) { return strengthOf(other.uid); });
    JsonValue order, heroes;
    for (const Ranking::Place& place : shownPlaces(turn, ranking, "my_samurai_rank")) {
        const auto [key, hero] = bestHeroOf(turn, place.id);
        // Only what a row shows is sent; the full record comes from tellHeroInfo on request.
        for (const char* name : {"sid", "level", "strength"})
            heroes.edit(place.id).edit("samurai").edit(key).set(name, hero[name]);
        // Player and hero key go together, because the details are later asked for by both.
        order.append(place.id + "|" + key);
    }
    turn.tell("samurai_rank_list" + turn.text(1), order);
    turn.tell("samurai_list", heroes);
}

void tellHeroInfo(Turn& turn) {
    const std::string uid = turn.text(1), key = turn.text(2);
    JsonValue hero = heroesOfPlayer(turn, uid)[key], info;
    // A key that no longer fits, for instance after the hero has gone, ends the command here,
    // before anything is assembled.
    turn.require(!hero.isNull(), "武将不存在");
    if (uid == turn.uid()) {
        // A hero of the player's only names the pieces by key, so the records are fetched from the
        // state; empty slots are passed over.
        for (const auto& [slot, piece] : hero["equip"].members())
            if (!piece.textView().empty())
                info.edit("equip").set(piece.textView(), turn.state["equip"]["equip_list"][piece.textView()]);
        // Here the link runs the other way: a spirit names the hero who wears it, so the whole
        // list has to be searched.
        for (const auto& [spiritKey, spirit] : turn.state["spirit"]["list"].members())
            if (spirit["equip"].textView() == key) info.edit("spirit").edit("list").set(spiritKey, spirit);
    }
    // A hero that carries whole records under "pieces" is brought into the same shape as the
    // player's own: each slot refers to a key such as "piece_1", and the record stands under that
    // key in the answer.
    for (const auto& [slot, piece] : hero["pieces"].members()) {
        hero.edit("equip").set(slot, "piece_" + std::string(slot));
        info.edit("equip").set("piece_" + std::string(slot), piece);
    }
    // The records now stand beside the hero, so the copy inside is dropped before the hero is
    // added to the answer.
    hero.remove("pieces");
    info.edit("samurai").set(key, hero);
    turn.tell(uid, info);
}

const Commands rankingCommands = {
    {"Zerizur.get_lineup_rank", tellLineupRanking},
    {"Guanka.get_guanka_rank", tellStageRanking},
    {"Zerizur.get_samurai_rank", tellHeroRanking},
    {"Zerizur.get_samurai_info", tellHeroInfo},
};

}  // namespace

}  // namespace standin
