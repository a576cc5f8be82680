#pragma once

#include <string_view>

struct Gate;

// The guide that each feature has of its own: what the server has marked of it, and whether it is due. Pages
// ask MTutorial, which has all of these, or rather a Lesson, which also knows when to let the player go. What
// also hangs on the facts of a room is asked there, as MFarm::isForcingSeed().
struct FeatureGuides {
    static bool isPending(std::string_view flag);
    static bool isDue(const Gate& gate, std::string_view flag);  // Its feature is open, and it is pending.

    // --- What is still to be shown
    static bool isDriftStart() { return isPending("start"); }
    static bool isDriftEye() { return isPending("eye"); }
    static bool isDriftSlide() { return isPending("slide"); }
    static bool isDriftChest() { return isPending("chest"); }
    static bool isDriftEnding() { return !isPending("boss") && isPending("ending"); }
    static bool isHeroStrenthStart() { return !isPending("hero_strength_start"); }
    static bool isFarmStart() { return isPending("enter_farm"); }
    static bool isFarmResource() { return isPending("get_farm_resource"); }
    static bool isSeedStart() { return isPending("enter_farm2"); }
    static bool isFarmSeed() { return isPending("farm_seed"); }
    static bool isFarmHelp() { return isPending("water"); }
    static bool isBathhouseStart() { return !isPending("chat_start"); }
    static bool isBathhouseEnd() { return !isPending("chat_end"); }
    static bool isInBathhouseGuide() { return isBathhouseStart() && !isBathhouseEnd(); }
    static bool getIsCompleteExplore() { return isPending("explore"); }  // True while it is not.
    static bool isGoblinExchange() { return isPending("spirit_exchange"); }
    static bool isGoblinEquip() { return isPending("spirit_equip"); }

    // --- Which guide is due
    static bool isForcingDrift();
    static bool isForcingTask();
    static bool isForcingLimitLevel();
    static bool isForcingHeroStrenth();
    static bool isForcingFarm();
    static bool isForcingGuild();
    static bool isForcingPotential();
    static bool isForcingArena();
    static bool isForcingExplore();
    static bool isForcingTitle();
    static bool isForcing_forge_new();
    static bool isForcing_forge_award();
    static bool isForcing_duanzao_hecheng();
    static bool isForcing_duanzao_hecheng_facailiao();
};
