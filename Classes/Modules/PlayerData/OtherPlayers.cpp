/*
 * Answers questions about a player picked by uid, mostly from the record that other(uid) yields.
 * For the player's own uid, the leader's id and level and the server number come from the live
 * modules instead. The name methods build on leaderOfUID and leader_cardOfUID to decide whether a
 * card goes by the player's name or the hero's. The equipment sum goes through equipDataOfUID slot
 * by slot.
 */
#include "Classes/ModuleBase/MTool.h"
#include "Classes/Modules/Character/MHero.h"
#include "Classes/Modules/Formation/MFormation.h"
#include "Classes/Modules/GameServer/MGameServer.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Language/MLanguage.h"
#include "Classes/Modules/PlayerData/MPlayerData.h"

namespace {

std::string textOr(const JsonValue& text, const char* otherwise) {
    return text.textView().empty() ? MLanguage::getString(otherwise) : text.asText();
}

}  // namespace

// The uid is checked before the record is read, so an unknown one gives -1 and not a number that
// could pass for a real value.
int MPlayerData::ofLeader(Uid uid, const char* value) {
    return isUIDExist(uid) ? other(uid)["leader"][value].asInt() : -1;
}

std::string MPlayerData::leaderOfUID(Uid uid) {
    if (uid == UID()) return MHero::idOfKey(MFormation::leader());
    return other(uid)["leader"]["sid"].asText();
}

int MPlayerData::leaderLvOfUID(Uid uid) {
    return uid == UID() ? MHero::levelOfKey(MFormation::leader()) : ofLeader(uid, "level");
}

std::string MPlayerData::serverIdOfUID(Uid uid) {
    if (uid == UID()) return std::to_string(MGameServer::getServerNum());
    // Another player's server is found through their guild; an unknown uid gives an empty text.
    return isUIDExist(uid) ? MGuild::serverIdOfGuild(guildOfUID(uid)) : "";
}

std::string MPlayerData::playerCardNameOfUID(Uid uid, const std::string& card) {
    return card == leader_cardOfUID(uid) ? nameOfUID(uid) : MHero::orignalNameOfId(card);
}

std::string MPlayerData::protagonistNameOfUID(Uid uid) {
    // The awakened forms of a hero have ids of their own, but one name.
    const std::string leader = MHero::orignalNameOfId(leaderOfUID(uid));
    return leader == MHero::orignalNameOfId(leader_cardOfUID(uid)) ? nameOfUID(uid) : leader;
}

std::string MPlayerData::protagonistName() { return protagonistNameOfUID(UID()); }

std::string MPlayerData::guildNameOfUID(Uid uid) { return textOr(other(uid)["clan"]["clan_name"], "无"); }

std::string MPlayerData::signatureOfUID(Uid uid) { return textOr(other(uid)["sign"], "TA没留下签名"); }

std::string MPlayerData::activeTimeOfUID(Uid uid) {
    return MTool::toStringCountdown(MGameServer::durationBefore(other(uid)["request_time"].asInt64()));
}

// Reads the "equip" inside "leader", whereas equipDataOfUID reads the one at the top of the
// record. Slots are text keys, so slot 2 is looked up as "2".
std::string MPlayerData::idOfEquipOfUID(Uid uid, int slot) {
    return other(uid)["leader"]["equip"][std::to_string(slot)]["eid"].asText();
}

const JsonValue& MPlayerData::equipDataOfUID(Uid uid, int slot) {
    return other(uid)["equip"][std::to_string(slot)];
}

// The kind is an index into Values, and any other number gives 0. Kind 1 adds up "attack" over
// slots 1 to 4: 10, 0, 5 and 0 make 15.
int MPlayerData::equipAddProp(Uid uid, int kind) {
    constexpr const char* Values[] = {"hp", "attack", "defense", "velocity", "lucky"};
    if (kind < 0 || kind >= std::ssize(Values)) return 0;
    int sum = 0;
    for (int slot = 1; slot <= 4; ++slot) sum += equipDataOfUID(uid, slot)[Values[kind]].asInt();
    return sum;
}
