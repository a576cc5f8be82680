// Whoever bathes alone has company: other players come and go, talk, show a hero and answer a whisper.
#include <algorithm>

#include "libs/support/Base64.h"
#include "tools/server/commands/Social/ChatService.h"
#include "tools/server/commands/Social/Social.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

// Fills the room with made-up company while at most one real member is in it. The members page and
// the talk both take their uids from company, so those who speak are those on the list. Time is
// cut into slots and the dice are built from the slot's number, so nobody's coming or going is
// stored. letOthersTalk runs when a player enters or asks for news; it first sends the whispers
// that expectAnswer noted, then room lines for the slots gone by, through chat::post.
constexpr calendar::Time BetweenLines = 30, StayOfOthers = 5 * calendar::minute, AnswerTakes = 3;
constexpr int Bathers = 12, LinesBeforeArrival = 5;

std::string smallTalk(const Turn& turn, const char* kind, Dice& dice) {
    return JsonValue::object({{"type", 3}, {"text", dice.pick(turn.table("json/small_talk.json")[kind])}})
        .write();
}

std::string lineOf(const Turn& turn, const std::string& speaker, Dice& dice) {
    if (!dice.chance(15)) return smallTalk(turn, "lines", dice);
    return JsonValue::object(
               {{"type", 4}, {"id", others::lineupOf(turn, others::of(turn, speaker))[0]["sid"]}})
        .write();
}

}  // namespace

std::vector<std::string> chat::company(Visit& visit, const std::string& uid) {
    std::vector<std::string> uids;
    // The player counts as a member too, so a second real one is enough to leave the list empty.
    if (memory(visit)["members"].size() > 1) return uids;
    visit.look(uid, [&](const Turn& turn) {
        std::vector<Other> all = others::all(turn);
        Dice("bathers", Turn::now() / StayOfOthers).shuffle(all);
        // Number 0 passes whatever the level and the count, so the list can reach thirteen if that
        // one comes up after twelve others.
        for (const Other& other : all)
            if (other.number == 0 || (std::ssize(uids) < Bathers && other.level > 20))
                uids.push_back(other.uid);
    });
    return uids;
}

// Callers read the empty string as "no such player"; say refuses a whisper on it.
std::string chat::infoOfOther(Visit& visit, const std::string& uid, const std::string& otherUid) {
    std::string info;
    visit.look(uid, [&](const Turn& turn) {
        const std::optional<Other> other = others::find(turn, otherUid);
        if (!other) return;
        const JsonValue summary = others::summaryOf(turn, *other);
        info = base65_encode(JsonValue::object({{"name", other->name},
                                                {"level", other->level},
                                                {"leader_id", summary["leader"]["sid"]},
                                                {"leader_lv", summary["leader"]["level"]},
                                                {"title", summary["title"]},
                                                {"invite_code", other->code},
                                                {"guild_id", other->guild},
                                                {"guild_name", summary["clan"]["clan_name"]}})
                                 .write());
    });
    return info;
}

void chat::expectAnswer(Visit& visit, const std::string& uid, const std::string& other) {
    // A uid with a published profile gets no made-up answer. A second whisper before the answer
    // moves the time: whispers at 100 and 102 give one answer, due at 105.
    if (!saved(visit)["profiles"].has(other))
        memory(visit).edit("answers").edit(uid).set(other, Turn::now() + AnswerTakes);
}

void chat::letOthersTalk(Visit& visit, const std::string& uid) {
    for (const auto& [other, due] : memory(visit)["answers"][uid].members()) {
        if (Turn::now() < due.asTime()) continue;
        Dice dice("answer", due.asTime());
        visit.look(uid, [&, sender = std::string(other)](const Turn& turn) {
            post(visit, sender, uid, smallTalk(turn, "answers", dice));
        });
        memory(visit).edit("answers").edit(uid).remove(other);
    }

    const std::int64_t turnNow = Turn::now() / BetweenLines, last = memory(visit)["talked"].asInt64();
    if (turnNow == last || memory(visit)["is_quiet"].asBool()) return;
    // Noted before the company is looked at, so slots spent among real members are not made up for
    // later.
    memory(visit).set("talked", turnNow);
    const std::vector<std::string> present = company(visit, uid);
    if (present.empty()) return;
    visit.look(uid, [&](const Turn& turn) {
        // Gives one line for a slot missed, five at most: after slot 100, a call in slot 103 posts
        // three, while a first call, with nothing noted, posts five.
        for (std::int64_t moment = std::max(last, turnNow - LinesBeforeArrival) + 1; moment <= turnNow;
             ++moment) {
            Dice dice("small talk", moment);
            const std::string& speaker = dice.pick(present);
            post(visit, speaker, "", lineOf(turn, speaker, dice));
        }
    });
}

}  // namespace standin
