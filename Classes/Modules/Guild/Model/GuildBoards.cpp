/*
 * Reads the guild's boards and messages from GuildState and sends the forum's commands to the
 * server. The boards come from the own guild's record, the messages from two maps of the member's
 * state: ids by board, and contents by id. Lookups of unknown ids give empty values, so a view may
 * ask before anything is loaded. Texts of the server's own boards and of the log pass through the
 * language tables, while players' messages have their bytes corrected.
 */
#include "Classes/Modules/Guild/Model/GuildBoards.h"

#include <set>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"

namespace {

const JsonValue& forumOfGuild() { return GuildState::own()["forum"]; }

// A board whose author is "system" holds keys for its texts instead of the texts themselves.
bool isServersBoard(const std::string& post) { return forumOfGuild()[post]["uid"].textView() == "system"; }

// The text is taken by value because the correction works in place, and the stored message must
// stay as it is.
std::string mended(std::string typed) {
    MTool::correctUtfBytes(typed);
    return typed;
}

}  // namespace

// By their weights, which may be moments: more than asInt() gives.
std::string GuildBoards::postAtIndex(int index) {
    // The weight is negated to put the highest first: 10, 30 and 20 come out as 30, 20, 10. The
    // sorting is done anew at each call, so an index holds just as long as the forum doesn't
    // change.
    const Ids posts = GuildState::sorted(GuildState::idsOf(forumOfGuild()),
                                         [](Id post) { return -forumOfGuild()[post]["sort"].asAmount(); });
    return index >= 0 && index < std::ssize(posts) ? posts[index] : "";
}

GuildBoards::Topic GuildBoards::topicOfPost(Id post) {
    // The title is looked at for the server's boards alone. A player's board that happens to be
    // called "gh_001" is therefore still a Sign, like any title not known here.
    const std::string title = isServersBoard(post) ? forumOfGuild()[post]["title"].asText() : "";
    return title == "gh_001" ? Natter : title == "gh_002" ? Fight : Sign;
}

std::string GuildBoards::textOfPost(Id post, const char* which) {
    const std::string text = forumOfGuild()[post][which].asText();
    return isServersBoard(post) ? MLanguage::getStringServer(text) : text;
}

std::string GuildBoards::lastMessageOfPost(Id post) {
    // A board without a last message shows its description instead.
    const std::string latest = forumOfGuild()[post]["new_msg"].asText();
    return latest.empty() ? descOfPost(post) : mended(latest);
}

long GuildBoards::lastTimeOfPost(Id post) { return forumOfGuild()[post]["add_time"].asTime(); }

const std::set<std::string>& GuildBoards::threadsOfPost(Id post) {
    // A reference is returned, so the empty set has to outlive the call. find() is used because it
    // adds no entry for an unknown board.
    static const std::set<std::string> none;
    const auto found = GuildState::member().threads.find(post);
    return found == GuildState::member().threads.end() ? none : found->second;
}

GuildBoards::Ids GuildBoards::latestMessages() {
    Ids ids;
    for (const auto& [post, threads] : GuildState::member().threads)
        if (post != LogPost) ids.insert(ids.end(), threads.begin(), threads.end());
    // Negated times put the newest first, across the boards and not board by board.
    return GuildState::sorted(ids, [](Id thread) { return -timeOfThread(thread); });
}

const JsonValue& GuildBoards::message(Id thread) {
    const auto found = GuildState::member().messages.find(thread);
    // The shared null value lets callers go on to read a field of a message that isn't there.
    return found == GuildState::member().messages.end() ? Module::JSON_NULL : found->second;
}

std::string GuildBoards::contentOfThread(Id thread) {
    const JsonValue& content = message(thread)["content"];
    // Entries of the log arrive as lists, from which the language table makes the sentence;
    // anything else in the log gives an empty text.
    if (postOfThread(thread) != LogPost) return mended(content.asText());
    return content.isList() ? MLanguage::getStringServer(content) : "";
}

bool GuildBoards::mayDeleteThread(Id thread) {
    // Officers may delete any message. Others may delete their own, until it is marked as essence.
    return isOfficer() || (authorOfThread(thread) == MPlayerData::UID() && !essenceOfThread(thread));
}

JsonValue GuildBoards::commandFor(Id post, Page page) {
    // Without an anchor the server is asked for the latest. Otherwise the anchor is an end of the
    // ids already held: with "101" to "105", Newer sends "105" and "desc", Older sends "101" and
    // "asc". A board with nothing held has no such end, so each page then becomes the latest.
    JsonValue command = JsonValue::list({"Clan.get_forum_message", post});
    const std::set<std::string>& held = threadsOfPost(post);
    if (page == Page::Latest || held.empty()) return command;
    command.append(page == Page::Newer ? *held.rbegin() : *held.begin());
    command.append(page == Page::Newer ? "desc" : "asc");
    return command;
}

void GuildBoards::getThread(Id post, Page page, ForView<> ended) {
    GuildState::ask(MNetwork::Command(commandFor(post, page)), nullptr, ended);
}

void GuildBoards::newThread(Id post, const std::string& text, ForView<> done) {
    GuildState::askFor(done, {"Clan.add_message", post, text});
}

void GuildBoards::deleteThread(Id thread, ForView<> done) {
    GuildState::askFor(done, {"Clan.del_message", thread});
}

void GuildBoards::setEssence(Id thread, bool isEssence, ForView<> done) {
    GuildState::askFor(done, {"Clan.jing_message", thread, isEssence ? 1 : 0});
}

void GuildBoards::newPost(const std::string& title, const std::string& desc, ForView<std::string> done) {
    GuildState::ask({"Clan.build_forum", title, desc}, [done](const JsonValue& data) {
        // The new board's id is the first one in the reply's forum; a reply without any yields an
        // empty id.
        const Ids posts = GuildState::idsOf(data["clan"]["forum"]);
        done(posts.empty() ? "" : posts.front());
    });
}

void GuildBoards::deletePost(Id post, ForView<> done) { GuildState::askFor(done, {"Clan.del_forum", post}); }
