#pragma once

#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// The logs of both arenas and the tower, in words.
enum class DuelLog { Arena, Trial, Tower };

// Rich text, in which names stand as they were written. Empty for an event of no known kind.
std::string sentenceOf(DuelLog log, const JsonValue& event);

struct DuelReport {
    std::string sentence;
    bool isWon = false;
};

// The newest first.
std::vector<DuelReport> reportsOf(DuelLog log, const JsonValue& events);
