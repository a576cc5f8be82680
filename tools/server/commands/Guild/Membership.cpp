// Finding, founding, joining and running a guild, its pool of battle points, and who comes by themselves.
#include <algorithm>

#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/commands/Player/Player.h"
#include "tools/server/world/Mail.h"

namespace standin {

using namespace calendar;
using namespace guilds;

namespace {

constexpr int MostVices = 3, LongestSign = 30, ShareOfPool = 50, MostApplicants = 5;
constexpr Time AnswerTakes = 10 * minute;

// "user_cdt" is a place in the "levels_asked" list, from 0 to 3 as changeTerms allows, and not a
// level.
int levelAskedBy(const Turn& turn, const JsonValue& guild) {
    return guilds::termsOf(turn)["levels_asked"][guild["user_cdt"].asInt()].asInt();
}

void requireFreeToJoin(const Turn& turn) {
    requireGate(turn, "gn_guard");
    Turn::require(ownId(turn).empty(), "你已经在公会中了");
}

void tellGuild(Turn& turn) {
    tellOwn(turn);
    if (ownId(turn).empty()) return;
    // Fills "clanlist" in the reply, from which the next line takes the week's rank, so the two
    // cannot change places.
    introduce(turn, {ownId(turn)});
    turn.tell("my_clan_rankweek", turn.told["clanlist"][ownId(turn)]["my_clan_rankweek"]);
}

void changeTerms(Turn& turn, const JsonValue& changes) {
    for (const auto& [name, value] : changes.members()) {
        if (name == "badge") {
            const int needed = turn.row("json/guild_badge.json", value.textView())["lv"].toInt();
            Turn::require(needed <= turn.state["clan"]["level"].asInt(), "公会等级不足!");
        } else if (name == "icon") {
            // Clan.update_clan lets a vice in, so the stricter rule for the icon is needed here.
            requireJob(turn, Chairman);
            // The row is not used; the call is there to check the value against the table.
            turn.row("json/samurai_list.json", value.textView());
        } else if (name == "sign") {
            Turn::require(value.isText() && countCharacters(value.textView()) <= LongestSign,
                          "宣言最多30个字");
        } else {
            // The names come from the client. With -1 an unknown name fails for every value, as
            // none is both at least 0 and at most -1, so "level" or "exp" cannot be written this
            // way.
            const int highest = name == "join_cdt" ? 1 : name == "user_cdt" ? 3 : -1;
            Turn::require(value.isInt() && value.asInt64() >= 0 && value.asInt64() <= highest, "设置不正确");
        }
        turn.edit({"clan", name}) = value;
    }
}

void found(Turn& turn) {
    requireFreeToJoin(turn);
    const std::string name = Turn::nameFrom(turn.argument(1));
    requireFreeName(turn, name);
    turn.pay("gold", configOf(turn, "gn_guild").toAmount());
    // Before enter, because firstRecordOf takes the name of a guild outside the table from here.
    turn.edit({"player", "clan", "clan_name"}) = name;
    // Serial 7 gives "clan_1007". The founder is alone in the new record, so settle makes them
    // chairman, and the terms and the log below need that guild in place.
    enter(turn, "clan_" + std::to_string(1000 + turn.newSerial()));
    changeTerms(turn, JsonValue::object({{"sign", turn.argument(2)},
                                         {"join_cdt", turn.argument(3)},
                                         {"user_cdt", turn.argument(4)}}));
    log(turn, "guild_log_founded", {nameOfPlayer(turn, turn.uid())});
    tellGuild(turn);
}

void search(Turn& turn) {
    const JsonValue& wanted = turn.argument(1);
    std::vector<std::string> ids = allIds(turn);
    // Drops what does not match. A part of the name is enough. For "join_cdt" 0 is a real choice,
    // so only a missing number means no filter; for "user_cdt" 0 itself means none.
    std::erase_if(ids, [&](const std::string& id) {
        const JsonValue guild = recordOf(turn, id);
        return guild["name"].textView().find(wanted["name"].textView()) == std::string_view::npos ||
               (wanted["join_cdt"].isInt() && wanted["join_cdt"] != guild["join_cdt"]) ||
               (wanted["user_cdt"].asInt() != 0 && wanted["user_cdt"] != guild["user_cdt"]);
    });
    introduce(turn, ids);
    turn.tell("search_clan", ids.empty() ? JsonValue::object() : turn.told["clanlist"]);
}

bool hasRoom(const JsonValue& guild) { return guild["used_user"].asInt() < guild["max_user"].asInt(); }

void join(Turn& turn, const std::string& id) {
    // Comes first, so that the entry lands in the log of the guild just joined.
    enter(turn, id);
    log(turn, "guild_log_joined", {nameOfPlayer(turn, turn.uid())});
}

void askToJoin(Turn& turn) {
    requireFreeToJoin(turn);
    const std::string id = turn.text(1);
    // Also refuses an unknown or dissolved guild, before anything is written.
    const JsonValue guild = recordOf(turn, id);
    Turn::require(hasRoom(guild), "公会成员已满");
    Turn::require(levelOf(turn) >= levelAskedBy(turn, guild), "你的等级还不符合这个公会的要求");
    Turn::require(!turn.kept["guild_asked"].has(id), "已经申请过了");
    // With 0 the guild takes anyone who meets its level at once; with 1 the application waits for
    // hearAnswers.
    if (guild["join_cdt"].asInt() == 0) {
        join(turn, id);
    } else {
        turn.edit({"player", "clan", "request"}).append(id);
        // The time of asking, from which hearAnswers measures the delay. As a key it also stops a
        // second application to the same guild.
        turn.kept.edit("guild_asked").set(id, Turn::now());
    }
    tellGuild(turn);
}

void tellApplicants(Turn& turn) {
    for (const auto& [uid, time] : turn.state["clan"]["request"].members()) others::introduce(turn, uid);
    tellOwn(turn);
}

template <bool isAccepted>
void answerApplicant(Turn& turn) {
    requireJob(turn, Vice);
    // The removal reports whether the request was still there, so answering it twice is refused.
    Turn::require(turn.edit({"clan", "request"}).remove(turn.text(1)), "这份申请已经处理过了");
    if (isAccepted) admit(turn, turn.text(1));
    tellApplicants(turn);
}

// The job of the other member whom the command names.
int jobOfNamed(const Turn& turn) {
    // A missing seat reads as 0, a number that no job has.
    const int job = turn.state["clan"]["user"][turn.text(1)]["job"].asInt();
    Turn::require(job != 0 && turn.text(1) != turn.uid(), "这位玩家不在公会中");
    return job;
}

void appoint(Turn& turn) {
    const int job = turn.count(2, Vice);
    // Nobody can give a job above their own: naming a vice takes a vice or the chairman, handing
    // over the chair takes the chairman.
    requireJob(turn, Job(job));
    // Only a promotion passes: Member (3) to Vice (2) does, Vice to Vice does not.
    Turn::require(jobOfNamed(turn) > job, "这位成员已经有职位了");
    int vices = 0;
    for (const auto& [uid, seat] : turn.state["clan"]["user"].members()) vices += seat["job"].asInt() == Vice;
    Turn::require(job == Chairman || vices < MostVices, "副会长最多三名");
    // The old chairman has to step down here. If they kept the job, seatChairman would take it as
    // the player's claim and put the new chairman back to Member.
    if (job == Chairman) turn.edit({"clan", "user", turn.uid(), "job"}) = Member;
    turn.edit({"clan", "user", turn.text(1), "job"}) = job;
    log(turn, job == Chairman ? "guild_log_chairman" : "guild_log_vice", {nameOfPlayer(turn, turn.text(1))});
    tellGuild(turn);
}

// Membership is noted twice, in the other player's own record and in the guild's seats, and the
// two must change together.
void dismiss(Turn& turn, std::string_view uid) {
    others::moveToGuild(turn, uid, "");
    turn.remove({"clan", "user", uid});
}

void expel(Turn& turn) {
    requireJob(turn, Vice);
    // Asks for a job strictly above that of the named member: a vice (2) can be expelled by the
    // chairman (1) alone. For the chairman the result is 0, which no member reaches.
    requireJob(turn, Job(jobOfNamed(turn) - 1));
    dismiss(turn, turn.text(1));
    log(turn, "guild_log_expelled", {nameOfPlayer(turn, turn.text(1))});
    tellOwn(turn);
}

void leave(Turn& turn) {
    requireJob(turn);
    Turn::require(turn.state["clan"]["user"][turn.uid()]["job"].asInt() != Chairman, "请先转让会长");
    quit(turn);
    tellOwn(turn);
}

void dissolve(Turn& turn) {
    requireJob(turn, Chairman);
    for (const auto& [uid, seat] : turn.state["clan"]["user"].members())
        if (uid != turn.uid()) dismiss(turn, uid);
    // With all others dismissed, this puts away a record without members, which allIds and
    // recordOf read as a guild that no longer exists.
    quit(turn);
    tellOwn(turn);
}

void drawFromPool(Turn& turn) {
    requireJob(turn);
    // Takes what is there, up to the share: a pool of 200 gives 50, one of 30 gives 30, and an
    // empty one is refused.
    const int taken = Turn::bounded(turn.state["clan"]["bp_pool"], ShareOfPool);
    Turn::require(taken > 0, "公会战力池不足");
    turn.add({"clan", "bp_pool"}, -taken);
    turn.give("bp", taken);
    tellOwn(turn);
}

void hearAnswers(Turn& turn) {
    for (const auto& [id, asked] : turn.kept["guild_asked"].members()) {
        // Looks at the guild anew for each application, because the first one accepted settles the
        // matter for the rest.
        if (!ownId(turn).empty() || Turn::now() - Turn::timeOf(asked) < AnswerTakes) continue;
        join(turn, std::string(id));
        sendMail(turn, {.text = "guild_mail_accepted",
                        .values = JsonValue::list({turn.state["clan"]["name"]}),
                        .from = Mail::Guild});
    }
}

void meetApplicant(Turn& turn, Act act) {
    const JsonValue guild = turn.state["clan"];
    // Applicants must meet the guild's own demand and also the level at which guilds open for the
    // player.
    const int lowest = std::max(levelAskedBy(turn, guild), configOf(turn, "gn_guard").toInt());
    std::vector<Other> free = others::membersOf(turn, "");
    std::erase_if(free, [&](const Other& other) { return other.isRegular || other.level < lowest; });
    // Nothing can be picked from an empty list, and a full guild would make admit refuse in the
    // middle of the player's command.
    if (free.empty() || guild["user"].size() >= guild["max_user"].asInt()) return;
    const Other& applicant = act.dice.pick(free);
    const std::string uid = applicant.uid;
    others::introduce(turn, uid);
    if (guild["join_cdt"].asInt() == 0) {
        // Lets the admission happen at the time of the act, so that the seat is dated then and not
        // at the player's next command.
        const Pretence then(act.time);
        // Clears a request left from when the guild still asked for applications.
        turn.edit({"clan", "request"}).remove(uid);
        admit(turn, uid);
    } else if (guild["request"].size() < MostApplicants) {
        // A request is never dated later than the applicant's last visit. The same applicant drawn
        // again only renews the entry and takes no second place.
        turn.edit({"clan", "request", uid}) = std::min(act.time, applicant.lastVisit());
    }
}

void letOthersAct(Turn& turn) {
    // Goes first, so that a player whose application is accepted now already has a guild for the
    // acts below.
    hearAnswers(turn);
    if (ownId(turn).empty()) return;
    for (const Act& act : others::actsSinceLastCommand(turn, "guild applicant", 9 * hour, 3))
        meetApplicant(turn, act);
    for (int gifts = std::ssize(others::actsSinceLastCommand(turn, "guild pool", hour, 48)); gifts > 0;
         --gifts) {
        const JsonValue& guild = turn.state["clan"];
        // Each gift adds one point for every member but the player. With 11 members a pool of 2995
        // would come to 3005 and is held at 3000.
        const int pool = Turn::bounded(guild["bp_pool"]) + guild["user"].size() - 1;
        turn.edit({"clan", "bp_pool"}) = std::min(pool, MostInPool);
    }
}

// Runs before the command, so that the command already sees the new applicants and the filled
// pool.
const Routine applicants(Routine::BeforeCommand, letOthersAct);

const Commands membershipCommands = {
    {"Clan.get_clan_data", tellGuild},
    {"Clan.build_clan", found},
    {"Clan.search", search},
    {"Clan.request_join", askToJoin},
    {"clan.show_clan_request", tellApplicants},
    {"Clan.accept_join", answerApplicant<true>},
    {"Clan.refuse_join", answerApplicant<false>},
    {"Clan.appoint", appoint},
    {"Clan.expel", expel},
    {"Clan.leave_clan", leave},
    {"Clan.dissolve", dissolve},
    {"Clan.get_clan_bp", drawFromPool},
    {"Clan.update_clan",
     [](Turn& turn) {
         requireJob(turn, Vice);
         changeTerms(turn, turn.argument(1));
         tellOwn(turn);
     }},
    {"Clan.show_clan_user",
     [](Turn& turn) {
         introduce(turn, {turn.text(1)});
         introduceMembers(turn, turn.text(1));
         // The own guild is also told whole, with the parts that introduce leaves out.
         if (turn.text(1) == ownId(turn)) tellOwn(turn);
     }},
};

}  // namespace

}  // namespace standin
