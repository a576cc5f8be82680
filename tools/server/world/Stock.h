#pragma once

#include <string>
#include <vector>

#include "tools/server/Turn.h"

namespace standin {

// One line of a store, whatever its table looks like.
struct StockLine {
    std::string id;
    JsonValue price, award;  // Of one.
    int limit = 0;           // Until the stock is renewed; 0: none.
};

// What the player has bought in one store, and what stands on its shelves. A constant of the store's file:
//     constexpr Stock guildStore{"guild", calendar::Weekly};
// It lies under "stocks" in `kept`; a prepared player has {"guild": {"at": "@now", "bought": {"id": 2}}}.
struct Stock {
    const char* name;
    calendar::Timetable renewal = calendar::Once;

    calendar::Span period() const { return renewal.at(); }
    int bought(const Turn& turn, std::string_view id) const;
    int left(const Turn& turn, const StockLine& line) const;  // Of a line with a limit.
    // Refuses beyond the limit and the player's means. Raises the deed "bought", with the store as subject.
    void sell(Turn& turn, const StockLine& line, int count = 1) const;

    // So many different members of a table, drawn by their "weight" where they have one; the same until the
    // stock is renewed.
    std::vector<std::string> shelf(const Turn& turn, const JsonValue& rows, int places) const;
    // Before its time: another shelf, and nothing bought.
    void refresh(Turn& turn) const;
    int refreshes(const Turn& turn) const;  // In this period.
};

}  // namespace standin
