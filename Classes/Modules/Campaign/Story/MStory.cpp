/*
 * Reads the story table, in which a row is a chapter and its columns hold comma-separated lists
 * that belong together by place. reachedPartOf turns such a row into a Chapter with the sections
 * whose stage is available, and both the album's list and isReached rest on it. Questions about a
 * single section first look for its row with chapterRowOf. The bookmark is kept in PlayerSettings,
 * the switch for automatic replay in the device's settings.
 */
#include "Classes/Modules/Campaign/Story/MStory.h"

#include <algorithm>
#include <map>

#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

namespace {

// Limits only what get_story_array lists; chapterRowOf also finds rows beyond it.
constexpr int lastChapterId = 99;

std::vector<std::string> listOf(const JsonValue& row, const char* column) {
    return split(row[column].textView(), ",");
}

MStory::Chapter reachedPartOf(const JsonValue& row) {
    MStory::Chapter chapter{row["word_name"].asText(), row["map"].asText()};
    const auto ids = listOf(row, "serif_id"), names = listOf(row, "dungeon_name"),
               stages = listOf(row, "unlock");
    // The shortest list sets the end, so five ids with four names give four sections at most.
    for (std::size_t i = 0; i < std::min({ids.size(), names.size(), stages.size()}); ++i) {
        if (!MLevel::isStageAvailable(stages[i])) continue;
        std::vector<std::string> words = split(names[i], ":");
        // "a:b" becomes title "a" and name "b". A name without a colon leaves both empty, and
        // parts after the second are dropped.
        if (words.size() < 2) words = {"", ""};
        chapter.sections.push_back({ids[i], words[0], words[1], stages[i]});
    }
    return chapter;
}

}  // namespace

std::vector<MStory::Chapter> MStory::get_story_array() {
    // The map orders chapters by their number, whatever order the table has. If two rows share an
    // id, emplace keeps the first.
    std::map<int, Chapter> byId;
    for (const auto& [key, row] : instance()->m_story.rows().members())
        if (const int id = row["id"].toInt(); id >= 0 && id <= lastChapterId)
            if (Chapter chapter = reachedPartOf(row); !chapter.sections.empty())
                byId.emplace(id, std::move(chapter));
    std::vector<Chapter> chapters;
    for (auto& [id, chapter] : byId) chapters.push_back(std::move(chapter));
    return chapters;
}

const JsonValue& MStory::chapterRowOf(const std::string& section) {
    const Table& story = instance()->m_story;
    for (const auto& [key, row] : story.rows().members())
        if (contains(row["serif_id"].textView(), section)) return story[key];
    return JSON_NULL;
}

// Finding the row isn't enough: the section must also be among the row's reached sections,
// compared by its whole id.
bool MStory::isReached(const std::string& section) {
    return std::ranges::count(reachedPartOf(chapterRowOf(section)).sections, section, &Section::id) > 0;
}

// Searches the full list, reached or not, so callers check the result with isReached. With
// "dungeon_1_1,dungeon_1_2" the first leads to the second, and the second to an empty text.
std::string MStory::getNextStage(const std::string& section) {
    const std::vector<std::string> ids = listOf(chapterRowOf(section), "serif_id");
    const auto found = std::ranges::find(ids, section);
    return found == ids.end() || found + 1 == ids.end() ? "" : found[1];
}

// Gives the name as the table has it, colon included. An unknown section gives an empty text, a
// known one without a name "Null".
std::string MStory::titleOfSection(const std::string& section) {
    const JsonValue& row = chapterRowOf(section);
    const auto ids = listOf(row, "serif_id"), names = listOf(row, "dungeon_name");
    const std::size_t place = std::ranges::find(ids, section) - ids.begin();
    return place == ids.size() ? "" : place < names.size() ? names[place] : "Null";
}

std::string MStory::titleOfCharpter(const std::string& section) {
    std::string title;
    for (const auto& [key, row] : instance()->m_story.rows().members())
        if (contains(row["serif_id"].textView(), section)) title = row["word_name"].asText();
    return title;
}

MStory::Bookmark MStory::bookmark() {
    return {PlayerSettings::getIntegerForKey("vstory_current_page"),
            PlayerSettings::getIntegerForKey("vstory_m_select")};
}

void MStory::setBookmark(Bookmark place) {
    PlayerSettings::setIntegerForKey("vstory_current_page", place.chapter);
    PlayerSettings::setIntegerForKey("vstory_m_select", place.section);
}

// The id counts from 1, the bookmark from 0: "dungeon_1_2" gives chapter 0, section 1. An id of
// fewer than three parts leaves the bookmark as it was.
void MStory::setBookmark(const std::string& section) {
    const std::vector<std::string> parts = split(section, "_");
    if (parts.size() >= 3) setBookmark(Bookmark{leadingInt(parts[1]) - 1, leadingInt(parts[2]) - 1});
}

bool MStory::autoReviewStory() { return Settings::device().getBool("auto_review"); }

void MStory::setReiewStoryAuto(bool automatic) { Settings::device().keep("auto_review", automatic); }

std::vector<StoryMsg> MStory::loadMonsterStory(const std::string& monster, StoryLines::Moment moment) {
    const char* const mark = moment == StoryLines::Moment::Beginning ? "_S_" : "_E_";
    std::vector<StoryMsg> lines;
    for (const auto& [key, row] : MCondition::instance()->driftStories().members()) {
        // Without a monster there are no lines; an empty text would otherwise be found in every
        // key.
        if (monster.empty() || !contains(key, monster) || !contains(key, mark)) continue;
        lines.push_back(StoryLines::ofRow(row));
        // The voice is named after the row's key, so renaming a key means renaming its sound file.
        lines.back().voice = std::string(key) + ".mp3";
    }
    return lines;
}
