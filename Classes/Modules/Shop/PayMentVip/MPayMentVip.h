#pragma once

#include <set>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

class Node;

// Top-up: the products, and what follows a payment. Paying itself is the channel's affair (MPlugin); only the
// server credits anything.
class MPayMentVip : public Module, public MUpdateDependency {
public:
    static MPayMentVip* instance();

    enum ProductType { MonthlyCard = 1, QuarterCard = 3 };  // A row's "type"; the others are diamonds alone.
    static const JsonValue& get_gold_shop_value() { return instance()->m_products.rows(); }  // By id.
    static JsonValue get_gold_shop_products();  // A list, in the order of the page.
    static int goldOfId(const std::string& id) { return get_gold_shop_value()[id]["gold"].toInt(); }
    static std::string getPriceByItemId(const std::string& id) {
        return get_gold_shop_value()[id]["price"].toText();
    }
    void onUpdateFinished() override { m_products.load(); }
    void onLogout() override { m_player = {}; }

    // Fetches what was paid for meanwhile.
    static void updateUserData(ForView<> done = {});
    static void getVipReward(int level, ForView<> done);

    // A store has reported a purchase: for the analytics.
    static void pushOrdInfo(const std::string& orderId, const std::string& productId);
    static void onPaymentFinished(const JsonValue& result);
    static void back_to_resumeGame();
    // Stores a receipt until the server has confirmed it.
    static void onApplePay(const std::string& receipt);
    // Sends the player's stored receipts one by one. One that is turned down waits for the next login.
    static void checkReceipts();

    static void askPayment();
    // Over the running page. {"privileges": true} opens it at the privileges.
    void openPage(const JsonValue& parameters, View* owner) override;
    // Lets a button shine with the words of the privileges, or with another animation's.
    static void show_Special_effect_button(Node& button,
                                           const std::string& words = "download/animates/vip/tequan_word");

private:
    struct Player {
        std::set<std::string> sentReceipts;
        std::string awaitedReceipt;
    };

    static void finishApplyPayment(const std::string& receipt);

    Table m_products{"json/gold_shop_android.json"};
    Player m_player;
};
