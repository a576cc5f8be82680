#pragma once

#include <string>
#include <vector>

// Orders of which only this client can tell the game's server that they were paid. Each stays until the
// server has heard, also when the client ends meanwhile.
struct PaidOrders {
    struct Order {
        std::string id;
        std::string address;  // With all but the store's word.
        std::string word;     // Empty: the store hasn't said yet how it went.
    };
    static void keep(const Order& order);
    static void remove(const std::string& id);
    static std::vector<Order> all();
};
