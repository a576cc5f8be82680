#pragma once

#include <filesystem>
#include <map>
#include <string>

// What is said in each stage's stories and guides, in this folder of resources: a line each for `packVoices`.
std::map<std::string, std::string> linesOfStages(const std::filesystem::path& source);
// Speaks them, and packs them as a server hands them out.
void packVoices(const std::string& lines, const std::filesystem::path& file);
