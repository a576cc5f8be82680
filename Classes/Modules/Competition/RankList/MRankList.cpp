/*
 * Fetches rankings from the server, turns each reply into rows and keeps them per kind and group
 * until logout. requestInfo records the chosen pair before it asks, and rows() reads whichever
 * pair is chosen now, so a late answer lands under its own pair without replacing the list on
 * show. Full details of single heroes are cached separately under their owner's uid.
 */
#include "Classes/Modules/Competition/RankList/MRankList.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "engine/core/Text.h"

namespace {

// Each slot of the lineup names a key, which is looked up among the owner's heroes to get the sid.
// Five entries are pushed whatever the slots hold, so index 0 stands for slot "1".
RankRow lineupRow(const std::string& uid, const std::string&, const JsonValue& data) {
    const JsonValue& owner = data["samurai_rank_list"][uid];
    RankRow row{.uid = uid, .strength = owner["lineup"]["strength"].asInt()};
    for (const char* slot : {"1", "2", "3", "4", "5"})
        row.heroes.push_back(owner["samurai"][owner["lineup"]["list"][slot].textView()]["sid"].asText());
    return row;
}

// The progress is the stage's sequence number, then one digit for its stars.
RankRow stageRow(const std::string& uid, const std::string& group, const JsonValue& data) {
    // A progress of "1203" splits into sequence "120" and 3 stars. Without any progress the row
    // has only its uid, and the empty sequence marks that no stage was won.
    const std::string progress = data["guanka_rank_list" + group][uid].toText();
    if (progress.empty()) return {.uid = uid};
    const std::size_t last = progress.size() - 1;
    return {
        .uid = uid, .stageSequence = progress.substr(0, last), .stars = leadingInt(progress.substr(last))};
}

// The entry is "uid|key".
RankRow heroRow(const std::string& entry, const std::string&, const JsonValue& data) {
    // "12|7" gives uid "12" and key "7". Without a bar the whole entry becomes the uid and the key
    // stays empty.
    const std::size_t bar = entry.find('|');
    const std::string uid = entry.substr(0, bar), key = bar == entry.npos ? "" : entry.substr(bar + 1);
    const JsonValue& hero = data["samurai_list"][uid]["samurai"][key];
    return {.uid = uid,
            .strength = hero["strength"].asInt(),
            .heroes = {hero["sid"].asText()},
            .heroKey = key,
            .heroLevel = hero["level"].asInt()};
}

struct RankSource {
    const char *command, *order, *ownRank;  // The name of the order ends with the group.
    RankRow (*rowOf)(const std::string& entry, const std::string& group, const JsonValue& data);
};
// Indexed by Kind, so the order here must follow that enum.
constexpr RankSource RankSources[] = {
    {"Zerizur.get_lineup_rank", "lineup_rank_list", "my_lineup_rank", lineupRow},
    {"Guanka.get_guanka_rank", "guanka_rank_list_repair", "my_guanka_rank", stageRow},
    {"Zerizur.get_samurai_rank", "samurai_rank_list", "my_samurai_rank", heroRow},
};
// Indexed by Group. The name is both the argument of the request and the ending of the keys in the
// reply.
constexpr const char* GroupNames[] = {"all", "my"};

}  // namespace

MRankList* MRankList::instance() { return Session::manager<MRankList>(); }

const MRankList::Rows& MRankList::rows() {
    // Lets the method return a reference even while the chosen list has not come.
    static const Rows none;
    const std::optional<Rows>& list = instance()->m_player.lists[typeOfRank()][typeOfGroup()];
    return list ? *list : none;
}

// Ranks are counted up from the first entry rather than read from it. For the group My, an own
// rank of 10 starts the count at 6, which puts 10 on the fifth row; an own rank of 3 would start
// at -1 and is raised to 1.
MRankList::Rows MRankList::rowsOf(Kind kind, Group group, const JsonValue& data) {
    const RankSource& source = RankSources[kind];
    const std::string name = GroupNames[group];
    // The player's own row is the fifth, unless they are among the first five.
    int rank = group == All ? 1 : std::max(data[source.ownRank].asInt() - 4, 1);
    Rows rows;
    for (const JsonValue& entry : data[source.order + name].items())
        rows.emplace_back(source.rowOf(entry.toText(), name, data)).rank = rank++;
    return rows;
}

void MRankList::requestInfo(Kind kind, Group group, ForView<> ready) {
    Player& player = instance()->m_player;
    player.kind = kind;
    player.group = group;
    // The choice is already recorded here, so a cached list still becomes the one that rows()
    // returns.
    if (player.lists[kind][group]) return ready();
    MNetwork::request({RankSources[kind].command, GroupNames[group]},
                      {.answered = [=](const JsonValue& reply) {
                          // Without data nobody has said who is listed: the next look asks again.
                          if (const JsonValue& data = reply["data"]; !data.empty())
                              instance()->m_player.lists[kind][group] = rowsOf(kind, group, data);
                          ready();
                      }});
}

void MRankList::requestHeroInfo(const std::string& uid, const std::string& key, ForView<JsonValue> known) {
    // The cache is kept by owner but checked by key, so another hero of the same owner is
    // requested unless the stored entry has it too.
    if (const JsonValue& info = instance()->m_player.heroInfos[uid]; info["samurai"].has(key))
        return known(info);
    MNetwork::request({"Zerizur.get_samurai_info", uid, key}, {.answered = [=](const JsonValue& reply) {
                          // A reply without this hero is neither stored nor passed on, so `known`
                          // does not run and a later call asks again.
                          if (!reply["data"][uid]["samurai"].has(key)) return;
                          instance()->m_player.heroInfos.set(uid, reply["data"][uid]);
                          known(reply["data"][uid]);
                      }});
}
