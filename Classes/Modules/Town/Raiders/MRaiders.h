#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// The guide book: topics, each with some pages that are pictures. Where the player stopped in a topic is kept
// on the device.
class MRaiders : public Module, public MUpdateDependency {
public:
    struct Topic {
        std::string title, summary;
        std::string icon;       // A path; may be empty.
        std::string pages;      // What the pictures' names begin with.
        std::string pageCount;  // As the table has it.
    };
    struct Bookmark {
        int topic = 0;
        int page = 1;
        bool operator==(const Bookmark&) const = default;
    };

    static MRaiders* instance();
    void onUpdateFinished() override;

    static const std::vector<Topic>& topics() { return instance()->m_topics; }
    static std::string pictureAt(Bookmark place);
    // Over the ends of a topic into its neighbours; at the ends of the book they stay.
    static Bookmark next(Bookmark place);
    static Bookmark previous(Bookmark place);
    static Bookmark bookmarkOf(int topic);
    static void remember(Bookmark place);

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    Table m_table{"json/guide_help.json"};
    std::vector<Topic> m_topics;
};
