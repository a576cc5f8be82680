#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonValue.h"

// One line of a dialogue.
struct StoryMsg {
    enum Side { Neither, Left, Right };

    std::string name;
    std::string character;  // The hero or spirit whose picture speaks.
    std::string text;
    std::string voice;  // A file of the stage's sound pack; may be empty.
    int side = Neither;
};

// The dialogues of the story tables, whose rows are lines under keys such as "dungeon_1_1_5_01". In a row,
// "player" stands for the player's name and leader.
namespace StoryLines {

enum class Moment { Beginning, Ending };

// Without its voice.
StoryMsg ofRow(const JsonValue& row);
// The rows from key + "_01" on, up to the first gap.
std::vector<StoryMsg> ofStory(const JsonValue& table, const std::string& key, Moment moment);
// Those of all stages of a section, such as "dungeon_1_1".
std::vector<StoryMsg> ofSection(const JsonValue& table, const std::string& section, Moment moment);
// With the player's name in place of the first "player".
std::string withPlayerName(std::string text);
// How long a line stays when the story goes on by itself.
double readingTime(std::string_view text, double voiceSeconds);

}  // namespace StoryLines
