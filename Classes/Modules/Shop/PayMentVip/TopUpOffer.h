#pragma once

#include <string>
#include <vector>

class JsonValue;

// A product of the top-up, as it is offered to one player.
struct TopUpOffer {
    enum Mark { NoMark, Recommended, FirstPurchase };
    struct Buyer {
        bool hasBoughtIt = false;
        bool hasMonthlyCard = false;
        int daysLeft = 0;  // Of that card.
        bool isVipSwitchedOff = false;
    };

    std::string id, name, price, picture, text;
    Mark mark = NoMark;
    bool isOwned = false;  // It can't be bought again while it runs.

    static TopUpOffer of(const JsonValue& row, const Buyer& buyer);
    static std::vector<TopUpOffer> onOffer();
};
