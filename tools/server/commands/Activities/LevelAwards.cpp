// The fund, which is bought once and pays by level, and the level packs. The player's record lists the levels
// that are claimed under "cash" and "present".
#include <algorithm>

#include "tools/server/Commands.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

bool isLevelDue(const Turn& turn, std::string_view kind, int level) {
    return levelOf(turn) >= level &&
           std::ranges::count(turn.state["player"][kind].items(), level, &JsonValue::toInt) == 0;
}

void claimLevel(Turn& turn) {
    const std::string kind = turn.text(1);
    const bool isFund = kind == "cash";
    Turn::require(isFund || kind == "present", "没有这份奖励");
    const JsonValue& row = turn.row("json/" + kind + ".json", std::to_string(turn.number(2)));
    Turn::require(!isFund || turn.state["player"]["buy_cash"].toBool(), "您还没有购买");
    Turn::require(isLevelDue(turn, kind, turn.number(2)), "现在不能领取");
    turn.edit({"player", kind}).append(turn.number(2));
    turn.give(isFund ? JsonValue::object({{"gold", row["gold"].toAmount()}}) : row["present"]);
}

void buyFund(Turn& turn) {
    Turn::require(!turn.state["player"]["buy_cash"].toBool(), "已经购买过了");
    turn.pay("gold", configOf(turn, "cash"));
    turn.edit({"player", "buy_cash"}) = 1;
}

// No door leads to their page.
void mailLevelPacks(Turn& turn) {
    for (const auto& [id, row] : turn.table("json/present.json").members()) {
        const int level = row["lv"].toInt();
        if (!isLevelDue(turn, "present", level)) continue;
        turn.edit({"player", "present"}).append(level);
        sendMail(turn, {"mail_level_pack", JsonValue::list({level}), row["present"], Mail::Event});
    }
}

const Routine levelPacks(Routine::NewDay, mailLevelPacks);
const Commands levelCommands = {{"player.get_level_award", claimLevel}, {"player.buy_cash", buyFund}};

}  // namespace

}  // namespace standin
