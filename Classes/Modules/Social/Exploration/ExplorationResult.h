#pragma once

#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// How an expedition went. A route has three sections, which count from 1.
struct ExplorationResult {
    static constexpr int Sections = 3;
    enum Mark { NotReached, Passed, Beaten, Lost };
    struct Verdict {
        const char* key;  // Of the server's texts.
        bool isGood;
    };

    std::vector<JsonValue> awards;  // Section by section.
    int doubled = 0;                // Each is a section, or 0.
    int beatenIn = 0, lostIn = 0;

    static ExplorationResult of(const JsonValue& record);
    Mark markOf(int section) const;
    Verdict verdictOf(int section) const;
};
