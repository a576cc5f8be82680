/*
 * Follows the state of each title as the server tells it, and keeps on the device which were newly
 * won. An update is compared with the states held so far and only then merged into them, so a
 * title is news once, when its status turns to 1. The pages read groups, colours and pictures from
 * here. Two marks are kept apart: a flag that opening the page clears, and a list of ids that
 * shrinks as single titles are seen.
 */
#include "Classes/Modules/Tasks/Title/MTitle.h"

#include <algorithm>
#include <tuple>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/Quality.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/Sprite.h"
#include "engine/core/Settings.h"
#include "libs/richtext/RichText.h"

namespace {

constexpr int TitlePlaces = 50;
constexpr std::string_view TitlesOfStrength[] = {"title_004", "title_005", "title_006"};

// The player's UID leads every key, so players who share a device keep separate news.
std::string titleSetting(const std::string& name) { return MPlayerData::UID() + name; }
std::string settingOfNewTitle(int index) { return titleSetting("new_title_ID" + std::to_string(index)); }

std::vector<std::string> newTitles() {
    std::vector<std::string> ids;
    for (int index = 0; index < Settings::device().getInt(titleSetting("new_title_num")); ++index) {
        const JsonValue& id = Settings::device().get(settingOfNewTitle(index));
        if (id.textView().empty()) break;
        ids.push_back(id.asText());
    }
    return ids;
}

// Rewrites the whole list from index 0 and overwrites the entry behind it as well. Cutting three
// ids to two thus rewrites entries 0 and 1, clears entry 2 and stores the number 2.
void keepNewTitles(const std::vector<std::string>& ids) {
    const int count = static_cast<int>(ids.size());
    for (int index = 0; index < count; ++index) Settings::device().set(settingOfNewTitle(index), ids[index]);
    Settings::device().set(settingOfNewTitle(count), "");
    Settings::device().keep(titleSetting("new_title_num"), count);
}

}  // namespace

MTitle* MTitle::instance() { return Session::manager<MTitle>(); }

Color MTitle::fontColorOfId(Id id) {
    constexpr int Highest = 4, LeastQuality = 2;  // The lowest titles are as blue as things of two stars.
    const int grade = row(id)["colour"].toInt();
    // Grade 1 becomes quality 2 and grade 4 quality 5; a grade outside 1 to 4 gives black.
    return grade >= 1 && grade <= Highest ? colorOfQuality(grade - 1 + LeastQuality) : Color{0, 0, 0};
}

std::string MTitle::nameByRichTextOfId(Id id) { return RichText::colored(fontColorOfId(id), nameOfId(id)); }

std::string MTitle::pathOfId(Id id) {
    const std::string icon = iconOfId(id);
    return icon.empty() ? "ui/tasks/no_title.png" : "download/images/title/" + icon + ".png";
}

Ref<Sprite> MTitle::headOfTitle(Id id) { return Sprite::create(pathOfId(id)); }

std::vector<MTitle::Entry> MTitle::titlesOfGroup(int group) {
    std::vector<Entry> titles;
    for (const auto& [key, state] : instance()->m_states.members()) {
        const std::string id(key);
        const int place = sequencecOfId(id);
        // Only sequences from 0 to 49 are listed.
        if (state.isNull() || moduleofId(id) != group || place < 0 || place >= TitlePlaces) continue;
        // For these titles the progress is the formation's greatest strength, not the number that
        // the server sent.
        const bool isOfStrength = std::ranges::count(TitlesOfStrength, key) > 0;
        titles.push_back({id, isGetted_title(id),
                          isOfStrength ? MFormation::getMaxStrengthofFormation() : state["num"].asAmount()});
    }
    // False sorts before true: a worn title of sequence 9 comes before a won one of 3, and that
    // before an unwon one of 1.
    std::ranges::stable_sort(titles, {}, [worn = MPlayerData::getPlayerTitle()](const Entry& title) {
        return std::tuple(title.id != worn, !title.isWon, sequencecOfId(title.id));
    });
    return titles;
}

bool MTitle::hasNewTitle() { return Settings::device().getBool(titleSetting("hasNew_title")); }

void MTitle::setHasNewTitle(bool has) { Settings::device().keep(titleSetting("hasNew_title"), has); }

bool MTitle::isNewTitle_native(Id id) { return std::ranges::count(newTitles(), id) > 0; }

bool MTitle::isHasNew_MODULE(int group) {
    return std::ranges::any_of(titlesOfGroup(group), isNewTitle_native, &Entry::id);
}

void MTitle::removeNewTitle_native(Id id) {
    std::vector<std::string> ids = newTitles();
    if (std::erase(ids, id) > 0) keepNewTitles(ids);
}

void MTitle::updateData(const JsonValue& data) {
    if (!data["task"].has("title_task")) return;
    // Those that the player had at the login are no news.
    const bool isLogin = m_states.isNull();
    for (const auto& [id, state] : data["task"]["title_task"].members()) {
        // isGetted_title still sees the old state here, so this loop must run before the merge
        // below, or no title would ever count as new.
        if (isLogin || state["status"].asInt() != 1 || isGetted_title(std::string(id))) continue;
        std::vector<std::string> ids = newTitles();
        ids.emplace_back(id);
        keepNewTitles(ids);
        setHasNewTitle(true);
    }
    // From here on the states are not null, so later updates can bring news; onLogout makes them
    // null again.
    if (isLogin) m_states = JsonValue::object();
    mergeMember(m_states, data["task"], "title_task");
}

void MTitle::title_setTitle(Id id, ForView<> worn) {
    // While the tutorial forces a title, the command carries true as a third element.
    JsonValue command = JsonValue::list({"task.set_title", id});
    if (MTutorial::isForcingTitle()) command.append(true);
    MNetwork::requestFor(worn, MNetwork::Command(command));
}
