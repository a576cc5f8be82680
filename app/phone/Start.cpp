/*
 * Prepares folders, settings, certificates and sound before it makes the game, because the
 * constructor already starts it.
 */
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "app/phone/PhoneGame.h"
#include "engine/Audio.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/work/Http.h"

std::unique_ptr<PhoneGame> PhoneGame::start(const Folders& folders, Size pixels) {
    Game::setFolders(folders.resources, folders.data);
    MUpdate::finishInterrupted();
    const auto settings = ClientSettings::read(Files::packagedPath("client.json"));
    if (!settings || settings->routerUrl.empty()) {
        logError("No server to play on: the app's resources need a client.json with a router_url");
        return nullptr;
    }
    Http::setCertificates(Files::packagedPath("certificates.pem"));
    // Only after the check: Running closes the sound, and a refused start never makes one.
    Audio::open();
    return std::make_unique<PhoneGame>(*settings, pixels);
}
