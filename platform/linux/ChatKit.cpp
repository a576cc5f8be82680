/*
 * Merely remembers whether it was started; an empty key leaves it stopped.
 */
#include "platform/ChatKit.h"

namespace {
bool isStarted = false;
}

void ChatKit::start(const std::string& appKey, const std::string&) { isStarted = !appKey.empty(); }
void ChatKit::stop() { isStarted = false; }
bool ChatKit::isRunning() { return isStarted; }
