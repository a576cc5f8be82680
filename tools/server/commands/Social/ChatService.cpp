// The chat service: one room. Each call names a uid and the game's session, which must be that player's;
// sender and order of the messages are the service's own.
#include "tools/server/commands/Social/ChatService.h"

#include <algorithm>

#include "Classes/ModuleBase/ClientSettings.h"
#include "engine/core/Text.h"
#include "libs/support/Base64.h"
#include "platform/ChatKit.h"

namespace standin {

namespace {

// Answers the chat's web pages and keeps the one room. A call goes through checked, which settles
// who is asking, then to its page, and gets a code if the page set none. A player logs in, enters,
// and then keeps asking for news, which is what keeps the membership alive; saying something and
// reading the history need that membership. Messages pass through chat::post, which numbers room
// lines and whispers from one counter, so a single number tells a client how far it has heard.
constexpr int KeptLines = 50, PageOfMembers = 10, Places = 200;
// Counted in bytes, for a profile and for a text sent. chat::post itself does not look at the
// length, so the script's orders can go beyond it.
constexpr std::size_t LongestPayload = 2000;
// Silence is measured from the last entering or asking for news, and acted upon when somebody
// enters.
constexpr calendar::Time SilenceOfMember = 10 * calendar::minute;

using ChatPage = JsonValue (*)(Visit&, const std::string& uid);

JsonValue coded(int code) { return JsonValue::object({{"code", code}}); }

WebPages::Answer checked(ChatPage page) {
    return [page](Visit& visit) {
        const std::string uid = visit.fields["uid"].toText();
        // The pages take the uid as settled from here on; none of them looks at the session again.
        Turn::require(!uid.empty() && visit.uidOfSession(visit.fields["session"].asText()) == uid,
                      "not logged in");
        JsonValue reply = page(visit, uid);
        // A page that returns coded(...) keeps its own code.
        if (!reply.has("code")) reply.set("code", ChatKit::Done);
        visit.answer(reply);
    };
}

// Another account is met in the chat alone: no command of the game knows it.
std::string infoOf(Visit& visit, const std::string& asker, const std::string& uid) {
    // With no published profile the answer is the game's own description, which is empty for
    // nobody. With both, the published one wins. With a published one alone, it is unpacked,
    // marked chat_only and packed again.
    const std::string published = chat::saved(visit)["profiles"][uid].asText(),
                      own = chat::infoOfOther(visit, asker, uid);
    if (published.empty()) return own;
    if (!own.empty()) return published;
    JsonValue info = JsonValue::parse(base65_decode(published));
    info.set("chat_only", true);
    return base65_encode(info.write());
}

// Those of the list that are not yet heard, or were there at the login.
void addMessages(JsonValue& found, const JsonValue& list, std::int64_t after,
                 std::int64_t until = INT64_MAX) {
    // The lower bound is left out and the upper one included: after 6 until 8 gives 7 and 8. If
    // nothing fits, the reply has no "messages" at all.
    for (const JsonValue& message : list.items())
        if (message["id"].asInt64() > after && message["id"].asInt64() <= until)
            found.edit("messages").append(message);
}

// Whispers stay stored until the client names their ids in "read", so one whose reply got lost is
// still there for the next call.
void forgetRead(Visit& visit, const std::string& uid) {
    for (const JsonValue& id : visit.fields["read"].items()) {
        JsonValue& unread = chat::saved(visit).edit("whispers").edit(uid);
        // Backwards, so that a removal does not shift the entries still to be looked at.
        for (int i = unread.size() - 1; i >= 0; --i)
            if (unread[i]["id"] == id) unread.removeItem(i);
    }
}

// A prepared player may bring whispers, under that name in `kept`.
JsonValue logIn(Visit& visit, const std::string& uid) {
    JsonValue brought;
    visit.look(uid, [&](const Turn& turn) { brought = turn.kept["whispers"]; });
    // Taken out of `kept` before they are posted from the copy, so the next login does not bring
    // them again.
    if (!brought.empty()) visit.play(uid, [](Turn& turn) { turn.kept.remove("whispers"); });
    for (const auto& [sender, payload] : brought.members())
        chat::post(visit, std::string(sender), uid, payload.write());

    // The ticket counts the logins. If a player logs in twice, holding 1 and then 2, a late logout
    // with ticket 1 leaves the newer membership alone.
    Turn::addTo(chat::memory(visit).edit("tickets").edit(uid), 1);
    // Otherwise a player once removed would still be told so after a new login, until entering.
    chat::memory(visit).edit("removed").remove(uid);
    // Read after the brought whispers are posted, so "latest" covers them and a client can pass it
    // as "until" to the page of unread ones.
    const JsonValue saved = chat::saved(visit);
    return JsonValue::object({{"info", saved["profiles"][uid]},
                              {"latest", saved["latest"]},
                              {"ticket", chat::memory(visit)["tickets"][uid]}});
}

JsonValue logOut(Visit& visit, const std::string& uid) {
    forgetRead(visit, uid);
    if (visit.fields["ticket"] == chat::memory(visit)["tickets"][uid])
        chat::memory(visit).edit("members").remove(uid);
    return {};
}

JsonValue publish(Visit& visit, const std::string& uid) {
    Turn::require(visit.fields["info"].textView().size() <= LongestPayload, "too long");
    chat::saved(visit).edit("profiles").set(uid, visit.fields["info"].asText());
    return {};
}

JsonValue tellOfUser(Visit& visit, const std::string& uid) {
    return JsonValue::object({{"info", infoOf(visit, uid, visit.fields["name"].asText())}});
}

JsonValue enter(Visit& visit, const std::string& uid) {
    JsonValue room;
    visit.look(uid, [&](const Turn& turn) { room = turn.state["player"]["chat_id"]; });
    // The room must be the one named in the player's own state.
    Turn::require(visit.fields["room"] == room, "no such room");
    JsonValue& memory = chat::memory(visit);
    // The silent go before the count, so they do not hold places against the newcomer. Exactly ten
    // minutes of silence is still allowed.
    for (const auto& [member, seen] : memory["members"].members())
        if (seen.asTime() + SilenceOfMember < Turn::now()) memory.edit("members").remove(member);
    if (memory["is_full"].asBool() || memory["members"].size() >= Places) return coded(ChatKit::RoomFull);
    // Set before the others talk, so that with a second real member the made-up company is already
    // gone.
    memory.edit("members").set(uid, Turn::now());
    chat::letOthersTalk(visit, uid);
    return {};
}

bool isMember(Visit& visit, const std::string& uid) { return chat::memory(visit)["members"].has(uid); }

JsonValue listMembers(Visit& visit, const std::string& uid) {
    // Made-up company comes first, real members after it. Pages count from 0, so page 1 holds
    // entries 10 to 19; a page past the end has no "users".
    std::vector<std::string> uids = chat::company(visit, uid);
    for (const auto& [member, seen] : chat::memory(visit)["members"].members()) uids.emplace_back(member);
    JsonValue reply;
    const int first = Turn::bounded(visit.fields["page"]) * PageOfMembers;
    for (int i = first; i < first + PageOfMembers && i < std::ssize(uids); ++i)
        reply.edit("users").append(
            JsonValue::object({{"name", uids[i]}, {"info", infoOf(visit, uid, uids[i])}}));
    return reply;
}

JsonValue listUnread(Visit& visit, const std::string& uid) {
    JsonValue reply;
    // Needs no membership, since it serves the time between login and entering; reading does not
    // remove anything.
    addMessages(reply, chat::saved(visit)["whispers"][uid], 0, visit.fields["until"].asInt64());
    return reply;
}

JsonValue listHistory(Visit& visit, const std::string& uid) {
    if (!isMember(visit, uid)) return coded(ChatKit::ConnectionLost);
    return JsonValue::object({{"messages", chat::saved(visit)["lines"]}});
}

JsonValue say(Visit& visit, const std::string& uid) {
    if (!isMember(visit, uid)) return coded(ChatKit::ConnectionLost);
    const std::string receiver = visit.fields["receiver"].asText(), text = visit.fields["text"].asText();
    // A whisper needs a receiver who has a profile or is one of the others; an empty receiver
    // means the room.
    Turn::require(
        text.size() <= LongestPayload && (receiver.empty() || !infoOf(visit, uid, receiver).empty()),
        "undeliverable");
    if (!receiver.empty()) chat::expectAnswer(visit, uid, receiver);
    return JsonValue::object({{"message", chat::post(visit, uid, receiver, text)}});
}

JsonValue tellNews(Visit& visit, const std::string& uid) {
    // Both answers mean the player is out; the mark left by the "remove" order decides which one
    // is told.
    if (!isMember(visit, uid))
        return coded(chat::memory(visit)["removed"].has(uid) ? ChatKit::Removed : ChatKit::ConnectionLost);
    chat::memory(visit).edit("members").set(uid, Turn::now());
    forgetRead(visit, uid);
    // Before the messages are gathered, so lines and answers that fall due now are in this very
    // reply.
    chat::letOthersTalk(visit, uid);
    JsonValue reply;
    addMessages(reply, chat::saved(visit)["lines"], visit.fields["after"].asInt64());
    // The same "after" serves both lists because their ids come from one counter.
    addMessages(reply, chat::saved(visit)["whispers"][uid], visit.fields["after"].asInt64());
    return reply;
}

// server chat say UID PAYLOAD [TIMES] | whisper UID PAYLOAD | long UID | pose UID NAME | full | free | quiet
// | drop | remove
void obey(Visit& visit) {
    // Words left out become empty strings, so the orders below can read all four.
    visit.words.resize(4);
    const std::string order = visit.words[0], sender = visit.words[1], player = visit.lastPlayer();
    if (order == "say" || order == "whisper") {
        for (int i = 0; i < std::clamp(leadingInt(visit.words[3]), 1, KeptLines); ++i)
            chat::post(visit, sender, order == "say" ? "" : player, visit.words[2]);
    } else if (order == "long") {
        chat::post(visit, sender, "",
                   JsonValue::object({{"type", 3}, {"text", std::string(100'000, 'w')}}).write());
    } else if (order == "pose") {
        // A claim of a bare name under any uid. Being a published profile, it also stops
        // expectAnswer from arranging answers from that uid.
        const std::string claim = JsonValue::object({{"name", visit.words[2]}}).write();
        chat::saved(visit).edit("profiles").set(sender, base65_encode(claim));
    } else if (order == "full" || order == "free") {
        chat::memory(visit).set("is_full", order == "full");
    } else if (order == "quiet") {
        // No order here turns the talk on again. It silences the room lines; answers to whispers
        // still come.
        chat::memory(visit).set("is_quiet", true);
    } else {
        Turn::require(order == "drop" || order == "remove", "no such word for the chat");
        // The client learns of it when it next asks for news or tries to speak.
        chat::memory(visit).edit("members").remove(player);
        if (order == "remove") chat::memory(visit).edit("removed").set(player, true);
    }
}

const WebPages pages = {
    {"chat/login", checked(logIn)},        {"chat/logout", checked(logOut)},
    {"chat/profile", checked(publish)},    {"chat/user", checked(tellOfUser)},
    {"chat/enter", checked(enter)},        {"chat/members", checked(listMembers)},
    {"chat/offline", checked(listUnread)}, {"chat/history", checked(listHistory)},
    {"chat/send", checked(say)},           {"chat/news", checked(tellNews)},
};
const ScriptWords words = {{"chat", obey}};
// Points the client at the pages above; the "chat/" added here must match the start of their
// names.
const WebAddress address([](ClientSettings& settings, const std::string& url) {
    settings.chatUrl = url + "chat/";
});

}  // namespace

JsonValue chat::post(Visit& visit, const std::string& sender, const std::string& receiver,
                     const std::string& text) {
    // Raised before use, so ids begin at 1 and an "after" of 0 means everything kept.
    Turn::addTo(saved(visit).edit("latest"), 1);
    const JsonValue message = JsonValue::object(
        {{"id", saved(visit)["latest"]}, {"sender", sender}, {"receiver", receiver}, {"text", text}});
    JsonValue& list =
        receiver.empty() ? saved(visit).edit("lines") : saved(visit).edit("whispers").edit(receiver);
    list.append(message);
    // The limit holds for the room and for each receiver separately; the 51st message pushes out
    // the oldest, even an unread whisper.
    if (list.size() > KeptLines) list.removeItem(0);
    return message;
}

}  // namespace standin
