#pragma once

#include "benchmarks/GameStage.h"
#include "engine/core/Clock.h"

// Everything is open, no lesson is due, and there is news of all kinds.
inline constexpr const char* Veteran =
    R"({"player": {"uid": "7", "name": "百战老将", "level": 40, "exp": 14100, "gold": 20000,
    "coin": 2000000, "guild_gp": 2000, "leader_card": "card_4101", "inbox_num": 3, "friend_gift": 1, "chat_id": 1,
    "guide": {"step": 6, "pemoki_step": {"start": 1, "eye": 1, "slide": 1, "chest": 1, "boss": 1, "ending": 1,
        "guide888": 1, "growup_task": 1, "swear_new": 1, "title": 1, "enter_farm": 1, "get_farm_resource": 1,
        "clan": 1, "arena": 1, "spirit_exchange": 1, "spirit_equip": 1}}}})";

// The veteran, logged in, in made-up time.
struct Stay : GameStage {
    Stay() {
        Clock::takeOver(now);
        ManagerLists::merge(JsonValue::parse(Veteran));
    }
    ~Stay() { Clock::giveBack(); }

    void pass(int frames, double seconds = 1.0 / 60) {
        for (int i = 0; i < frames; ++i) {
            Clock::takeOver(now += seconds);
            showFrame(seconds);
        }
    }

    double now = 1704254400;
};
