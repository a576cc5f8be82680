#pragma once

#include <string>
#include <vector>

// Orders of which only this client can tell the game's server that they were paid. Each stays until the
// server has heard, also when the client ends meanwhile.
struct PaidOrders {
    struct Order {
        std::string id;
        std::string address;  // With all but the store's word.
        std::string word;     // Empty: the store hasn't said that it was paid.
    };
    static void keep(const Order& order);
    static void remove(const std::string& id);
    // Those of which the store has said nothing for a month. The player is in the game, or the time isn't the
    // server's.
    static void forgetUnpaid();
    static std::vector<Order> all();
};
