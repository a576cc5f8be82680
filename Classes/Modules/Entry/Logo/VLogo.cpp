/*
 * Shows the opening picture with its music, then hands over to the account entry on a three-second
 * timer.
 */
#include "Classes/Modules/Entry/Logo/VLogo.h"

#include "Classes/ModuleBase/ClientSettings.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Entry/LoginServer/MLoginServer.h"

const ViewBindings<VLogo> VLogo::bindings = {
    {"m_pSpriteBg", &VLogo::m_pSpriteBg},
};

void VLogo::onEnter() {
    VScene::onEnter();
    MSound::playSound(Music::Opening);
    // Each pack brings its own picture.
    const std::string picture = std::to_string(ClientSettings::PackNumber) + "/dlq.png";
    // If the pack lacks the file, the sprite keeps the picture it already has.
    if (m_pSpriteBg && Picture::exists(picture)) m_pSpriteBg->setPicture(picture);
    every(3, "intoGame", [] { MLoginServer::login(); });
}
