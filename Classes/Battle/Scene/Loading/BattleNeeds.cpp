/*
 * Works out which files a battle needs and the device lacks, and gives them as download items. A
 * Needs collector is fed with story speakers, the server's reply, stage monsters and voice packs,
 * and turns each id into figures, effects or sounds. Art is listed only if its file is absent and
 * ResConfig knows an item for it. The background comes last and goes straight into the list.
 */
#include "Classes/Battle/Scene/Loading/BattleNeeds.h"

#include <algorithm>
#include <cctype>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace {

constexpr const char* Figures = "download/animates/hero/";

// Ids come from the server, and become parts of paths and addresses.
bool isPlainId(std::string_view id) {
    // Takes an unsigned char because std::isalnum is undefined for the negative values that a
    // plain char may hold.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; };
    return !id.empty() && std::ranges::all_of(id, isPlain);
}

// An id that is not plain counts as not missing, so nothing is requested for it. That covers empty
// names, and particle names too, since "x.plist" has a dot.
bool isMissing(const std::string& folder, const std::string& id, const char* ending) {
    return isPlainId(id) && !Files::exists(folder + id + ending);
}

const ResConfig& packages() { return *ResConfig::sharedResConfig(); }

class Needs {
public:
    // A "card_" id is listed only if neither the figure of its front model nor one under its own
    // id exists.
    void addFighter(const std::string& id) {
        if (contains(id, "monster_")) {
            for (const auto skillOf : {MMonster::skill1OfId, MMonster::skill2OfId, MMonster::skill3OfId})
                addSkill(skillOf(id));
            // A monster's figure is that of its model, so the model goes through here again as a
            // card. A model that is itself a monster becomes empty text, which matches neither
            // prefix and ends the recursion after one step.
            return addFighter(contains(MMonster::modelOfId(id), "monster_") ? "" : MMonster::modelOfId(id));
        }
        if (!contains(id, "card_")) return;
        // Several heroes may share one figure.
        if (!Files::exists(Figures + HeroTypes::frontModelOfId(id) + ".sprites") &&
            isMissing(Figures, id, "_f.sprites"))
            add(packages().itemOf(id + "_f.sprites"));
        addSkill(HeroTypes::skillOfId(id));
    }

    void addSkill(std::string_view skill) {
        const MCondition& tables = *MCondition::instance();
        for (const EffectArt& art : {tables.getSkillCastEffect(skill), tables.getSkillOnEffect(skill)})
            if (isMissing(art.folder, art.name, ".sprites"))
                add(packages().itemOfEffect(art.name + ".sprites"));
    }

    // Lists are not searched: they hold numbers.
    void addAllIn(const JsonValue& object) {
        // Goes down through nested objects and judges values by their names alone, so a fighter is
        // found at whatever depth its "sid" stands.
        for (const auto& [name, value] : object.members()) {
            if (name == "sid") addFighter(value.asText());
            if (contains(name, "beskill")) addSkill(value["id"].textView());
            if (contains(name, "skill_") && !value.isInt()) addSkill(name);
            addAllIn(value);
        }
    }

    // Does not look whether the pack is already there: missingForBattle checks that first, while
    // voicePacksOf takes each stage it is given.
    void addVoices(const std::string& pack) {
        const std::string& server = packages().getDownloadUrl();
        if (isPlainId(pack) && !server.empty())
            add(ResItem{.url = server + "sound/" + pack + ".zip",
                        .tag = pack,
                        .kind = ResItem::StageSound,
                        .arrived = [pack] { BattleSettings::recordStageSound(pack); }});
    }

    std::vector<ResItem> items;

private:
    // Drops what has no item, and keeps the first of several with the same url, so that heroes who
    // share a skill cause one download.
    void add(std::optional<ResItem> item) {
        if (item && std::ranges::find(items, item->url, &ResItem::url) == items.end())
            items.push_back(std::move(*item));
    }
};

}  // namespace

std::string backgroundOfBattle(const BattleLaunch& launch) {
    const BattleKind& kind = *launch.kind;
    const std::string name = kind.chooseBackground ? kind.chooseBackground(launch) : kind.background;
    // The name becomes part of a path, so an empty or otherwise unfit one gives way to a fixed
    // background.
    return isPlainId(name) ? name : "bg_zdcj_2";
}

std::vector<ResItem> missingForBattle(const BattleLaunch& launch, const JsonValue& reply) {
    const Battle_Pattern kind = launch.kind->pattern;
    const std::string stage = launch.text("stage");
    Needs needs;
    for (const std::string& card : MCondition::instance()->getStoryCard(stage)) needs.addFighter(card);
    needs.addAllIn(reply);
    if (kind == Battle_Pattern::Campaign || kind == Battle_Pattern::Tutorial) {
        std::vector<std::string> monsters, models;
        MLevel::getStageMonsterIds(stage, monsters, models);
        for (const std::string& monster : monsters) needs.addFighter(monster);
        if (MBattle::isStageSoundDownload(stage)) needs.addVoices(stage);
    }
    const std::string boss = reply["data"]["enemy"]["lineup"]["1"]["sid"].asText();
    const std::string voicesOfBoss = "area_special_" + boss;
    if (kind == Battle_Pattern::DriftBoss && !boss.empty() && BattleSettings::isStageSoundNew(voicesOfBoss))
        needs.addVoices(voicesOfBoss);

    // Relies on MBattle::open having set this parameter before it asks what is missing.
    const std::string background = launch.text("background");
    if (!ResConfig::isBackgroundExist(background))
        if (auto item = packages().itemOf(background)) needs.items.push_back(*item);
    return needs.items;
}

std::vector<ResItem> voicePacksOf(const std::vector<std::string>& stages) {
    Needs needs;
    for (const std::string& stage : stages) needs.addVoices(stage);
    return needs.items;
}
