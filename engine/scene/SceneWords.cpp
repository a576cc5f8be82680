/*
 * Cuts a text into lines and those into words, for scene files and the kit alike. readLines()
 * turns indentation into depth and leaves the rest of a line to readWords(), which sorts the words
 * into plain ones and name=value pairs.
 */
#include "engine/scene/SceneWords.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

// Keeps the depth at 100 or less, and with it the list of kinds that SceneKit sizes by depth.
constexpr std::size_t DeepestIndent = 200;

// Words between blanks; "quoted ones" may hold blanks, \" and \n. A # after a blank begins a remark.
SceneWords readWords(std::string_view line) {
    SceneWords words;
    std::size_t i = 0;
    while (i < line.size()) {
        if (line[i] == ' ' || line[i] == '\t') {
            ++i;
            continue;
        }
        // Tested only where a word begins, so the # in `color=#ff8000` is part of the value.
        if (line[i] == '#') break;
        std::string name, value;
        bool hasName = false, quoted = false;
        // Blanks end a word only outside quotes; a quote that isn't closed runs to the end of the
        // line.
        for (; i < line.size() && (quoted || (line[i] != ' ' && line[i] != '\t')); ++i) {
            const char c = line[i];
            if (c == '"') {
                quoted = !quoted;
            } else if (quoted && c == '\\' && i + 1 < line.size()) {
                value += line[++i] == 'n' ? '\n' : line[i];
            } else if (c == '=' && !quoted && !hasName) {
                // What was gathered so far turns out to be the name. Only the first = outside
                // quotes splits, so `text=a=b` has the value a=b.
                name = std::exchange(value, "");
                hasName = true;
            } else {
                value += c;
            }
        }
        if (hasName)
            words.named.emplace_back(name, value);
        else
            words.plain.push_back(value);
    }
    return words;
}

}  // namespace

std::vector<SceneWords> SceneWords::readLines(std::string_view text) {
    std::vector<SceneWords> lines;
    text = withoutMark(text);
    for (int number = 1; !text.empty(); ++number) {
        const auto end = std::min(text.find('\n'), text.size());
        std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        const std::size_t indent = line.find_first_not_of(' ');
        // Skipped lines are still counted, so the numbers match the file.
        if (indent == std::string_view::npos || line[indent] == '#') continue;
        SceneWords& words = lines.emplace_back(readWords(line.substr(indent)));
        // An odd blank is dropped: three blanks are depth 1.
        words.depth = std::min(indent, DeepestIndent) / 2;
        words.number = number;
    }
    return lines;
}

const std::string* SceneWords::find(std::string_view name) const {
    for (const auto& word : named)
        if (word.first == name) return &word.second;
    return nullptr;
}
