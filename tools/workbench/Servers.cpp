#include "tools/workbench/Servers.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tools/server/Server.h"
#include "tools/server/ServerStep.h"

Servers::Servers() = default;
Servers::~Servers() = default;

bool Servers::open(const ClientSettings& settings, const std::string& moment) {
    m_settings = settings;
    if (!m_settings.routerUrl.empty()) {
        if (!moment.empty()) logError("Only the client's own server takes --at");
        return moment.empty();
    }
    if (!m_settings.makeSecrets()) return false;
    m_own = std::make_unique<standin::Server>(standin::Server::Options{Files::writableDir() + "server"},
                                              m_settings);
    addServerSteps(*m_own);
    if (!m_own->isRunning()) return false;
    if (moment.empty() || m_own->setClock(moment)) return true;
    logError("Can't understand the moment %s", moment.c_str());
    return false;
}

bool Servers::enterAs(const std::string& player) { return m_own && enterAsPrepared(*m_own, player); }

int Servers::heldAnswers() const { return m_own ? m_own->heldAnswers() : 0; }
