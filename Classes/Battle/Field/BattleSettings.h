#pragma once

#include <string>
#include <vector>

#include "Classes/Battle/BattleKind.h"

// What this device remembers of battles: the speed for each kind, each player's choice of auto fight, and
// whose voices it has.
class BattleSettings {
public:
    static bool isRecordedFast(const BattleKind& kind);
    static void recordSpeed(const BattleKind& kind, bool isFast);

    // Guards have a choice of their own. Without the permission it is off, and nothing is kept.
    static bool isAutoPermission();
    static bool getRecordAutoBattle(Battle_Pattern kind);
    static void recordAutoBattle(Battle_Pattern kind, bool isOn);

    // The stage's sound pack is missing, or older than its table says. A drift's boss has one too, under its
    // own name and without a version.
    static bool isStageSoundNew(const std::string& stage);
    static void recordStageSound(const std::string& stage);
    static void forgetLostSounds(const std::vector<std::string>& files);  // Their packs are fetched again.
};
