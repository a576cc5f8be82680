#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

// One line of a scene file or of the kit, cut into its words. For this folder only.
struct SceneWords {
    using Named = std::vector<std::pair<std::string, std::string>>;

    std::vector<std::string> plain;  // The kind, then the member.
    Named named;                     // name=value
    std::size_t depth = 0;           // Two blanks of indentation each.
    int number = 0;                  // Of the line in its file, from 1.

    // Without empty lines and remarks.
    static std::vector<SceneWords> readLines(std::string_view text);
    // Null: the line doesn't say.
    const std::string* find(std::string_view name) const;
};
