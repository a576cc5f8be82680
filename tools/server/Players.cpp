#include "tools/server/Players.h"

#include <filesystem>
#include <set>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tools/server/Commands.h"

namespace {

JsonValue readJson(const std::string& path, const std::string& name) {
    std::string reason;
    const JsonValue value = JsonValue::parse(Files::read(path).value_or(""), &reason);
    if (value.isNull()) logError("Server: can't read %s: %s", name.c_str(), reason.c_str());
    return value;
}

}  // namespace

bool Players::isNameTaken(std::string_view name) const {
    for (const auto& [uid, player] : m_all.members())
        if (player["state"]["player"]["name"].textView() == name) return true;
    return false;
}

void Players::requireFreeName(std::string_view name) const {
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
    for (int i = 0; i < Tries; ++i) {
        std::string name = anyOf("family");
        name += anyOf("given");
        if (!isNameTaken(name)) names.append(name);
    }
    m_nameGiver = turn.player();
    return names;
}

Turn Players::turnOf(const JsonValue& player, const JsonValue& command) {
    return {player, command, [this](const std::string& file) -> const JsonValue& {
                const auto [table, isNew] = m_tables.try_emplace(file);
                if (isNew) table->second = readJson(Files::packagedPath("download/" + file), file);
                return table->second;
            }};
}

void Players::applyPart(Turn& turn, JsonValue part) {
    const JsonValue award = part["award"];
    Turn::apply(turn.kept, part["kept"]);
    part.remove("kept");
    part.remove("award");
    Turn::apply(turn.state, part);
    turn.give(award);
}

void Players::applyPattern(Turn& turn, const std::string& pattern) const {
    std::error_code error;
    const std::filesystem::directory_iterator folder(m_patterns + pattern, error);
    const std::set<std::filesystem::path> files(begin(folder), end(folder));
    // Awards come last: they may count on what any other part brings.
    JsonValue awards = JsonValue::list();
    for (const std::filesystem::path& file : files) {
        JsonValue part = readJson(file, pattern + "/" + file.filename().string());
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
    applyPattern(turn, "new");
    Routine::run(Routine::Creation, turn);
    if (pattern != "new") applyPattern(turn, pattern);
    Routine::run(Routine::AfterCommand, turn);
    Routine::run(Routine::Finally, turn);
    m_all.set(identity.uid, turn.player());
}

JsonValue Players::play(const std::string& uid, const JsonValue& command,
                        const std::function<void(Turn&)>& answer) {
    Turn turn = turnOf(m_all[uid], command);
    Routine::run(Routine::BeforeCommand, turn);
    answer(turn);
    if (const JsonValue& name = turn.state["player"]["name"]; name != m_all[uid]["state"]["player"]["name"])
        requireFreeName(name.textView());
    Routine::run(Routine::AfterCommand, turn);
    Routine::run(Routine::Finally, turn);
    m_all.set(uid, turn.player());
    return turn.replyData();
}
