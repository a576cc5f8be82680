/*
 * Lets SIGINT and SIGTERM ask the device to quit, and gives the process ten seconds before SIGALRM
 * comes, whose default action ends it.
 */
#include "app/Signals.h"

#include <signal.h>
#include <unistd.h>

#include <initializer_list>

#include "platform/Device.h"

void endWhenTold() {
    struct sigaction action {};
    action.sa_flags = SA_RESTART | static_cast<int>(SA_RESETHAND);  // A second one ends it at once.
    action.sa_handler = [](int) {
        constexpr unsigned LongestGoodbye = 10;  // Seconds.
        Device::quit();
        alarm(LongestGoodbye);
    };
    for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}
