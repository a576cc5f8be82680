/*
 * Registers the step "channel", which hands the named file to the plugin together with the user
 * center given at registration, and is done at once.
 */
#include "tools/workbench/ChannelStep.h"

#include "Classes/Channel/MPlugin.h"
#include "tools/driver/Driver.h"

void addChannelStep(const std::string& userCenter) {
    Driver::addStep("channel", [userCenter](Driver& driver, const Driver::Arguments& words) {
        if (words.size() != 1) return driver.failing("channel wants a configuration file");
        MPlugin::instance()->setUp(words[0], userCenter);
        return Driver::Run([](double) { return Driver::State::Done; });
    });
}
