/*
 * Makes up guests who enter the player's invite code, and pays the rewards for them and for the
 * player's own use of somebody's code. No guest is stored: their number and levels follow from the
 * time since the player's creation, so they grow between commands by themselves. A tier's state
 * compares them with its row and with the claims in `kept`; the claim and the login's list both
 * ask for that same state, so they agree. The reward for using a code needs the code entered
 * first.
 */
#include "tools/server/commands/Tasks/Invitations.h"

#include <algorithm>
#include <cmath>

#include "tools/server/Commands.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

constexpr const char* TierFile = "json/invite.json";
// These numbers go out as the "type" of a tier, so their order is part of what the client reads.
enum TierState { TierAhead, TierDue, TierClaimed };

// Now and then somebody enters the code, and then rises in level, ever more slowly.
int guestsOfLevel(const Turn& turn, int level) {
    constexpr int MostGuests = 10;
    constexpr calendar::Time FirstAfter = 6 * calendar::hour, Between = 18 * calendar::hour;
    const calendar::Time age = Turn::now() - Turn::timeOf(turn.state["player"]["create_time"]);
    int count = 0;
    for (int guest = 0; guest < MostGuests; ++guest) {
        // The first guest comes 6 hours after the creation and each other 18 hours after the one
        // before, so the tenth comes after 6 + 9 * 18 = 168 hours, a full week.
        const calendar::Time played = age - FirstAfter - guest * Between;
        // A guest is level 1 on arrival, 16 after 25 hours and 31 after 100. Those still to come
        // have a negative time and don't count.
        count += played >= 0 && 1 + 3 * std::sqrt(played / calendar::hour) >= level;
    }
    return count;
}

TierState stateOfTier(const Turn& turn, const JsonValue& tier) {
    // Asked first, because a claimed tier still has its guests and would otherwise be due again.
    if (turn.kept["invite_tiers"].has(tier["lv"].textView())) return TierClaimed;
    return guestsOfLevel(turn, tier["lv"].toInt()) >= tier["people"].toInt() ? TierDue : TierAhead;
}

void enterInviteCode(Turn& turn) {
    const std::string code = turn.text(1);
    turn.require(turn.state["player"]["use_code"].textView().empty(), "已经使用过邀请码了");
    turn.require(code != turn.state["player"]["code"].textView(), "不能使用自己的邀请码");
    // The code must belong to one of the other players that the server knows.
    turn.require(std::ranges::count(others::all(turn), code, &Other::code) > 0, "邀请码不存在");
    turn.edit({"player", "use_code"}) = code;
}

void claimForCode(Turn& turn) {
    turn.require(!turn.state["player"]["use_code"].textView().empty(), "请先输入邀请码");
    turn.require(turn.state["player"]["use_code_reward"].asInt() == 0, "奖励已经领取");
    turn.edit({"player", "use_code_reward"}) = 1;
    // The reward for using a code is the "reward1" of one fixed row; the tiers pay their "reward".
    turn.give(turn.row(TierFile, "15")["reward1"]);
}

void claimTier(Turn& turn) {
    const JsonValue& tier = turn.row(TierFile, turn.text(1));
    const TierState state = stateOfTier(turn, tier);
    turn.require(state == TierDue, state == TierClaimed ? "奖励已经领取" : "达到等级的好友还不够");
    // Marked under "lv", the key by which stateOfTier() looks for it.
    turn.kept.edit("invite_tiers").set(tier["lv"].textView(), 1);
    turn.give(tier["reward"]);
}

const Commands inviteCommands = {
    {"callcode.use_sn", enterInviteCode},
    {"callcode.get_usecode_reward", claimForCode},
    {"callcode.get_reward", claimTier},
};

}  // namespace

JsonValue invitationsOf(const Turn& turn) {
    // Everybody who has come is at least level 1, so this counts all guests so far.
    JsonValue counts = JsonValue::object({{"use_num", guestsOfLevel(turn, 1)}});
    for (const auto& [key, tier] : turn.table(TierFile).members()) {
        const int level = tier["lv"].toInt();
        counts.set(key, JsonValue::object({{"lv", level},
                                           {"num", guestsOfLevel(turn, level)},
                                           {"type", stateOfTier(turn, tier)}}));
    }
    return counts;
}

}  // namespace standin
