#pragma once

#include <string>
#include <vector>

// The store receipts of all players of this device that the server has yet to confirm. Each call works on
// their file as it is then; one that can't be read is set aside, never written over.
struct Receipts {
    static std::vector<std::string> of(const std::string& uid);
    static bool add(const std::string& uid, const std::string& receipt);  // False: it is not stored.
    static void remove(const std::string& uid, const std::string& receipt);
};
