/*
 * Reads a list into Recipes and answers questions about their values. readRecipes joins the lines
 * of an entry, cuts them into words, spreads the first word into paths and reads the other words
 * once for each path. The has, text, number and color getters note the names asked for, and
 * unknownValues compares against those notes, so it means something only after a maker has run.
 */
#include "Recipe.h"

#include <fstream>
#include <iomanip>
#include <sstream>
#include <stdexcept>

namespace {

// Two separators in a row give an empty part, but one at the very end does not: "a||b|" gives "a",
// "" and "b". Empty text gives no parts.
std::vector<std::string> split(const std::string& text, char separator) {
    std::vector<std::string> parts;
    std::istringstream stream(text);
    for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
    return parts;
}

// "a{1..3}" and "a{x,y}" give one name each.
std::vector<std::string> spread(const std::string& pattern) {
    const size_t open = pattern.find('{'), close = pattern.find('}', open);
    if (open == std::string::npos || close == std::string::npos) return {pattern};
    const std::string inside = pattern.substr(open + 1, close - open - 1);
    std::vector<std::string> choices = split(inside, ',');
    if (const size_t dots = inside.find(".."); dots != std::string::npos) {
        choices.clear();
        for (int i = std::stoi(inside); i <= std::stoi(inside.substr(dots + 2)); ++i)
            choices.push_back(std::to_string(i));
    }
    std::vector<std::string> names;
    // The rest of the pattern is spread in turn, so the last braces vary fastest: "a{1,2}{x,y}"
    // gives a1x, a1y, a2x, a2y.
    for (const std::string& choice : choices)
        for (const std::string& rest : spread(pattern.substr(close + 1)))
            names.push_back(pattern.substr(0, open) + choice + rest);
    return names;
}

// Words parted by spaces; a quoted part may hold spaces.
std::vector<std::string> wordsOf(const std::string& line) {
    std::vector<std::string> words;
    bool quoted = false, inWord = false;
    for (char c : line) {
        if (c == '"')
            quoted = !quoted;
        else if (!quoted && (c == ' ' || c == '\t'))
            inWord = false;
        else {
            // A word starts with its first character, not with a quote, so no word is ever empty
            // and readRecipes may look at words[0][0].
            if (!inWord) words.emplace_back();
            inWord = true;
            words.back() += c;
        }
    }
    if (quoted) throw std::runtime_error("a quote is left open");
    return words;
}

// What the braces of the pattern stand for in this one of its paths.
std::string choiceIn(const std::string& path, const std::string& pattern) {
    const size_t open = pattern.find('{'), close = pattern.rfind('}');
    if (open == std::string::npos || close == std::string::npos) return "";
    // Runs from the first brace to the last, with the text between: "a1_x.png" from
    // "a{1,2}_{x,y}.png" gives "1_x".
    return path.substr(open, path.size() - open - (pattern.size() - close - 1));
}

void readWord(Recipe& recipe, const std::string& word, size_t index) {
    int width = 0, height = 0;
    if (const size_t equals = word.find('='); equals != std::string::npos) {
        const std::vector<std::string> choices = split(word.substr(equals + 1), '|');
        // Alternatives go round with the index of the path: with "red|blue" the paths 0, 1 and 2
        // get red, blue and red.
        recipe.values[word.substr(0, equals)] = choices.empty() ? "" : choices[index % choices.size()];
    } else if (std::sscanf(word.c_str(), "%dx%d", &width, &height) == 2) {
        recipe.width = width;
        recipe.height = height;
    } else {
        recipe.kind = word;
    }
}

}  // namespace

std::vector<Recipe> readRecipes(const std::filesystem::path& list) {
    std::ifstream file(list);
    if (!file) throw std::runtime_error("Cannot read " + list.string());
    std::vector<Recipe> recipes;
    std::string folder, text;
    for (int number = 1; std::getline(file, text); ++number) {
        const std::string origin = list.filename().string() + ":" + std::to_string(number);
        // An indented line goes on with the one before it.
        for (std::string more; file.peek() == ' ' && std::getline(file, more); ++number) text += more;
        try {
            const std::vector<std::string> words = wordsOf(text);
            if (words.empty() || words[0][0] == '#') continue;
            if (words[0] == "in") {
                folder = words.at(1) + "/";
                continue;
            }
            const std::vector<std::string> paths = spread(words[0]);
            for (size_t i = 0; i < paths.size(); ++i) {
                Recipe& recipe = recipes.emplace_back();
                recipe.path = folder + paths[i];
                recipe.origin = origin;
                for (size_t word = 1; word < words.size(); ++word) readWord(recipe, words[word], i);
                // Waits until all words are read, as a later one may set the drawing again. For
                // "{sword,drop}.png drawing=old_*" the first path gets "old_sword".
                if (const auto name = recipe.values.find("drawing");
                    name != recipe.values.end() && name->second.ends_with('*'))
                    name->second.replace(name->second.size() - 1, 1, choiceIn(paths[i], words[0]));
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(origin + ": " + error.what());
        }
    }
    return recipes;
}

bool Recipe::has(const std::string& name) const {
    // Noted even when the value is absent; text, number and color all come through here.
    m_asked.insert(name);
    return values.count(name) > 0;
}

std::string Recipe::text(const std::string& name, const std::string& otherwise) const {
    return has(name) ? values.at(name) : otherwise;
}

float Recipe::number(const std::string& name, float otherwise) const {
    return has(name) ? std::stof(values.at(name)) : otherwise;
}

Color Recipe::color(const std::string& name, const std::string& otherwise) const {
    return colorOf(text(name, otherwise));
}

unsigned Recipe::seed() const {
    unsigned hash = 2166136261u;
    // FNV-1a over the path; bytes are taken as unsigned because the sign of char differs between
    // platforms.
    for (unsigned char byte : path) hash = (hash ^ byte) * 16777619u;
    return hash ^ hash >> 15;
}

std::string Recipe::fingerprint() const {
    std::ostringstream all;
    all << path << ' ' << kind << ' ' << width << 'x' << height;
    // The map is sorted, so the order of values on the line does not matter, and quoting keeps a
    // value with spaces from looking like two. The origin is left out, so moving a line changes
    // nothing.
    for (const auto& [name, value] : values) all << ' ' << name << '=' << std::quoted(value);
    return all.str();
}

std::vector<std::string> Recipe::unknownValues() const {
    std::vector<std::string> unknown;
    for (const auto& [name, value] : values)
        if (!m_asked.count(name)) unknown.push_back(name);
    return unknown;
}
