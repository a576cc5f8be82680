#pragma once

#include <filesystem>

#include "engine/core/JsonValue.h"

// The packages of art that the client brings along, listed as a resource server lists its own: {"card_1012":
// {"ver": 3}}. A sum of the files serves as the version, so that nobody has to count.
JsonValue versionsOfArt(const std::filesystem::path& general);
