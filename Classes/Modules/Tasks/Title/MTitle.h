#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "engine/Geometry.h"

class Sprite;

// The titles that a player can bear, as awards show them, and whether one is new. Their page isn't built yet.
class MTitle : public Module, public MUpdateDependency {
public:
    static MTitle* instance();

    using Id = const std::string&;

    static std::string nameOfId(Id id) { return row(id)["name"].asText(); }
    static std::string reward_descOfId(Id id) { return row(id)["reward_desc"].asText(); }
    static std::string iconOfId(Id id) { return row(id)["icon"].asText(); }
    static int sequencecOfId(Id id) { return row(id)["sequence"].toInt(); }
    static Color fontColorOfId(Id id);
    static std::string nameByRichTextOfId(Id id);
    static std::string pathOfId(Id id) { return "download/images/title/" + iconOfId(id) + ".png"; }
    static Ref<Sprite> headOfTitle(Id id);
    void onUpdateFinished() override { m_titles.load(); }

    static bool hasNewTitle();  // Since the player last looked; kept on the device.
    void updateData(const JsonValue& data) override;
    void onLogout() override { m_states = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    static const JsonValue& row(Id id) { return instance()->m_titles[id]; }

    Table m_titles{"json/title.json"};
    JsonValue m_states;  // By id; null until the server has told of them.
};
