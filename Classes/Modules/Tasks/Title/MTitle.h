#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Geometry.h"

class Sprite;

// The titles that a player can bear: how far each has come, and which were won since the player last looked.
// That is kept on the device, for each player.
class MTitle : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;
    struct Entry {
        std::string id;
        bool isWon = false;
        Amount count = 0;  // Towards its target.
    };
    static constexpr int Groups = 3;

    static MTitle* instance();

    static std::string nameOfId(Id id) { return row(id)["name"].asText(); }
    static std::string reward_descOfId(Id id) { return row(id)["reward_desc"].asText(); }
    static std::string conditionOfId(Id id) { return row(id)["target_desc"].asText(); }
    static Amount targetOfId(Id id) { return row(id)["target"].toAmount(); }
    static std::string iconOfId(Id id) { return row(id)["icon"].asText(); }
    static int sequencecOfId(Id id) { return row(id)["sequence"].toInt(); }
    static int moduleofId(Id id) { return row(id)["module"].toInt(); }  // Its group, from 1 on.
    static Color fontColorOfId(Id id);
    static std::string nameByRichTextOfId(Id id);
    static std::string pathOfId(Id id);  // Without an icon: the empty medal.
    static Ref<Sprite> headOfTitle(Id id);
    void onUpdateFinished() override { m_titles.load(); }

    // Those that the server lists: the one that is worn, then what was won, then the rest.
    static std::vector<Entry> titlesOfGroup(int group);
    static bool isGetted_title(Id id) { return instance()->m_states[id]["status"].asInt() == 1; }

    static bool hasNewTitle();  // Since the page was last opened.
    static bool isNewTitle_native(Id id);
    static bool isHasNew_MODULE(int group);    // Of those that it lists.
    static void removeNewTitle_native(Id id);  // The player has seen it.

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_states = {}; }

    static void title_setTitle(Id id, ForView<> worn);

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    static const JsonValue& row(Id id) { return instance()->m_titles[id]; }
    static void setHasNewTitle(bool has);

    Table m_titles{"json/title.json"};
    JsonValue m_states;  // By id; null until the server has told of them.
};
