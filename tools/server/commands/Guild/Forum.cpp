// The own guild's boards and its log. The messages are "guild_messages" in `kept`, and go out a page at a
// time.
#include <algorithm>

#include "engine/core/Text.h"
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"

namespace standin {

using namespace calendar;
using namespace guilds;

namespace {

// MostMessages is shared by all boards and the log together, not granted to each.
constexpr int PageOfMessages = 10, MostMessages = 200, LongestMessage = 50;
// The seventh message is "10000007". Comparing ids as texts therefore follows the order of
// writing, which tellPage relies on too.
constexpr int FirstMessageId = 10'000'000;  // The client sorts ids as texts, so all have one width.
constexpr std::string_view LogBoard = "system";
constexpr const char* Boards[] = {"natter", "fight", "sign"};

// The count grows with each message and doesn't fall when one is dropped or erased, so no id is
// used twice.
void write(Turn& turn, std::string_view board, std::string_view uid, const JsonValue& content, Time time) {
    Turn::addTo(turn.kept.edit("guild_message_count"), 1);
    JsonValue& messages = turn.kept.edit("guild_messages");
    // Drops the first entry, the oldest, before adding one, so the number stays at MostMessages.
    // The name is copied because remove destroys the entry it belongs to.
    if (messages.size() >= MostMessages) messages.remove(std::string((*messages.members().begin()).name));
    messages.set(
        std::to_string(FirstMessageId + Turn::bounded(turn.kept["guild_message_count"])),
        JsonValue::object(
            {{"forum_id", board}, {"uid", uid}, {"content", content}, {"add_time", time}, {"jing", 0}}));
    // The log has no board in the guild's forum, and the edits below would create one.
    if (board == LogBoard) return;
    turn.edit({"clan", "forum", board, "new_msg"}) = content;
    turn.edit({"clan", "forum", board, "add_time"}) = time;
}

// False in a guild of one.
bool letSomebodyTalk(Turn& turn, Act act) {
    std::vector<std::string> members;
    for (const auto& [uid, seat] : turn.state["clan"]["user"].members())
        if (uid != turn.uid()) members.emplace_back(uid);
    if (members.empty()) return false;
    // Rolls of -1 and 0 both lead to the first board, so "natter" comes up more often than
    // another.
    const char* board = Boards[std::max(act.dice.roll(-1, 2), 0)];
    // The dice are drawn in the order board, words, author. Another order would make the same seed
    // tell a different talk.
    const JsonValue& words = act.dice.pick(guilds::termsOf(turn)["talk"][board]);
    write(turn, board, act.dice.pick(members), words, act.time);
    return true;
}

// Also serves after an erasure: the id is then told with null in place of a message. An author is
// introduced if found among the others, which leaves out the log.
void tellMessage(Turn& turn, std::string_view id) {
    const JsonValue message = turn.kept["guild_messages"][id];
    turn.told.edit("clan").edit("message_list").set(id, message);
    if (others::find(turn, message["uid"].textView())) others::introduce(turn, message["uid"].textView());
}

// Of the messages that pass, the latest.
void tellLatest(Turn& turn, int most, auto passes) {
    std::vector<std::string> ids;
    for (const auto& [id, message] : turn.kept["guild_messages"].members())
        if (passes(id, message["forum_id"].textView())) ids.emplace_back(id);
    // With 35 matching messages and a limit of 10, the loop starts at 25. The signed size lets the
    // difference fall below zero, which then becomes 0.
    for (int i = std::max<int>(std::ssize(ids) - most, 0); i < std::ssize(ids); ++i)
        tellMessage(turn, ids[i]);
    tellOwn(turn);
}

// All that is unread goes, so that no gap opens in what the client holds.
void tellNews(Turn& turn) {
    requireJob(turn);
    // With 12 unread, up to 42 messages go out. The unread count is read here and must not be
    // cleared before.
    tellLatest(turn, Turn::bounded(turn.state["player"]["clan_message"]) + 3 * PageOfMessages,
               [](auto, std::string_view board) { return board != LogBoard; });
    turn.edit({"player", "clan_message"}) = 0;
}

void tellPage(Turn& turn) {
    requireJob(turn);
    const std::string wanted = turn.text(1), edge = turn.text(2);
    const bool isNewer = turn.text(3) == "desc";
    // Newer messages aren't cut to a page: tellLatest keeps the latest, so a cut would leave a gap
    // after the edge. Older ones go by the page, the ten nearest below the edge. An empty edge
    // sets no bound.
    tellLatest(turn, isNewer ? MostMessages : PageOfMessages,
               [&](std::string_view id, std::string_view board) {
                   return board == wanted && (edge.empty() || (isNewer ? id > edge : id < edge));
               });
}

// Trims before it counts, so blanks alone are refused, and counts characters rather than bytes.
std::string wordsAt(const Turn& turn, int place) {
    const std::string words(trim(turn.argument(place).textView()));
    Turn::require(!words.empty() && countCharacters(words) <= LongestMessage, "留言需要一至五十个字");
    return words;
}

// The log can't be written to this way, as it has no entry in the forum. The new message comes
// back to the client through tellNews.
void post(Turn& turn) {
    requireJob(turn);
    Turn::require(turn.state["clan"]["forum"].has(turn.text(1)), "版块不存在");
    write(turn, turn.text(1), turn.uid(), wordsAt(turn, 2), Turn::now());
    tellNews(turn);
}

// Returns a copy, so erase can still read the message after removing it. Lines of the log are
// refused like missing ones.
JsonValue namedMessage(const Turn& turn) {
    requireJob(turn);
    const JsonValue& message = turn.kept["guild_messages"][turn.text(1)];
    Turn::require(!message.isNull() && message["forum_id"].textView() != LogBoard, "这条留言已经不在了");
    return message;
}

void erase(Turn& turn) {
    const JsonValue gone = namedMessage(turn);
    // Authors may erase their own message unless it is marked; a marked one, or another's, takes a
    // vice's rank.
    if (gone["uid"].textView() != turn.uid() || gone["jing"].toBool()) requireJob(turn, Vice);
    turn.kept.edit("guild_messages").remove(turn.text(1));
    // The board shows its newest message, so it is looked up again. The last match in the loop
    // wins, and an emptied board gets "".
    JsonValue latest = "";
    for (const auto& [id, message] : turn.kept["guild_messages"].members())
        if (message["forum_id"] == gone["forum_id"]) latest = message["content"];
    turn.edit({"clan", "forum", gone["forum_id"].textView(), "new_msg"}) = latest;
    tellMessage(turn, turn.text(1));
    tellOwn(turn);
}

void mark(Turn& turn) {
    // Called for its checks alone; the change below must go to the stored message, not to the
    // copy.
    namedMessage(turn);
    requireJob(turn, Vice);
    turn.kept.edit("guild_messages").edit(turn.text(1)).set("jing", turn.number(2) == 1 ? 1 : 0);
    tellMessage(turn, turn.text(1));
    tellOwn(turn);
}

JsonValue boardOf(std::string_view author, const std::string& title, const std::string& desc, int weight) {
    return JsonValue::object({{"uid", author},
                              {"title", title},
                              {"desc", desc},
                              {"sort", weight},
                              {"new_msg", ""},
                              {"create_time", Turn::now()},
                              {"add_time", Turn::now()}});
}

// The client takes the reply's first board for the new one, so the guild isn't told whole.
void openBoard(Turn& turn) {
    requireJob(turn, Vice);
    // The prefix sets built boards apart from the three given ones, which closeBoard refuses to
    // delete.
    const std::string id = "board_" + std::to_string(turn.newSerial());
    turn.edit({"clan", "forum", id}) = boardOf(turn.uid(), wordsAt(turn, 1), wordsAt(turn, 2), 0);
}

void closeBoard(Turn& turn) {
    requireJob(turn, Vice);
    // The removal is tried after the prefix has matched, and a board that doesn't exist gets the
    // same refusal.
    Turn::require(turn.text(1).starts_with("board_") && turn.edit({"clan", "forum"}).remove(turn.text(1)),
                  "这个版块不能删除");
}

// The unread count rises with each message really written, so a guild of one gathers none.
const Routine talk(Routine::BeforeCommand, [](Turn& turn) {
    for (const Act& act : others::actsSinceLastCommand(turn, "guild talk", 2 * hour, 12))
        if (letSomebodyTalk(turn, act)) turn.add({"player", "clan_message"}, 1);
});

const Commands forumCommands = {
    {"Clan.get_new_message", tellNews}, {"Clan.get_forum_message", tellPage}, {"Clan.add_message", post},
    {"Clan.del_message", erase},        {"Clan.jing_message", mark},          {"Clan.build_forum", openBoard},
    {"Clan.del_forum", closeBoard},
};

}  // namespace

// The content is a key with its list of values, not a finished sentence.
void guilds::log(Turn& turn, const char* key, std::initializer_list<JsonValue> values) {
    write(turn, LogBoard, LogBoard, JsonValue::list({key, JsonValue::list(values)}), Turn::now());
}

// With the talk of the last days, and a line in the log for each member's coming.
void guilds::openBoards(Turn& turn) {
    constexpr int Remembered = 60;
    for (int number = 1; const char* board : Boards) {
        const std::string title = "gh_00" + std::to_string(number);
        // The boards get the weights 99, 98 and 97 in turn, all above the 0 of one built later.
        turn.edit({"clan", "forum", board}) = boardOf(LogBoard, title, title + "_desc", 100 - number++);
    }
    std::vector<std::pair<Time, std::string>> comings;
    for (const auto& [uid, seat] : turn.state["clan"]["user"].members())
        if (uid != turn.uid()) comings.emplace_back(Turn::timeOf(seat["add_time"]), uid);
    // Ids follow the order of writing, so the log must be written from the earliest coming on.
    std::ranges::sort(comings);
    for (const auto& [time, uid] : comings) {
        // log stamps its line with Turn::now(), so the time is set back to the member's coming for
        // this scope.
        const Pretence then(time);
        log(turn, "guild_log_joined", {nameOfPlayer(turn, uid)});
    }
    // Counts down so that the oldest message gets the lowest id. Sixty steps of 97 minutes reach
    // back 97 hours, and the seed of guild and step gives the same guild the same talk.
    for (int back = Remembered; back > 0; --back)
        letSomebodyTalk(turn, {Turn::now() - back * 97 * minute, Dice(ownId(turn), back)});
}

}  // namespace standin
