#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Items/Item/Element.h"

// The shop: its goods by tab as last listed, and what the player has bought of them. Other rooms buy through
// it without its page.
class MStore : public Module {
public:
    static MStore* instance();

    struct Goods {
        Element what;   // One hero card or item.
        Element price;  // Of one.
        Amount formerPrice = 0;
        Amount nextPrice = 0;  // At the next VIP level.
        int limit = 0;         // In a period, on the third and fourth tab.
        int order = 0;
        long end = 0;  // When its tab is renewed.
    };

    // --- The tab that was chosen last, from 1 to 4.
    static int selectedTab() { return player().tab; }
    static bool selectTab(int tab);  // False, and nothing changes, when the shop has no such tab.
    static bool hasTab(int tab) { return player().shop.has(std::to_string(tab)); }
    static std::vector<Goods> goods();  // In their order.
    static long renewsAt();             // 0 without goods.
    static std::string durationTime();  // Until then, in words.

    // How many the player has bought.
    static int changeNumOfItemId(const std::string& id) { return player().log[id]["num"].asInt(); }
    // Of whichever tab; of no kind when it is not on sale.
    static Element costOfGood(const std::string& id);
    void onLogout() override { m_player = {}; }

    static void requestStoreInfo(ForView<> listed);
    // From a tab of the page; or from whichever has it, and nothing is sent when none does.
    static void startBuy(int tab, const std::string& id, int count, ForView<> bought);
    static void buy(const std::string& id, int count, ForView<> bought);

    static void showStore();
    static void pushStore();  // Over the running page.

private:
    struct Player {
        JsonValue shop;  // By tab, then by id.
        JsonValue log;
        int tab = 1;
    };

    static Player& player() { return instance()->m_player; }
    static std::string tabOf(const std::string& id);

    Player m_player;
};
