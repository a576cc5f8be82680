/*
 * Decides which servers the client talks to. If the settings name a router, those are used and no
 * server is created; otherwise open() starts one in this process and sets its clock and manners.
 * The other methods depend on that own server and answer false or 0 without it.
 */
#include "tools/workbench/Servers.h"

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "tools/server/Server.h"
#include "tools/server/ServerStep.h"
#include "tools/workbench/WorkbenchOptions.h"

// Both are defined here, where standin::Server is a whole type, as the unique_ptr requires.
Servers::Servers() = default;
Servers::~Servers() = default;

bool Servers::open(const ClientSettings& settings, const WorkbenchOptions& options) {
    m_settings = settings;
    if (!m_settings.routerUrl.empty()) {
        // These options can only act on the own server, so asking for them beside a router fails
        // instead of being ignored.
        const bool isAsked = !options.moment.empty() || !options.manners.empty();
        if (isAsked) logError("Only the client's own server takes --at, --late and --server");
        return !isAsked;
    }
    // Comes before the server is made, because the server is built from these settings.
    if (!m_settings.makeSecrets()) return false;
    m_own = std::make_unique<standin::Server>(standin::Server::Options{Files::writableDir() + "server"},
                                              m_settings);
    addServerSteps(*m_own);
    if (!m_own->isRunning()) return false;
    if (!options.moment.empty() && !m_own->setClock(options.moment)) {
        logError("Can't understand the moment %s", options.moment.c_str());
        return false;
    }
    // Applied in the order given on the command line; the first that the server refuses ends the
    // opening.
    for (const std::vector<std::string>& words : options.manners)
        if (!m_own->behaveUsually(words)) {
            logError("The server can't behave like this: %s", words.back().c_str());
            return false;
        }
    return true;
}

bool Servers::enterAs(const std::string& player) { return m_own && enterAsPrepared(*m_own, player); }

int Servers::heldAnswers() const { return m_own ? m_own->heldAnswers() : 0; }
