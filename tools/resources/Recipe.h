#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "Canvas.h"

// One thing to make: a line of a list, once its patterns are spread out. The makers ask for the values they
// know; what nobody asked for is a spelling mistake.
class Recipe {
public:
    std::string path;  // below the output folder
    std::string kind;
    int width = 0, height = 0;
    std::string origin;  // list and line, for messages
    std::map<std::string, std::string> values;

    bool has(const std::string& name) const;
    std::string text(const std::string& name, const std::string& otherwise = "") const;
    float number(const std::string& name, float otherwise) const;
    Color color(const std::string& name, const std::string& otherwise) const;
    // The same for the same path on every machine: gives like pictures each a look of its own.
    unsigned seed() const;
    // Changes when anything of the line does.
    std::string fingerprint() const;
    std::vector<std::string> unknownValues() const;

private:
    mutable std::set<std::string> m_asked;
};

std::vector<Recipe> readRecipes(const std::filesystem::path& list);

// Each writes its files below `folder` and returns their paths there.
using Maker = std::vector<std::string> (*)(const Recipe&, const std::filesystem::path& folder);
std::vector<std::string> makePicture(const Recipe&, const std::filesystem::path& folder);
std::vector<std::string> makeAnimation(const Recipe&, const std::filesystem::path& folder);
std::vector<std::string> makeFont(const Recipe&, const std::filesystem::path& folder);
std::vector<std::string> makeParticles(const Recipe&, const std::filesystem::path& folder);
std::vector<std::string> makeSound(const Recipe&, const std::filesystem::path& folder);
// The scores, and the stages' stories spoken, of this folder of resources.
std::vector<Recipe> recipesOfMusicAndVoices(const std::filesystem::path& source);
