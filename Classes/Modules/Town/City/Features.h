#pragma once

#include "Classes/Modules/Player/PlayerData/Gates.h"

// Something that the player can go to. The city, the feature page, the inbox and the list of taken awards all
// lead there through its row in Features.cpp:
//     Features::Arena.open();
struct Feature {
    void (*show)();
    const Gate* gate = nullptr;
    int (*news)() = nullptr;             // How much waits to be collected there.
    bool (*isTaughtInCity)() = nullptr;  // Its guide is due, and begins in the city.

    bool isOpen() const { return !gate || gate->isOpen(); }
    int countOfNews() const { return news && isOpen() ? news() : 0; }
    // Goes there, or says why not.
    void enter() const;
    // The same from outside the city, to which it leads while a guide waits there.
    void open() const;
};

struct Features {
    static const Feature PlayerCard, Friends, FriendRequests, FriendGifts, InviteCode, BeStrong;
    static const Feature House, Heroes, Strengthening, Awakening, Potential, Lineups, Combinations;
    static const Feature Equipment, EquipStrengthening, Forge, Inlay, InlayChoice, GemMerge;
    static const Feature Spirits, SpiritExchange, Bag, Handbook, Help, Story;
    static const Feature Summoning, PrestigeSummoning, Store;
    static const Feature Campaign, Drift, Expeditions, Arena, ArenaExchange, Tower;
    static const Feature Guild, GuildForum, GuildStore, GuildGuard;
    static const Feature Farm, FarmHelp, Kitchen, Bathhouse;
    static const Feature Tasks, Challenges, Titles, SevenDays, Welfare;
    static const Feature Activities, Announcements, LuckyWheel, MoneyTree;
};
