#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// A task or a goal: its row of the table, and how far the player has come with it.
struct Task {
    enum Status { Open, Claimable, Claimed };
    // Of those that lead nowhere; MTask::task_goto() knows all others.
    enum Route { JustPlay = -1, JustWait = 0 };

    std::string name() const { return row["task_name"].asText(); }
    std::string desc() const { return row["task_desc"].asText(); }
    std::string picture() const { return "download/images/quest/" + row["icon"].asText(); }
    const JsonValue& reward() const { return row["reward"]; }
    int route() const { return row["route"].toInt(); }
    int day() const { return row["effect_day"].toInt(); }  // Of the first week.

    // "done/target". One without a counter is done once.
    bool counts() const { return row["count"].toInt() != 0; }
    Amount target() const { return counts() ? parameter().toAmount() : 1; }
    Amount done() const { return status != Open ? target() : counts() ? num : 0; }
    // What it asks for: an amount, a stage, an area.
    const JsonValue& parameter() const {
        return row["parameters"].isList() ? row["parameters"][0] : row["parameters"];
    }

    std::string id;
    JsonValue row;
    int status = Open;
    Amount num = 0;
};
