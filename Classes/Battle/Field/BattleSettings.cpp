/*
 * Keeps a few choices in the device's settings and a list of voice packs in a JSON file. Speed is
 * stored per kind of battle, auto fight per player and group of kinds, and only with the
 * permission. The sound functions read the file afresh at each call and write it back whole, so
 * nothing is cached between them.
 */
#include "Classes/Battle/Field/BattleSettings.h"

#include <algorithm>

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

namespace {

// Patterns with isDefend share one key and all others another: for player 77, "77_DefendAutoFight"
// and "77_AutoFight".
std::string autoKey(Battle_Pattern kind) {
    return MPlayerData::UID() + (rules::rulesOf(kind).isDefend ? "_DefendAutoFight" : "_AutoFight");
}

std::string soundRecordPath() { return Files::writableDir() + "sound/soundRecord.json"; }

JsonValue readSoundRecord() {
    // A missing file, or one that holds no object, counts as an empty record.
    const JsonValue record = JsonValue::parse(Files::read(soundRecordPath()).value_or("{}"));
    return record.isObject() ? record : JsonValue::object();
}

void writeSoundRecord(const JsonValue& record) {
    if (!Files::writeSafely(soundRecordPath(), record.write(true)))
        logError("can't note which voices are here");
}

}  // namespace

bool BattleSettings::isRecordedFast(const BattleKind& kind) {
    // 2 is fast and 1 slower; anything else reads as slower too.
    return Settings::device().getInt(kind.speedKey) == 2;
}

void BattleSettings::recordSpeed(const BattleKind& kind, bool isFast) {
    if (*kind.speedKey) Settings::device().keep(kind.speedKey, isFast ? 2 : 1);
}

bool BattleSettings::isAutoPermission() { return PlayerVip::isAutoFight(); }

bool BattleSettings::getRecordAutoBattle(Battle_Pattern kind) {
    return isAutoPermission() && Settings::device().getBool(autoKey(kind));
}

void BattleSettings::recordAutoBattle(Battle_Pattern kind, bool isOn) {
    if (isAutoPermission()) Settings::device().keep(autoKey(kind), isOn);
}

bool BattleSettings::isStageSoundNew(const std::string& stage) {
    const int here = readSoundRecord()[stage]["sound_ver"].asInt32();
    return here == 0 || here < MLevel::getStageSoundVer(stage);
}

void BattleSettings::recordStageSound(const std::string& stage) {
    JsonValue record = readSoundRecord();
    // At least 1, since isStageSoundNew() takes 0 for missing and would call an unversioned pack
    // new for ever.
    const int version = std::max(1, MLevel::getStageSoundVer(stage));
    record.set(stage, JsonValue::object({{"sound_ver", version}, {"download", true}}));
    writeSoundRecord(record);
}

void BattleSettings::forgetLostSounds(const std::vector<std::string>& files) {
    // The loop runs over this copy while `record` changes.
    const JsonValue known = readSoundRecord();
    JsonValue record = known;
    // The underscore keeps stage "s_1" from matching a file "s_12_a".
    for (const auto& [stage, entry] : known.members())
        if (std::ranges::any_of(files,
                                [&](const auto& file) { return contains(file, std::string(stage) + '_'); }))
            record.set(stage, JsonValue());
    if (record != known) writeSoundRecord(record);
}
