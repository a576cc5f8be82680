/*
 * Sends the guild's requests and merges their answers into one shared store, from which the other
 * parts read. ask() lets merge() sort an answer's data into what belongs to the player and what
 * ends with the membership, and calls back afterwards, so a callback sees the new state. Reading
 * goes through member(), which gives an empty membership while the stored one is for another
 * guild.
 */
#include "Classes/Modules/Guild/Model/GuildState.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Members and applications come whole.
void mergeGuild(JsonValue& guild, const JsonValue& news) {
    // Removed first, or the update could keep members who have left and applications that are
    // settled.
    for (const char* list : {"user", "request"})
        if (news.has(list)) guild.remove(list);
    Module::updateData(guild, news);
}

}  // namespace

const GuildState::Membership& GuildState::member() {
    static const Membership none;
    return player().member.id == MPlayerData::myGuildId() ? player().member : none;
}

void GuildState::ask(const MNetwork::Command& command, std::function<void(const JsonValue&)> answered,
                     std::function<void()> ended) {
    const auto take = [answered = std::move(answered)](const JsonValue& reply) {
        get().merge(reply["data"]);
        if (answered) answered(reply["data"]);
    };
    MNetwork::request(command, {.answered = take, .ended = std::move(ended)});
}

void GuildState::askFor(ForView<> done, const MNetwork::Command& command) {
    ask(command, [done](const JsonValue&) { done(); });
}

std::vector<std::string> GuildState::idsOf(const JsonValue& object) {
    std::vector<std::string> ids;
    for (const auto& [id, value] : object.members())
        if (!value.isNull()) ids.emplace_back(id);
    return ids;
}

void GuildState::merge(const JsonValue& data) {
    Membership& member = m_player.member;
    // Comes before the rest, so that nothing of the former guild mixes with the new one's data.
    if (member.id != MPlayerData::myGuildId()) member = {.id = MPlayerData::myGuildId()};

    for (const auto& [id, news] : data["clanlist"].members()) mergeGuild(m_player.guilds.edit(id), news);
    if (data.has("clan")) mergeOwn(data["clan"]);
    for (const auto& [id, news] : data["search_clan"].members()) mergeGuild(m_player.guilds.edit(id), news);
    if (data.has("search_clan")) m_player.found = idsOf(data["search_clan"]);

    // These are replaced whole, not merged; a reply without one leaves it as it was.
    const std::pair<const char*, JsonValue*> replaced[] = {{"clan_activity", &m_player.seasons},
                                                           {"clan_shop", &m_player.offers},
                                                           {"clan_guard_list", &member.guardGuilds},
                                                           {"clan_detail_log", &member.guardMembers},
                                                           {"battle_linup", &member.defender}};
    for (const auto& [name, known] : replaced)
        if (data.has(name)) *known = data[name];
    for (const auto& [name, value] : data.members())
        if (name.starts_with("clan_rank_") || name.starts_with("my_clan_rank")) member.ranks.set(name, value);
    Module::mergeMember(member.war, data, "clan_battle_data");
}

void GuildState::mergeOwn(JsonValue news) {
    Membership& member = m_player.member;
    // The calendar doesn't hang on a guild, so it is taken before the return for players without
    // one.
    Module::mergeMember(m_player.guardCalendar, news, "clan_guard_time");
    if (member.id.empty()) return;
    // A null clears what is known of the guild but keeps its id.
    if (news.isNull()) {
        member = {.id = member.id};
        return;
    }
    for (const auto& [id, message] : news["message_list"].members()) mergeMessage(std::string(id), message);
    // Messages have their own store, and would otherwise be kept again in both guild records
    // below.
    news.remove("message_list");
    mergeGuild(member.guild, news);
    mergeGuild(m_player.guilds.edit(member.id), news);
}

void GuildState::mergeMessage(const std::string& id, const JsonValue& news) {
    Membership& member = m_player.member;
    JsonValue& message = member.messages[id];
    // Taken off its old board first, since the update may change forum_id. If the news is a
    // deletion, no thread keeps the id.
    if (!message.isNull()) member.threads[message["forum_id"].asText()].erase(id);
    Module::updateData(message, news);
    if (news.isObject())
        member.threads[message["forum_id"].asText()].insert(id);
    else
        member.messages.erase(id);
}
