#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "engine/core/JsonValue.h"

std::string contentOf(const std::filesystem::path& file);
std::set<std::filesystem::path> filesIn(const std::filesystem::path& folder);

// A table that several rooms fill is a folder with the table's name, and a part for each room in it.
JsonValue readTable(const std::filesystem::path& path);
