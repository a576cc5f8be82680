/*
 * Downloads the named pictures into the announcements' folder, shows the percentage and then
 * closes itself. createLoad hands over the names and the callback before the view is entered; the
 * first entry starts at once on Wi-Fi, or else after a yes. A no leads to exit, as does any report
 * but progress.
 */
#include "Classes/Modules/Activities/Activity/Forecast/VWActivityLoadBattle.h"

#include "Classes/Battle/Scene/Loading/SoundDownload.h"
#include "Classes/ModuleBase/MDevice.h"
#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/ViewBase/Toolbox.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

const ViewBindings<VWActivityLoadBattle> VWActivityLoadBattle::bindings = {
    {"m_load_label", &VWActivityLoadBattle::m_load_label},
    {"m_percent_label", &VWActivityLoadBattle::m_percent_label},
};

Ref<VWActivityLoadBattle> VWActivityLoadBattle::createLoad(std::vector<std::string> names, ForView<> ended) {
    const Ref<VWActivityLoadBattle> screen = loadView<VWActivityLoadBattle>("city_hd_load_battle");
    if (!screen) return nullptr;
    screen->m_names = std::move(names);
    screen->tellWhenLeft(ended);
    playEffect(screen->m_load_label,
               {.folder = "download/animates/battle/skill/", .name = "jzz", .loops = true});
    return screen;
}

void VWActivityLoadBattle::onEnter() {
    VWidget::onEnter();
    // A later entry must not ask or download a second time.
    if (!isFirstEntry()) return;
    if (MDevice::isWiFiActive()) return download();
    ask({.body = "音频下载提示", .ok = "确定继续"},
        ForView<bool>(
            this, [](VWActivityLoadBattle& screen, bool yes) { yes ? screen.download() : screen.exit(); }));
}

void VWActivityLoadBattle::download() {
    JsonValue urls = JsonValue::list();
    for (const std::string& name : m_names)
        urls.append(MGameServer::getDownloadSound() + "sound/img/" + name);
    const auto report = [this](SoundDownload::eDownloadCode code, const std::string& text) {
        // Success and failure close the screen alike; whoever opened it has to look which pictures
        // are there.
        code == SoundDownload::Progress ? void(at(m_percent_label).text(text)) : exit();
    };
    // The report holds a bare pointer to this screen, so the handle of the download is kept as a
    // member beside it.
    m_awaited = SoundDownload::begin(urls, MAnnounce::PictureFolder, report, true);
}
