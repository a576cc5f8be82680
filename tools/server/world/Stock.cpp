/*
 * Keeps one book for each store, with what was bought and how often the shelf was refreshed,
 * stamped with the time of its last change. Nothing clears a book when the period ends: bookOf()
 * reads an outdated one as null, so its counts come out as 0. Changes therefore start from
 * bookOf() and end in keep(), which stamps the book anew. The shelf isn't stored but drawn again
 * at each call from the same seed.
 */
#include "tools/server/world/Stock.h"

#include <algorithm>

#include "tools/server/world/Deeds.h"
#include "tools/server/world/Dice.h"

namespace standin {

namespace {

// Null when it is of an earlier period.
JsonValue bookOf(const Turn& turn, const Stock& stock) {
    const JsonValue& book = turn.kept["stocks"][stock.name];
    return stock.period().contains(book["at"].asInt64()) ? book : JsonValue();
}

// Without the new stamp, a book begun in this period could still carry the old time, and the next
// reading would drop it.
void keep(Turn& turn, const Stock& stock, JsonValue book) {
    book.set("at", Turn::now());
    turn.kept.edit("stocks").set(stock.name, std::move(book));
}

}  // namespace

int Stock::bought(const Turn& turn, std::string_view id) const {
    return Turn::bounded(bookOf(turn, *this)["bought"][id]);
}

int Stock::left(const Turn& turn, const StockLine& line) const {
    return std::max(line.limit - bought(turn, line.id), 0);
}

void Stock::sell(Turn& turn, const StockLine& line, int count) const {
    turn.require(count >= 1, "数量不正确");
    // A limit of 0 has to be let through before left() is asked, since left() would answer 0 for
    // it.
    turn.require(line.limit == 0 || count <= left(turn, line), "剩余数量不足");
    turn.pay(line.price, count);
    turn.give(line.award, count);
    // Read through bookOf() and not straight from `kept`, so that the first sale of a new period
    // doesn't add to the counts of the last.
    JsonValue book = bookOf(turn, *this);
    Turn::addTo(book.edit("bought").edit(line.id), count);
    keep(turn, *this, book);
    deeds::raise(turn, "bought", count, name);
}

std::vector<std::string> Stock::shelf(const Turn& turn, const JsonValue& rows, int places) const {
    std::vector<std::pair<std::string, int>> choices;
    int sum = 0;
    for (const auto& [id, row] : rows.members()) {
        const int weight = row.has("weight") ? row["weight"].toInt() : 1;
        // A weight of 0 or less keeps a row off the shelf. The sum covers just the rows that can
        // be drawn.
        if (weight > 0) sum += choices.emplace_back(id, weight).second;
    }
    // The seed changes with the store, the period and the number of refreshes, and with nothing
    // else, so repeated calls show the same shelf.
    Dice dice(name, renewal.numberAt(), refreshes(turn));
    std::vector<std::string> ids;
    while (std::ssize(ids) < places && !choices.empty()) {
        // Weights 2, 3 and 5 add up to 10. A roll of 6 goes to 4, then 1, then -4, so the third is
        // drawn; rolls 1 and 2 take the first, 3 to 5 the second.
        int rest = dice.roll(1, sum);
        const auto drawn =
            std::ranges::find_if(choices, [&](auto& choice) { return (rest -= choice.second) <= 0; });
        ids.push_back(drawn->first);
        // The sum must shrink with the choices. Otherwise a high roll could pass them all and
        // leave nothing drawn.
        sum -= drawn->second;
        choices.erase(drawn);
    }
    return ids;
}

void Stock::refresh(Turn& turn) const {
    // The new book holds just the raised count, which drops "bought" and gives shelf() another
    // seed.
    keep(turn, *this, JsonValue::object({{"refreshes", refreshes(turn) + 1}}));
}

int Stock::refreshes(const Turn& turn) const { return Turn::bounded(bookOf(turn, *this)["refreshes"]); }

}  // namespace standin
