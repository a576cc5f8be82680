#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Items/Item/Gem.h"
#include "Classes/Modules/Player/PlayerData/PointPool.h"

// Who opened a dialog that uses an item, and hears how it ended. The dialog has mostly gone by then.
struct MBagUseDelegate {
    ForView<std::string, JsonValue>
        used;  // Not of the drugs that the dialog adds itself, and never of a refusal.
    ForView<> canceled;
};

// The player's items and contracted gems, the room that there is for them, and the requests that use, buy,
// sell and make room. It tests nothing before it asks: that is for its pages and the server.
class MBag : public Module {
public:
    // The server keeps no dates; ids stand in for them.
    enum MBagOrder { DateUp, DateDown, IdUp, IdDown, QualityUp, QualityDown, OrderCount };
    // Hears of a use or a purchase that went through: the item, and the data of the reply.
    using Used = ForView<std::string, JsonValue>;

    static MBag* instance();
    void updateData(const JsonValue& data) override;
    void onLogout() override;
    void openPage(const JsonValue& parameters, View* owner) override;

    // Over the running page: all that helps a pool that has run short.
    static void offerMore(Pool pool, const MBagUseDelegate& delegate = {});
    static void offerItem(const std::string& id, const JsonValue& parameters);  // To be used with these.

    static int countOfId(const std::string& id) { return player().counts[id].asInt(); }
    static int max() { return player().max; }
    static int used() { return player().used; }
    static bool isFull() { return used() >= max(); }
    static JsonValue seeds();  // {id: count}
    static std::vector<std::string> goblinMaterials();
    static std::vector<std::string> equipSummons();
    static bool hasBPDrug();

    // --- The stacks that the bag's page lists. Filter and order last as long as the process.
    static void filterBy(int type);
    static void sortBy(int order);
    static int filter() { return instance()->m_filter; }
    static int order() { return instance()->m_order; }
    static std::string nameOfFilter(int type);
    static std::string nameOfOrder(int order);
    static const ItemStacks& getItems();
    static int size() { return static_cast<int>(getItems().size()); }
    static std::string idAtIndex(int index) { return stackAt(index).id; }
    static int countAtIndex(int index) { return stackAt(index).count; }
    static std::string countAtIndexByString(int index) { return std::to_string(countAtIndex(index)); }
    // The stacks of exactly this type, by id, whatever the page lists.
    static ItemStacks stacksOfType(int type);

    // --- Gems
    static Gems getAllGems();                                          // The plain ones.
    static const JsonValue& recordsOfGems() { return player().gems; }  // Of those with a contract.
    static Gems getGemsContracted();                                   // Those that are not inlaid.
    static std::string getGemIDOfKey(const std::string& key) { return player().gems[key]["id"].asText(); }
    static int getGemRateOfKey(const std::string& key) { return player().gems[key]["rate"].asInt(); }
    static bool isGemMatchEquip(int equipType, const std::string& gemId);
    // What can be set into this type of equipment, less one plain gem that is spoken for.
    static Gems gemFilterExcept(int equipType, const std::string& gemId);

    // --- Requests. The parameters, a list or one value, follow the id in the command.
    static void use(const std::string& id, const JsonValue& parameters = {}, Used used = {});
    static void buyAP(Used used = {}) { buy("energy", used); }
    static void buyDP(Used used = {}) { buy("piaoliu_energy", used); }
    static void sell(const std::string& id, int count);
    static void expand(ForView<> done = {});

private:
    struct Player {
        JsonValue counts;  // By id.
        JsonValue gems;    // The contracted ones by key: {"id", "rate", "on"}.
        int max = 0;
        int used = 0;
        std::string lastUsedId;
    };

    static Player& player() { return instance()->m_player; }
    static ItemStack stackAt(int index);
    static std::vector<std::string> heldOfType(int type);
    static void buy(const char* pool, Used used);
    static void sendUse(JsonValue command, Used used);

    Player m_player;
    int m_filter = 0;
    int m_order = DateUp;
    std::optional<ItemStacks> m_listed;  // Worked out when asked for.
};
