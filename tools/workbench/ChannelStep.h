#pragma once

#include <string>

// The step `channel FILE`: another configuration of the channel's plugin, for the login page that follows.
void addChannelStep(const std::string& userCenter);
