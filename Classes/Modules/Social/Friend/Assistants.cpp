/*
 * Fetches the players who can help in a battle, ranks them and leads on to the fight. The reply
 * first has its order rebuilt by sortAssistants(); then either the player chooses on a page or,
 * with the automatic setting on, the strongest is taken and the attack page opens at once. Indices
 * refer to that sorted order, not to the server's records.
 */
#include "Classes/Modules/Social/Friend/MFriend.h"

#include <algorithm>
#include <tuple>

#include "Classes/Battle/BattleKind.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"

namespace {

// Lower stands first: friends by their friendship, then strangers by their leader.
std::tuple<bool, int, int> rankOfAssistant(const std::string& uid) {
    // Values are negated because the sort ascends: a friend with friendship 5 gives {false, -5, 0}
    // and precedes one with 3. Among strangers the leader's grade matters only when their attacks
    // are equal.
    if (MFriend::isAssistantFriend(uid)) return {false, -MFriend::amityOfAssistant(uid), 0};
    return {true, -OtherPlayers::attackOfUID(uid), -HeroTypes::gradeOfId(OtherPlayers::leaderOfUID(uid))};
}

}  // namespace

void MFriend::getAssistants(const BattleLaunch& launch) {
    JsonValue command = JsonValue::list({"Friend.assist_list"});
    // In the forced tutorial the server has to offer somebody for sure.
    if (MTutorial::step() < MTutorial::FreeStep) command.append(true);
    MNetwork::request(MNetwork::Command(command), {.answered = [launch](const JsonValue&) {
                          // Must come first, as both paths below read assistantOrder, which
                          // updateData() leaves alone.
                          instance()->sortAssistants();
                          if (!isAssistantAutomatic()) return MLevel::showAssistant(launch);
                          BattleLaunch helped = launch;
                          helped.assistant = assistantAtIndex(indexOfAutoAssistant());
                          MLevel::showAttack(helped);
                      }});
}

void MFriend::sortAssistants() {
    std::vector<std::pair<std::tuple<bool, int, int>, std::string>> ranked;
    for (const auto& [uid, record] : m_player.assistants.members())
        if (!record.isNull()) ranked.emplace_back(rankOfAssistant(std::string(uid)), uid);
    // Equal ranks are settled by uid, so the same records give the same order each time.
    std::ranges::sort(ranked);
    m_player.assistantOrder.clear();
    for (auto& [rank, uid] : ranked) m_player.assistantOrder.push_back(std::move(uid));
}

int MFriend::countOfAssistants() { return std::ssize(instance()->m_player.assistantOrder); }

std::string MFriend::assistantAtIndex(int index) {
    // Takes the -1 of indexOfAutoAssistant() as well, which turns into an empty uid: the battle
    // then starts without a helper.
    return index >= 0 && index < countOfAssistants() ? instance()->m_player.assistantOrder[index] : "";
}

bool MFriend::isAssistantFriend(const std::string& uid) {
    return instance()->m_player.assistants[uid]["isFriend"].asInt() == 1;
}

int MFriend::amityOfAssistant(const std::string& uid) {
    return instance()->m_player.assistants[uid]["friend_lv"].asInt();
}

int MFriend::indexOfAutoAssistant() {
    // Only a higher attack replaces the choice, so for 300, 500, 500 the result is 1, the better
    // ranked of the equals. If nobody has an attack above 0, it stays -1.
    int strongest = -1, highest = 0;
    for (int i = 0; i < countOfAssistants(); ++i)
        if (const int attack = OtherPlayers::attackOfUID(assistantAtIndex(i)); attack > highest) {
            strongest = i;
            highest = attack;
        }
    return strongest;
}

bool MFriend::isAssistantAutomatic() { return PlayerSettings::getBoolForKey("auto_assistant", false); }

void MFriend::setAssistantAutomatic(bool automatic) {
    PlayerSettings::setBoolForKey("auto_assistant", automatic);
}
