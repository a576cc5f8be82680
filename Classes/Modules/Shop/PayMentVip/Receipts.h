#pragma once

#include <string>
#include <vector>

// The store receipts of all players of this device that the server has yet to confirm.
struct Receipts {
    static std::vector<std::string> of(const std::string& uid);
    static bool add(const std::string& uid, const std::string& receipt);  // False: only in memory.
    static void remove(const std::string& uid, const std::string& receipt);
};
