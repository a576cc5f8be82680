#include "Classes/Modules/Tasks/Title/MTitle.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "engine/Sprite.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "libs/richtext/RichText.h"

namespace {

std::string settingOfNewTitle() { return MPlayerData::UID() + "hasNew_title"; }
bool isObtained(const JsonValue& state) { return state["status"].asInt() == 1; }

}  // namespace

MTitle* MTitle::instance() { return Session::manager<MTitle>(); }

Color MTitle::fontColorOfId(Id id) {
    constexpr Color colors[] = {{168, 252, 255}, {233, 168, 255}, {255, 201, 57}, {255, 70, 62}};
    const int grade = row(id)["colour"].toInt();
    return grade >= 1 && grade <= std::ssize(colors) ? colors[grade - 1] : Color{0, 0, 0};
}

std::string MTitle::nameByRichTextOfId(Id id) { return RichText::colored(fontColorOfId(id), nameOfId(id)); }

Ref<Sprite> MTitle::headOfTitle(Id id) { return Sprite::create(pathOfId(id)); }

bool MTitle::hasNewTitle() { return Settings::device().getBool(settingOfNewTitle()); }

void MTitle::updateData(const JsonValue& data) {
    // Those that the player had at the login are no news.
    for (const auto& [id, state] : data["task"]["title_task"].members())
        if (!m_states.isNull() && isObtained(state) && !isObtained(m_states[id]))
            Settings::device().keep(settingOfNewTitle(), true);
    if (data["task"].has("title_task") && m_states.isNull()) m_states = JsonValue::object();
    mergeMember(m_states, data["task"], "title_task");
}

void MTitle::showView(const JsonValue&, View*) {
    Settings::device().keep(settingOfNewTitle(), false);
    notYet("称号");
}
