#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

// Top-up and VIP: what each VIP level allows, and the offer when diamonds run short. The page where diamonds
// are bought isn't built yet.
class MPayMentVip : public Module, public MUpdateDependency {
public:
    static MPayMentVip* instance();

    static const JsonValue& get_pay_vip_value() { return instance()->m_levels.rows(); }  // A row a level.
    static int maxTimesOfAPPurchase() { return allowed("energy"); }
    static int maxTimesOfDPPurchase() { return allowed("piaoliu_energy"); }
    static int extraLeadership() { return allowed("cost"); }
    static int extraFriends() { return allowed("friend"); }
    static int timesOfFreeRipen() { return allowed("farm_speed"); }
    static int timesOfArenaPlayer() { return allowed("playertimes"); }
    static int timesOfArenaKing() { return allowed("kingtimes"); }
    void onUpdateFinished() override { m_levels.load(); }

    // Fetches what was paid for meanwhile.
    static void updateUserData(ForView<> done = {});
    // Sends the player's receipts that the server has yet to confirm, one by one, from this place in their
    // file on. One that it turns down waits for the next login.
    static void checkReceipts(int first = 0);

    static void askPayment();
    void showView(const JsonValue& parameters, View* owner) override;

private:
    static int allowed(const char* what);

    Table m_levels{"json/vip.json"};
};
