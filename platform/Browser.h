#pragma once

#include <functional>
#include <string>
#include <vector>

// Opens pages and mails in the player's own programs.
class Browser {
public:
    // http, https, mailto, or market for a phone's app store, where the newest version may lie; anything else
    // is refused, for addresses also come from servers.
    static void open(const std::string& url);
    // Begins a mail to this address.
    static void writeMail(const std::string& address, const std::string& text);
    // Told of each address that was handed on: a desk may have no program for it, and doesn't say so.
    static inline std::function<void(const std::string& url)> onHandedOn;

    // For tests and scripted runs: from now on addresses are only kept, in order.
    static void recordOnly();
    static const std::vector<std::string>& recorded();

private:
    static void show(const std::string& url);
};
