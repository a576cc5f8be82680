/*
 * Answers questions about players by uid, mostly from a list that updateData() fills from server
 * data. For the leader and the server, the player's own uid is answered from the managers of
 * formation, heroes and game server instead. The name lookups build on these and choose between a
 * player's name and a hero's.
 */
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"

namespace {

// An empty text gives way to a translated phrase; a text that the player wrote is brought onto one
// line.
std::string textOr(const JsonValue& text, const char* otherwise) {
    return text.textView().empty() ? MLanguage::getString(otherwise) : onOneLine(text.textView());
}

}  // namespace

OtherPlayers* OtherPlayers::instance() { return Session::manager<OtherPlayers>(); }

void OtherPlayers::updateData(const JsonValue& data) {
    // Data without a user list leaves the known players as they are.
    if (data["userlist"].isObject()) Module::updateData(m_players, data["userlist"]);
}

// -1 means that the player isn't known, as distinct from a known leader's value of 0.
int OtherPlayers::ofLeader(Uid uid, const char* value) {
    return isUIDExist(uid) ? other(uid)["leader"][value].asInt() : -1;
}

std::string OtherPlayers::leaderOfUID(Uid uid) {
    if (uid == MPlayerData::UID()) return MHero::idOfKey(MFormation::leader());
    return other(uid)["leader"]["sid"].asText();
}

int OtherPlayers::leaderLvOfUID(Uid uid) {
    return uid == MPlayerData::UID() ? MHero::levelOfKey(MFormation::leader()) : ofLeader(uid, "level");
}

// Another player's server is derived from their guild's id; an unknown player gives an empty text.
std::string OtherPlayers::serverIdOfUID(Uid uid) {
    if (uid == MPlayerData::UID()) return std::to_string(MGameServer::getServerNum());
    return isUIDExist(uid) ? MGuild::serverIdOfGuild(guildOfUID(uid)) : "";
}

// The player's own leader card bears the player's name, other cards the hero's.
std::string OtherPlayers::playerCardNameOfUID(Uid uid, const std::string& card) {
    return card == leader_cardOfUID(uid) ? nameOfUID(uid) : MHero::orignalNameOfId(card);
}

std::string OtherPlayers::protagonistNameOfUID(Uid uid) {
    // The awakened forms of a hero have ids of their own, but one name.
    const std::string leader = MHero::orignalNameOfId(leaderOfUID(uid));
    // Compares names and not ids, so an awakened leader still counts as the player's own hero and
    // shows the player's name.
    return leader == MHero::orignalNameOfId(leader_cardOfUID(uid)) ? nameOfUID(uid) : leader;
}

std::string OtherPlayers::guildNameOfUID(Uid uid) { return textOr(anyone(uid)["clan"]["clan_name"], "无"); }

std::string OtherPlayers::signatureOfUID(Uid uid) { return textOr(anyone(uid)["sign"], "TA没留下签名"); }

std::string OtherPlayers::activeTimeOfUID(Uid uid) { return textOfAge(lastVisitOfUID(uid)); }

const JsonValue& OtherPlayers::equipDataOfUID(Uid uid, int slot) {
    return other(uid)["equip"][std::to_string(slot)];
}

// Adds one property over slots 1 to 4; kind is an index into Values, so 1 is attack. Attacks of
// 10, 20, 0 and 5 give 35.
int OtherPlayers::equipAddProp(Uid uid, int kind) {
    constexpr const char* Values[] = {"hp", "attack", "defense", "velocity", "lucky"};
    // Keeps the index inside the array; an unknown kind adds nothing.
    if (kind < 0 || kind >= std::ssize(Values)) return 0;
    int sum = 0;
    for (int slot = 1; slot <= 4; ++slot)
        sum = bounded(sum + equipDataOfUID(uid, slot)[Values[kind]].asInt());
    return sum;
}

// The answer comes later through the callback, unlike the lookups above, which return at once what
// is already held.
void OtherPlayers::getLeader(Uid uid, ForView<JsonValue> known) {
    MNetwork::request({"Player.leader_info", uid},
                      {.answered = [known](const JsonValue& reply) { known(reply["data"]); }});
}
