#pragma once

#include <string>
#include <vector>

// Opens pages and mails in the player's own programs.
class Browser {
public:
    // http, https or mailto; anything else is refused, for addresses also come from servers.
    static void open(const std::string& url);
    // Begins a mail to this address.
    static void writeMail(const std::string& address, const std::string& text);

    // For tests and scripted runs: from now on addresses are only kept, in order.
    static void recordOnly();
    static const std::vector<std::string>& recorded();
};
