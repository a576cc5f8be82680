/*
 * Opens the update layer on top of its owner, and the server list as a scene. If a page can't be
 * created, nothing opens.
 */
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/VGameServer.h"
#include "Classes/Modules/Entry/GameServer/VUpdateLayer.h"

void MUpdate::openPage(const JsonValue&, View* owner) {
    if (const auto page = VUpdateLayer::createFromCCB()) page->addTo(owner);
}

void MGameServer::showServerList(const JsonValue& parameters) {
    if (const auto page = VGameServer::create()) page->runScene(parameters);
}
