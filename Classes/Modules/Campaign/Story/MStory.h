#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Widgets/Story/StoryLines.h"

// The story as chapters and sections, for the album in which the player can read it again, and what the
// bosses of the drift say. A section, such as "dungeon_1_2", is all that is said in the stages whose ids
// begin so.
class MStory : public Module, public MUpdateDependency {
public:
    static MStory* instance() { return Session::manager<MStory>(); }

    void onUpdateFinished() override { m_story.load(); }
    void openPage(const JsonValue& parameters, View* owner) override;

    struct Section {
        std::string id;
        std::string title, name;  // "第一节", and what it is called.
        std::string stage;        // It can be read once this stage was reached.
    };
    struct Chapter {
        std::string title, map;
        std::vector<Section> sections;
    };
    // In their order, with only those sections that the player has reached.
    static std::vector<Chapter> get_story_array();
    static bool isReached(const std::string& section);
    static std::string getNextStage(const std::string& section);  // Empty at the end of its chapter.
    static std::string titleOfSection(const std::string& section);
    static std::string titleOfCharpter(const std::string& section);

    // Where the album opens.
    struct Bookmark {
        int chapter = 0, section = 0;
    };
    static Bookmark bookmark();
    static void setBookmark(Bookmark place);
    static void setBookmark(const std::string& section);
    // Whether a replay goes on by itself; for all players of the device.
    static bool autoReviewStory();
    static void setReiewStoryAuto(bool automatic);

    // What a boss of the drift says before or after its battle.
    static std::vector<StoryMsg> loadMonsterStory(const std::string& monster, StoryLines::Moment moment);

private:
    static const JsonValue& chapterRowOf(const std::string& section);

    Table m_story{"json/serif_new.json"};
};
