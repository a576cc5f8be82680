// The guild's store, with the offers of json/guild_shop.json.
#include "tools/server/Commands.h"
#include "tools/server/commands/Guild/Guilds.h"
#include "tools/server/world/Stock.h"

namespace standin {

namespace {

constexpr Stock GuildStock{"guild"};
constexpr const char* GuildOffers = "json/guild_shop.json";

void listGuildOffers(Turn& turn) {
    JsonValue offers;
    for (const auto& [id, row] : turn.table(GuildOffers).members()) {
        JsonValue& offer = offers.edit("shelf_" + std::string(id));  // Only its "id" is asked for.
        offer = row;
        // This must follow the copy of the row, which replaces the whole entry.
        offer.set("id", id);
    }
    turn.tell("clan_shop", offers);
}

void buyGuildOffer(Turn& turn) {
    // The guild job is checked before the offer is looked up or paid for.
    guilds::requireJob(turn);
    const JsonValue& row = turn.row(GuildOffers, turn.text(1));
    StockLine offer{.id = turn.text(1),
                    .price = JsonValue::object({{"guild_point", row["guild_point"].toAmount()}})};
    // One purchase yields a single piece: the row's "type" names the kind of goods and "exchange"
    // the item. Larger orders come from the count given to sell(), with 99 as its limit.
    offer.award.edit(row["type"].textView()).set(row["exchange"].textView(), 1);
    GuildStock.sell(turn, offer, turn.count(2, 99));
}

const Commands guildStoreCommands = {{"Clan.shop", listGuildOffers}, {"Clan.buy", buyGuildOffer}};

}  // namespace

}  // namespace standin
