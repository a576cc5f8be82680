#pragma once

#include <optional>
#include <string>
#include <vector>

// Payments of which only this client can tell the game's server. Each order is a note, and so is each word of
// the store that one was paid: nothing that comes later can take it away. Both stay for a month, as the store
// may repeat itself, and say "paid" after "failed"; a word of which the server hasn't heard stays until then.
struct PaidOrders {
    struct Payment {
        std::string id;  // Of the note.
        std::string order;
        std::string word;         // The store's own, perhaps empty.
        std::string address;      // With all but the word.
        bool isDoubtful = false;  // See settle().
        long refused = 0;         // When refuse() was first called.
        int refusals = 0;
    };
    static void expect(const std::string& order, const std::string& address);
    // Null when there is nothing to tell: no such order is known, or the server has heard, or the disk can't
    // say yet which order is meant. `last` is the latest of this start, if any.
    static std::optional<Payment> pay(const std::string& word, const std::string& last);
    // Those of which the server has yet to hear, or may have to.
    static std::vector<Payment> payments();
    // It has heard. If that is doubtful, as a hotel's network may have answered, it is told once more.
    static void settle(const Payment& payment, bool isDoubtful = false);
    // It doesn't take what is doubtful. Some never take a payment twice: several refusals over more than a
    // month count as heard.
    static void refuse(Payment payment);
    // The player is in the game, or the time isn't the server's.
    static void forgetOld();
};
