/*
 * Answers questions about any guild from the records kept in GuildState, and asks the server for
 * rankings and the store. The getters read what is held at that moment; getRank() and
 * requestStoreInfo() have to be called for fresh data. Facts about single players, such as
 * strength or last visit, come from OtherPlayers, not from the guild's record. Places count from
 * 0, with -1 for none.
 */
#include "Classes/Modules/Guild/Model/GuildDirectory.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/Model/GuildGuarding.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"

namespace {

// 0 is the first place, so a missing one can't be told as 0 and becomes -1.
int placeFrom(const JsonValue& told) { return told.isInt() ? told.asInt() : -1; }

}  // namespace

const JsonValue& GuildDirectory::record(Id guild) { return GuildState::player().guilds[guild]; }

std::string GuildDirectory::chairmanOfGuild(Id guild) {
    // The first member with the chairman's job is taken. A record without members leaves the
    // answer empty.
    for (const auto& [uid, member] : record(guild)["user"].members())
        if (member["job"].asInt() == Chairman) return std::string(uid);
    return {};
}

std::string GuildDirectory::managerOfGuild(Id guild) {
    std::string hero = record(guild)["icon"].asText();
    if (hero.empty()) hero = OtherPlayers::leaderOfUID(chairmanOfGuild(guild));
    return hero.empty() ? "card_4101" : hero;  // A list of guilds needn't tell who is in them.
}

int GuildDirectory::rankOfGuild(Id guild) { return placeFrom(record(guild)["my_clan_rankweek"]); }

bool GuildDirectory::hasApply(Id guild) { return MPlayerData::hasApplyGuild(guild); }

const GuildDirectory::Ids& GuildDirectory::foundGuilds() { return GuildState::player().found; }

int GuildDirectory::strengthOfMember(Id uid) { return OtherPlayers::strengthOfUID(uid); }

long GuildDirectory::lastVisitOfMember(Id uid) {
    // The player counts as here right now, whatever the record says, and so leads the list by
    // activity.
    return uid == MPlayerData::UID() ? ServerClock::nowTime() : OtherPlayers::lastVisitOfUID(uid);
}

GuildDirectory::Ids GuildDirectory::inOrder(const Ids& uids, Id guild, int order) {
    // Keys are sorted upwards, so figures are negated to put the largest first: strengths 900 and
    // 1200 give -900 and -1200, and 1200 leads. By role, the second part of the key settles equal
    // jobs by the earlier time of joining. A job outside the known range gets Member + 1 and goes
    // to the end, and an unknown order is treated as ByRole.
    return GuildState::sorted(uids, [&](Id uid) -> std::pair<long, long> {
        if (order == ByStrength) return {-long{strengthOfMember(uid)}, 0};
        if (order == ByPoints) return {-GPOfMemberOfGuild(guild, uid), 0};
        if (order == ByActivity) return {-lastVisitOfMember(uid), 0};
        const int job = roleOfMemberOfGuild(guild, uid);
        return {job >= Chairman && job <= Member ? job : Member + 1, timeOfJoinOfGuild(guild, uid)};
    });
}

GuildDirectory::Ids GuildDirectory::membersOfGuild(Id guild, int order) {
    return inOrder(GuildState::idsOf(record(guild)["user"]), guild, order);
}

std::string GuildDirectory::nameOfOrder(int order) {
    // The names stand in the sequence of Order, one for each value; an order outside it gets the
    // name of ByRole.
    constexpr const char* Names[] = {"默认", "战斗力", "战点", "活跃度"};
    return MLanguage::getString(Names[order >= 0 && order < ORDER_COUNT ? order : ByRole]);
}

// The word becomes part of the keys under which rankings are held and is sent with the request, so
// both sides must use the same one. A season is named by its id.
std::string GuildDirectory::typeOfRank(Rank period) {
    return period == Day ? "day" : period == Week ? "week" : GuildGuarding::guardSeasonId();
}

GuildDirectory::Ranking GuildDirectory::ranking(Rank period, Stretch stretch) {
    Ranking found;
    const bool isTop = stretch == Stretch::Top;
    // Without a place of our own there are no neighbours to list, so the ranking stays empty.
    if (!isTop && rank(period) < 0) return found;
    const std::string list = (isTop ? "clan_rank_" : "my_clan_ranklist_") + typeOfRank(period);
    for (const JsonValue& id : GuildState::member().ranks[list].items()) found.guilds.push_back(id.toText());
    // The list around us doesn't tell where it begins, so that is counted back from our own place:
    // at place 12 and as the third entry, index 2, the list begins at 10. The top list keeps its
    // 0.
    const auto own = std::ranges::find(found.guilds, guildId());
    if (!isTop && own != found.guilds.end())
        found.begin = rank(period) - static_cast<int>(own - found.guilds.begin());
    return found;
}

int GuildDirectory::rank(Rank period) {
    return placeFrom(GuildState::member().ranks["my_clan_rank" + typeOfRank(period)]);
}

void GuildDirectory::getRank(Rank period, Stretch stretch, ForView<> done) {
    GuildState::askFor(done, {"Clan.clan_rank", stretch == Stretch::Top ? "all" : "my", typeOfRank(period)});
}

std::vector<GuildDirectory::Exchange> GuildDirectory::exchanges() {
    const JsonValue& offers = GuildState::player().offers;
    std::vector<Exchange> listed;
    for (Id key :
         GuildState::sorted(GuildState::idsOf(offers), [&](Id id) { return offers[id]["order"].asInt(); })) {
        const JsonValue& offer = offers[key];
        // Any type but "card" is taken for an item.
        const int kind = offer["type"].textView() == "card" ? Element::Card : Element::Item;
        // The offer's own "id" is what startChange() expects, and not the key it is stored under.
        // The goods are listed as a single piece; the number wanted is sent with the purchase.
        listed.push_back({offer["id"].toText(),
                          {.type = kind, .id = offer["exchange"].asText(), .count = 1},
                          offer["guild_point"].toAmount()});
    }
    return listed;
}

void GuildDirectory::requestStoreInfo(ForView<> done) { GuildState::askFor(done, {"Clan.shop"}); }

void GuildDirectory::startChange(Id exchange, int count, ForView<> done) {
    GuildState::askFor(done, {"Clan.buy", exchange, count});
}
