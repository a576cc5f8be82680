#pragma once

#include <set>

#include "Classes/Modules/Guild/Model/GuildDirectory.h"

// The part of MGuild that knows the forum and the log. In the server's words a board is a "post", and a
// message on it a "thread".
class GuildBoards : public GuildDirectory {
public:
    static constexpr const char* LogPost = "system";
    enum Topic { Natter, Fight, Sign, TopicCount };  // The server's own boards, which stand first.
    enum class Page { Latest, Newer, Older };

    static std::string postAtIndex(int index);  // Empty where there is none.
    static Topic topicOfPost(Id post);
    static std::string titleOfPost(Id post) { return textOfPost(post, "title"); }
    static std::string descOfPost(Id post) { return textOfPost(post, "desc"); }
    static std::string lastMessageOfPost(Id post);
    static long lastTimeOfPost(Id post);

    // The oldest first: ids are compared as texts.
    static const std::set<std::string>& threadsOfPost(Id post);
    static Ids latestMessages();  // Of all boards but the log.
    static std::string postOfThread(Id thread) { return message(thread)["forum_id"].asText(); }
    static std::string authorOfThread(Id thread) { return message(thread)["uid"].toText(); }
    static std::string contentOfThread(Id thread);  // As it is to be read.
    static long timeOfThread(Id thread) { return message(thread)["add_time"].asTime(); }
    static bool essenceOfThread(Id thread) { return message(thread)["jing"].asInt() == 1; }
    static bool mayDeleteThread(Id thread);

    // `ended` runs however the request did.
    static void getThread(Id post, Page page, ForView<> ended);
    static void newThread(Id post, const std::string& text, ForView<> done);
    static void deleteThread(Id thread, ForView<> done);
    static void setEssence(Id thread, bool isEssence, ForView<> done);
    // No page offers these two. The first tells the new board's id.
    static void newPost(const std::string& title, const std::string& desc, ForView<std::string> done);
    static void deletePost(Id post, ForView<> done);

protected:
    static JsonValue commandFor(Id post, Page page);

private:
    static const JsonValue& message(Id thread);
    static std::string textOfPost(Id post, const char* which);
};
