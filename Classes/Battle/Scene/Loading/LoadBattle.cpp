#include "Classes/Battle/Scene/Loading/LoadBattle.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/BattleSettings.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

const ViewBindings<LoadBattle> LoadBattle::bindings = {
    {"m_percent_label", &LoadBattle::m_percent_label},
    {"m_load_label", &LoadBattle::m_load_label},
};

namespace {

// Workers read the figures of a side while the scene is put together.
void prepareFigures(const JsonValue& side, const char* view, std::vector<Ref<Object>>& prepared) {
    if (const std::string id = side["sid"].asText(); !id.empty()) {
        const std::string card = contains(id, "monster_") ? MMonster::modelOfId(id) : id;
        prepared.push_back(
            CCHierarchiesSprite::prepare("download/animates/hero/", MHero::heroOfId(card)[view].asText()));
        return;
    }
    for (const auto& [name, part] : side.members()) prepareFigures(part, view, prepared);
}

void runBattle(const BattleLaunch& launch, const JsonValue& reply) {
    std::vector<Ref<Object>> figures;
    prepareFigures(reply["data"]["corps"], "model_b", figures);
    prepareFigures(reply["data"]["enemy"], "model_f", figures);
    if (const Ref<BattleScene> scene = BattleScene::createBattle(launch, reply))
        scene->runScene(launch.parameters);
}

std::vector<std::string> voicesIn(const std::vector<ResItem>& items) {
    std::vector<std::string> packs;
    for (const ResItem& item : items)
        if (item.kind == ResItem::StageSound) packs.push_back(item.tag);
    return packs;
}

}  // namespace

void LoadBattle::openBattle(const BattleLaunch& launch, const JsonValue& reply,
                            std::vector<ResItem> missing) {
    const Ref<LoadBattle> loader = missing.empty() ? nullptr : loadView<LoadBattle>("load_battle.ccbi");
    if (!loader) return runBattle(launch, reply);
    loader->m_launch = launch;
    loader->m_reply = reply;
    effects::loop(loader->m_load_label, {effects::FieldFolder, "jzz"}, {});
    loader->show(launch.parameters);
    loader->fetch(std::move(missing));
}

void LoadBattle::fetch(std::vector<ResItem> items) {
    const auto showProgress = [](LoadBattle& loader, int done, int all) {
        at(loader.m_percent_label).text(std::to_string(done) + "/" + std::to_string(all));
    };
    showProgress(*this, 0, static_cast<int>(items.size()));
    const std::vector<std::string> voices = voicesIn(items);
    ResUpdater::instance()->createDownloadThreadList(
        std::move(items),
        {.progress = ForView<int, int>(this, showProgress),
         .ended = ForView<std::vector<ResItem>>(
             this, [voices](LoadBattle& loader, const auto& failed) { loader.onFetched(failed, voices); })});
}

void LoadBattle::onFetched(std::vector<ResItem> failed, const std::vector<std::string>& voices) {
    const std::vector<std::string> stillMissing = voicesIn(failed);
    for (const std::string& pack : voices)
        if (std::ranges::find(stillMissing, pack) == stillMissing.end())
            BattleSettings::recordStageSound(pack);
    std::erase_if(failed, [](const ResItem& item) { return item.kind == ResItem::StageSound; });
    if (failed.empty()) return runBattle(m_launch, m_reply);

    // The fight is paid for, so there is no way back.
    ask({.body = "部分战斗资源下载失败，是否重试？", .cancel = "直接战斗", .ok = "重试"},
        ForView<bool>(this, [failed](LoadBattle& loader, bool again) {
            again ? loader.fetch(failed) : runBattle(loader.m_launch, loader.m_reply);
        }));
}
