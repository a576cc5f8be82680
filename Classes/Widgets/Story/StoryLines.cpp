/*
 * Turns rows of the story tables into lines ready to be played. ofStory and ofSection pick the
 * rows and pass each through voicedLine, which adds a voice file named after the row's key to what
 * ofRow reads. Names, pictures and texts that depend on the player are settled in ofRow.
 */
#include "Classes/Widgets/Story/StoryLines.h"

#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/core/Text.h"

namespace {

constexpr std::string_view playerMark = "player";

StoryMsg voicedLine(std::string_view key, const JsonValue& row, StoryLines::Moment moment) {
    StoryMsg line = StoryLines::ofRow(row);
    line.voice = (moment == StoryLines::Moment::Ending ? "serif2_" : "") + std::string(key) + ".mp3";
    return line;
}

}  // namespace

std::string StoryLines::withPlayerName(std::string text) {
    if (const std::size_t place = text.find(playerMark); place != text.npos)
        text.replace(place, playerMark.size(), MPlayerData::name());
    return text;
}

StoryMsg StoryLines::ofRow(const JsonValue& row) {
    // A row with "speak2" has a text for each of the four leaders.
    const int leader = MPlayerData::leader_card_type();
    // Leader 1 reads "speak". Leader 3 reads "speak3", but only if "speak2" holds something other
    // than null or an integer.
    const bool hasOwnText = leader != 1 && !row["speak2"].isNull() && !row["speak2"].isInt();
    const bool isPlayer = row["name"].textView() == playerMark;
    return {.name = isPlayer ? MPlayerData::name() : row["name"].asText(),
            .character = isPlayer ? MPlayerData::leader_card() : row["chara_id_1"].asText(),
            .text = withPlayerName(row[hasOwnText ? "speak" + std::to_string(leader) : "speak"].asText()),
            .side = row["direction"].toInt()};
}

std::vector<StoryMsg> StoryLines::ofStory(const JsonValue& table, const std::string& key, Moment moment) {
    std::vector<StoryMsg> lines;
    for (int number = 1;; ++number) {
        // The key "dungeon_1_1_5" gives "dungeon_1_1_5_01" first.
        const std::string next = formatPrintf("%s_%02d", {key, number});
        if (!table.has(next)) return lines;
        lines.push_back(voicedLine(next, table[next], moment));
    }
}

std::vector<StoryMsg> StoryLines::ofSection(const JsonValue& table, const std::string& section,
                                            Moment moment) {
    std::vector<StoryMsg> lines;
    // The added "_" keeps section "dungeon_1_1" from taking the rows of "dungeon_1_10".
    for (const auto& [key, row] : table.members())
        if (key.starts_with(section + "_")) lines.push_back(voicedLine(key, row, moment));
    return lines;
}

double StoryLines::readingTime(std::string_view text, double voiceSeconds) {
    constexpr int bytesOfCharacter = 3;
    // A text of 30 bytes takes (10 + 1) * 0.1 + 2 = 3.1 seconds. With a voice of 5 seconds it
    // stays for 6.
    const double reading = (text.size() / bytesOfCharacter + 1) * 0.1 + 2;
    return reading > voiceSeconds ? reading : voiceSeconds + 1;
}
