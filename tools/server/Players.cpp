/*
 * Makes players out of pattern folders and plays commands on them. Both create and play work on a
 * Turn, let patterns, routines or the command's answer change it, and put its player back into
 * m_all as a late step, so an exception on the way leaves the stored record alone. The patterns'
 * values pass through merge and resolved, which call each other down through nested objects and
 * lists.
 */
#include "tools/server/Players.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "tools/server/Commands.h"
#include "tools/server/world/Deeds.h"
#include "tools/server/world/Others.h"

namespace standin {

namespace {

void merge(JsonValue& target, const JsonValue& change);

JsonValue resolved(const JsonValue& value) {
    // An object is merged into an empty one, so that its nulls fall away and its times are worked
    // out at every depth. For a plain value this result stays unused.
    JsonValue result = value.isObject() ? JsonValue::object() : JsonValue::list();
    merge(result, value);
    for (const JsonValue& item : value.items()) result.append(resolved(item));
    if (value.isObject() || value.isList()) return result;
    if (value.isInt()) return std::clamp(value.asInt64(), -Turn::MostAmount, Turn::MostAmount);
    const std::string_view text = value.textView();
    if (text == "@null") return nullptr;
    // Gives the date as text, such as "20240305" from (2024 * 100 + 3) * 100 + 5. It is the date
    // on which the daily period around the moment began, which need not be the moment's own.
    if (const auto day = text.starts_with("@date ") ? calendar::momentOf(text.substr(6)) : std::nullopt) {
        const calendar::Date date = calendar::dateOf(calendar::Daily.at(*day).begin);
        return std::to_string((date.year * 100 + date.month) * 100 + date.day);
    }
    const auto moment = text.starts_with('@') ? calendar::momentOf(text.substr(1)) : std::nullopt;
    // A text with @ that names no moment stays as it is.
    return moment ? JsonValue(*moment) : value;
}

// {"a": {"x": 1, "y": 2}} changed by {"a": {"x": null, "z": 3}} becomes {"a": {"y": 2, "z": 3}}. A
// list is replaced as a whole, and so is anything that isn't an object on both sides.
void merge(JsonValue& target, const JsonValue& change) {
    for (const auto& [name, value] : change.members()) {
        if (value.isNull())
            target.remove(name);
        else if (value.isObject() && target[name].isObject())
            merge(target.edit(name), value);
        else
            target.set(name, resolved(value));
    }
}

}  // namespace

bool Players::isNameTaken(std::string_view name) {
    for (const auto& [uid, player] : m_all.members())
        if (player["state"]["player"]["name"].textView() == name) return true;
    return std::ranges::count(others::all(turnOf({})), name, &Other::name) > 0;
}

void Players::requireFreeName(std::string_view name) {
    Turn::require(!isNameTaken(name), "名字已被使用", NameTaken);
}

JsonValue Players::randomNames() {
    constexpr int Tries = 10;
    Turn turn = turnOf(m_nameGiver);
    const auto anyOf = [&](const char* part) {
        const JsonValue& choices = turn.table("json/random_name.json")[part];
        return choices[turn.random(0, choices.size() - 1)].asText();
    };
    JsonValue names = JsonValue::list();
    // These are tries, not names: taken ones are dropped, so the list may be shorter, even empty.
    for (int i = 0; i < Tries; ++i) {
        std::string name = anyOf("family");
        name += anyOf("given");
        if (!isNameTaken(name)) names.append(name);
    }
    // Keeps the seed as the draws left it; without this the next call would start from the same
    // one.
    m_nameGiver = turn.player();
    return names;
}

// "kept" and "award" are taken out before the rest is merged, or they would end up in the state.
// The award comes last, so that a value set by the same part doesn't overwrite it.
void Players::applyPart(Turn& turn, JsonValue part) {
    const JsonValue award = part["award"];
    merge(turn.kept, part["kept"]);
    part.remove("kept");
    part.remove("award");
    merge(turn.state, part);
    turn.give(award);
}

void Players::applyPattern(Turn& turn, const std::string& pattern) const {
    std::error_code error;
    const std::filesystem::directory_iterator folder(m_patterns + pattern, error);
    // The set sorts the paths, since a directory is listed in no certain order. A folder that
    // can't be opened gives an empty set, and the pattern then changes nothing.
    const std::set<std::filesystem::path> all(begin(folder), end(folder));
    // The rooms' parts go on top of the player's record.
    std::vector files(all.begin(), all.end());
    // Stable, so the others stay sorted: a.json, player.json, z.json become player.json, a.json,
    // z.json.
    std::ranges::stable_partition(files, [](const auto& file) { return file.filename() == "player.json"; });
    // Awards come last: they may count on what any other part brings.
    JsonValue awards = JsonValue::list();
    for (const std::filesystem::path& file : files) {
        JsonValue part = Library::read(file, pattern + "/" + file.filename().string());
        awards.append(part["award"]);
        part.remove("award");
        applyPart(turn, part);
    }
    for (const JsonValue& award : awards.items()) turn.give(award);
}

void Players::create(const Identity& identity, const std::string& pattern) {
    Turn turn = turnOf({});
    turn.edit({"player"}) = JsonValue::object({{"uid", identity.uid},
                                               {"name", identity.name},
                                               {"leader_card", identity.leader},
                                               {"create_time", Turn::now()}});
    // Set before the patterns are applied, so that a pattern's own "seen" wins.
    turn.kept.set("seen", Turn::now());
    applyPattern(turn, "new");
    Routine::run(Routine::Creation, turn);
    // Every player starts from "new"; another pattern comes after the creation routines, so its
    // values replace theirs.
    if (pattern != "new") applyPattern(turn, pattern);
    Routine::run(Routine::AfterCommand, turn);
    Routine::run(Routine::Finally, turn);
    m_all.set(identity.uid, turn.player());
}

JsonValue Players::play(const std::string& uid, const JsonValue& command,
                        const std::function<void(Turn&)>& answer, Turn::Telling telling) {
    const calendar::Pretence oneMoment(Turn::now());  // No day turns in the middle of a command.
    Turn turn = turnOf(m_all[uid], command);
    // Goes before the other steps, so that they find the player's record brought up to the
    // present.
    Schedule::catchUp(turn);
    Routine::run(Routine::BeforeCommand, turn);
    answer(turn);
    // Raised after the answer, so a command that was refused doesn't count as a deed.
    if (command[0].isText()) deeds::raise(turn, turn.text(0));
    // The stored record still has the old name here, which shows a change by whatever command made
    // it. An unchanged name must not be checked, as the player's own entry would make it taken.
    if (const JsonValue& name = turn.state["player"]["name"]; name != m_all[uid]["state"]["player"]["name"])
        requireFreeName(name.textView());
    Routine::run(Routine::AfterCommand, turn);
    Routine::run(Routine::Finally, turn);
    m_all.set(uid, turn.player());
    return turn.replyData(telling);
}

}  // namespace standin
