#include "tools/server/ServerStep.h"

#include "tools/driver/Driver.h"
#include "tools/server/StandInServer.h"

void addServerStep(StandInServer& server) {
    Driver::addStep("server", [&server](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        return [&, words](double) {
            return server.behave(words) ? Driver::State::Done : driver.fail(StandInServer::behaviours());
        };
    });
}
