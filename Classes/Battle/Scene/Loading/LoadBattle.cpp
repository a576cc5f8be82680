/*
 * Starts a battle, behind a loading page when something has to be fetched first. fetch splits the
 * items into art and voices and begins both downloads; whenever one ends, and when five seconds
 * are over, goOn decides whether to wait, to ask or to start. m_art and m_voices also serve as
 * state: while one is set, its download counts as under way. With nothing missing, or without a
 * page, the battle runs directly.
 */
#include "Classes/Battle/Scene/Loading/LoadBattle.h"

#include <utility>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Text.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

const ViewBindings<LoadBattle> LoadBattle::bindings = {
    {"m_percent_label", &LoadBattle::m_percent_label},
    {"m_load_label", &LoadBattle::m_load_label},
    {"m_pMenuItemStart", &LoadBattle::m_pMenuItemStart},
    {"onMenuStart", &LoadBattle::start},
};

namespace {

// Workers read the figures of a side while the scene is put together.
void prepareFigures(const JsonValue& side, const char* view, std::vector<Ref<Object>>& prepared) {
    // An object with a "sid" is a fighter and is not searched further; others are taken as
    // containers and walked through.
    if (const std::string id = side["sid"].asText(); !id.empty()) {
        const std::string card = contains(id, "monster_") ? MMonster::modelOfId(id) : id;
        prepared.push_back(CCHierarchiesSprite::prepare("download/animates/hero/",
                                                        HeroTypes::heroOfId(card)[view].asText()));
        return;
    }
    for (const auto& [name, part] : side.members()) prepareFigures(part, view, prepared);
}

void runBattle(const BattleLaunch& launch, const JsonValue& reply) {
    // Holds the prepared figures until the scene has been created and started.
    std::vector<Ref<Object>> figures;
    prepareFigures(reply["data"]["corps"], "model_b", figures);
    prepareFigures(reply["data"]["enemy"], "model_f", figures);
    if (const Ref<BattleScene> scene = BattleScene::createBattle(launch, reply))
        scene->runScene(launch.parameters);
}

}  // namespace

void LoadBattle::openBattle(const BattleLaunch& launch, const JsonValue& reply,
                            std::vector<ResItem> missing) {
    const Ref<LoadBattle> loader = missing.empty() ? nullptr : loadView<LoadBattle>("load_battle.ccbi");
    if (!loader) return runBattle(launch, reply);
    // Launch and reply have to be in place before fetch, because its goOn can lead to start, which
    // reads them.
    loader->m_launch = launch;
    loader->m_reply = reply;
    effects::loop(loader->m_load_label, {effects::FieldFolder, "jzz"}, {});
    loader->show(launch.parameters);
    loader->once(5, "late", [loader = loader.get()] {
        loader->m_isLate = true;
        loader->goOn();
    });
    loader->fetch(std::move(missing));
}

// The items come by value because a retry passes m_missingArt itself, which is emptied below.
void LoadBattle::fetch(std::vector<ResItem> items) {
    m_items = std::move(items);
    m_missingArt.clear();
    m_done = 0;
    std::vector<ResItem> art, voices;
    for (const ResItem& item : m_items) (item.kind == ResItem::StageSound ? voices : art).push_back(item);
    // Both downloads count in m_done, as each knows only its own numbers. The direct call below
    // shows "0/7" for seven items and leaves m_done at 1, so the first report shows "1/7".
    const auto showProgress = [this](int, int) {
        at(m_percent_label).text(std::to_string(m_done++) + "/" + std::to_string(m_items.size()));
    };
    showProgress(0, 0);
    // The handle is cleared before goOn, which would otherwise go on waiting for it.
    const auto artEnded = [this](const std::vector<ResItem>& missing) {
        m_missingArt = missing;
        m_art = nullptr;
        goOn();
    };
    const auto voicesEnded = [this](const auto&) {
        m_voices = nullptr;
        goOn();
    };
    ResUpdater& updater = *ResUpdater::instance();
    m_art = updater.createDownloadThreadList(art, {.progress = showProgress, .ended = artEnded});
    m_voices = updater.createDownloadThreadList(voices, {.progress = showProgress, .ended = voicesEnded});
    // In a retry m_isLate is already set, so the start button shows while the art is still
    // loading.
    goOn();
}

void LoadBattle::goOn() {
    at(m_pMenuItemStart).visible(m_art && m_isLate);
    // Art holds the battle back however late it is, voices only until the timer. With art done
    // after two seconds and voices still loading, this returns; at five seconds it passes.
    if (m_art || (m_voices && !m_isLate)) return;
    leaveToComeLater();
    if (m_missingArt.empty()) return start();

    // The fight is paid for, so there is no way back.
    ask({.body = "部分战斗资源下载失败，是否重试？", .cancel = "直接战斗", .ok = "重试"},
        ForView<bool>(this, [](LoadBattle& loader, bool again) {
            again ? loader.fetch(loader.m_missingArt) : loader.start();
        }));
}

void LoadBattle::leaveToComeLater() {
    stopTimer("late");
    m_isLate = true;
    // Passes on the whole list, not just the unfinished part, and does so before the handles are
    // let go. A second call finds both empty and requests nothing.
    if (m_art || m_voices)
        for (const ResItem& item : m_items) ResUpdater::instance()->createDownloadThread(item);
    m_art = m_voices = nullptr;
}

void LoadBattle::start() {
    if (std::exchange(m_isStarted, true)) return;  // It stays until its page has faded.
    leaveToComeLater();
    runBattle(m_launch, m_reply);
}
