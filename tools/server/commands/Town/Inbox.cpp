/*
 * Hands out what lies in the player's mailbox under "inbox", whole mails or chosen parts of one,
 * deletes messages, and exchanges gift codes kept in `kept`. The handlers change only the mails
 * and tell what was given. A routine after the command then dates the mails that lack an expiry
 * and counts afresh, so no handler has to keep the two numbers in step.
 */
#include "Classes/ModuleBase/Module.h"
#include "tools/server/Commands.h"
#include "tools/server/world/Mail.h"

namespace standin {

namespace {

constexpr calendar::Time KeptSeconds = 30 * calendar::day;

// A mail without "add_time" counts as sent now. countMails calls this only while "expire_time" is
// missing, so later counts don't push the expiry back.
void stamp(Turn& turn, std::string_view key, const JsonValue& mail) {
    const calendar::Time sent = mail.has("add_time") ? Turn::timeOf(mail["add_time"]) : Turn::now();
    turn.edit({"inbox", key, "add_time"}) = sent;
    turn.edit({"inbox", key, "expire_time"}) = sent + KeptSeconds;
}

void countMails(Turn& turn) {
    int awards = 0, messages = 0;
    for (const auto& [key, mail] : turn.state["inbox"].members()) {
        if (!mail.has("expire_time")) stamp(turn, key, mail);
        messages += mail["type"].asInt() == Mail::Message;
        // A kind with ids counts once for each id, another kind once whatever its amount: {"gold":
        // 500, "item": {"a": 1, "b": 2}} counts 3.
        for (const auto& [kind, amount] : mail["award"].members())
            awards += amount.isObject() ? amount.size() : 1;
    }
    turn.edit({"player", "inbox_num"}) = awards;
    turn.edit({"player", "inbox_content_num"}) = messages;
}

// Moves what `marks` names out of the award, and gives it back: a whole kind, or some of its ids.
JsonValue takeOut(JsonValue& award, const JsonValue& marks, bool areKinds = true) {
    Turn::require(marks.isObject() && !marks.empty(), "请选择要领取的奖励");
    JsonValue taken;
    for (const auto& [name, mark] : marks.members()) {
        Turn::require(award.has(name), "奖励已经领取过了");
        // The inner call passes false for `areKinds`, so the descent ends at the ids: a mark below
        // a kind takes its id whole.
        const bool isPart = areKinds && mark.isObject();
        taken.set(name, isPart ? takeOut(award.edit(name), mark, false) : award[name]);
        // A kind goes with its last id. Otherwise an emptied award would still hold empty kinds,
        // and take() would not remove the mail.
        if (!isPart || award[name].empty()) award.remove(name);
    }
    return taken;
}

void take(Turn& turn) {
    const std::string key = turn.text(1);
    JsonValue award = turn.state["inbox"][key]["award"];
    const JsonValue taken = takeOut(award, turn.argument(2));
    turn.give(taken);
    turn.tell("take", taken);
    if (award.empty()) return turn.remove({"inbox", key});
    turn.edit({"inbox", key, "award"}) = award;
    turn.tellWhole({"inbox", key});
}

void takeAll(Turn& turn) {
    JsonValue taken;
    for (const auto& [key, mail] : turn.state["inbox"].members()) {
        if (mail["type"].asInt() != Mail::WithAward) continue;
        turn.give(mail["award"]);
        Module::mergeData(taken, mail["award"]);
        turn.remove({"inbox", key});
    }
    turn.require(!taken.empty(), "没有可以领取的奖励");
    turn.tell("take", taken);
}

void removeMessage(Turn& turn) {
    turn.require(turn.state["inbox"][turn.text(1)]["type"].asInt() == Mail::Message, "消息已经删除了");
    turn.remove({"inbox", turn.text(1)});
}

void useGiftCode(Turn& turn) {
    Turn::require(!turn.text(1).empty(), "请输入兑换码");
    const JsonValue award = turn.kept["gift_codes"][turn.text(1)];
    turn.require(!award.isNull(), "兑换码不存在");
    turn.require(!award.empty(), "这个兑换码已经使用过了");
    // A used code stays as an empty object. That tells it from an unknown one, which reads as
    // null, and gives each its own refusal.
    turn.kept.edit("gift_codes").set(turn.text(1), JsonValue::object());
    turn.give(award);
    turn.tell("reward", award);
}

const Routine mailCounts(Routine::AfterCommand, countMails);

const Commands commands = {
    {"Inbox.get_client_data", [](Turn& turn) { turn.tellWhole({"inbox"}); }},
    {"Inbox.take", take},
    {"Inbox.take_all", takeAll},
    {"Inbox.remove_content", removeMessage},
    {"code.use_sn", useGiftCode},
};

}  // namespace

}  // namespace standin
