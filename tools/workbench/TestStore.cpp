/*
 * Answers the calls that the game makes to a channel's plugin, so that login and payment work at a
 * desk. Login fetches a ticket from the user center; a payment asks the person through StoreSheet,
 * has the server's store page confirm the order and reports the result as the shell would.
 * Purchases that the game hasn't heard of yet are noted in the device's settings and handed over
 * after a later start. The step "store" sets the mood, which decides how a payment ends.
 * openTestStore() has to run before the game first calls the plugin.
 */
#include "tools/workbench/TestStore.h"

#include <set>

#include "Classes/Channel/MPlugin.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "platform/Shell.h"
#include "platform/linux/ShellStandIn.h"
#include "tools/driver/Driver.h"
#include "tools/workbench/StoreSheet.h"

namespace {

constexpr int Failed = -1;

// Holds the state of the plugin and the store. Results travel to the game through report(), except
// receipts, which go straight to MPayMentVip.
class DeskPlugin : public Module {
public:
    // How a payment goes once the person has agreed: Fail never asks the server, Late reports
    // after `lateBy` seconds, Silent doesn't report, Twice reports two times, and Receipt delivers
    // a receipt in place of a result.
    enum class Mood { Normal, Fail, Late, Silent, Twice, Receipt };
    static constexpr const char* Name = "desk plugin";
    static DeskPlugin& get() { return *Session::manager<DeskPlugin>(); }

    // The user center has to end with a slash, as page names are appended to it directly. The
    // class name comes from initPlugin and goes out with each report.
    std::string userCenter, className;
    Mood mood = Mood::Normal;
    double lateBy = 0;

    void report(const char* result, int ret, const std::string& msg = "") const {
        Shell::receive(result, JsonValue::list({className, ret, msg}));
    }

    void login() const {
        ask("sdk/ticket", "", [](const HttpAnswer& ticket) {
            get().report("nativeOnLoginResult", ticket.ok() ? 0 : Failed, ticket.body);
        });
    }

    void payForProduct(const JsonValue& order) const {
        StoreSheet::show(order, [order](bool pays) {
            DeskPlugin& self = get();
            // Declining is reported without the toast that the other failures show.
            if (!pays) return self.report("nativeOnPayResult", Failed);
            if (self.mood == Mood::Fail) return self.failPayment();
            if (self.mood == Mood::Receipt) return self.sellForReceipt(order["orderId"].asText());
            // Where the client is to bring the news, the store keeps it from the server, and tells it until
            // it has been heard.
            const bool isQuiet = order.has("notifySelf");
            const std::string id = order["orderId"].asText();
            // Marked as handed over, so that handOverPurchases() doesn't report this order a
            // second time during the same run.
            self.m_handedOver.insert(id);
            // Noted before the request goes out: if the run ends before the result is told, the
            // next start finds the order and tells it.
            if (isQuiet) keepOpen(id, Unreported);
            self.sell(id, isQuiet, [id](const HttpAnswer& proof) { get().reportPayment(id, proof); });
        });
    }

    // Until the game has the receipt or the result of a purchase, a store hands it over anew at each start.
    void handOverPurchases() {
        if (!MPlayerData::instance()->isInGame()) return;
        const JsonValue open = Settings::device().get(OpenPurchases);
        for (const auto& [name, buyer] : open.members()) {
            const std::string order(name);
            const bool isResult = buyer.textView() == Unreported;
            // The insertion comes last in the condition, so an order that waits for another player
            // isn't marked and can still be delivered when that player enters.
            if ((!isResult && buyer.textView() != MPlayerData::UID()) || !m_handedOver.insert(order).second)
                continue;
            if (isResult)
                sell(order, true, [order](const HttpAnswer& proof) { get().reportPayment(order, proof); });
            else
                fetchReceipt(order, [] {});
        }
    }

private:
    static constexpr const char* OpenPurchases =
        "test_store_purchases";                          // By order: who waits for a receipt,
    static constexpr const char* Unreported = "result";  // or that the result hasn't been told.
    static constexpr int Refused = 400;

    // Success alone isn't enough: the body must also be JSON with a "sign".
    static bool isProof(const HttpAnswer& answer) {
        return answer.ok() && JsonValue::parse(answer.body).has("sign");
    }

    // The quiet form is for orders whose news the client brings itself.
    void sell(const std::string& order, bool isQuiet, Http::Handler sold) const {
        ask("store/pay", "orderId=" + percentEncoded(order) + (isQuiet ? "&quiet=1" : ""), std::move(sold));
    }

    void sellForReceipt(const std::string& order) {
        // Noted with the buyer before the request, so that a receipt lost on the way can be
        // fetched after another start.
        keepOpen(order, MPlayerData::UID());
        m_handedOver.insert(order);
        fetchReceipt(order, [] { get().failPayment(); });
    }

    void fetchReceipt(const std::string& order, void (*failed)()) const {
        // The buyer is remembered from the time of the request, because another player may have
        // entered when the answer comes.
        sell(order, true, [order, failed, buyer = MPlayerData::UID()](const HttpAnswer& proof) {
            const bool isSold = isProof(proof);
            if (isSold && buyer != MPlayerData::UID()) return;  // Another player plays by now: it stays open.
            isSold ? MPayMentVip::onApplePay(proof.body) : failed();
            // A delivered receipt closes the order, and so does a refusal with status 400, which
            // asking again wouldn't mend. After other failures, such as a lost connection, it
            // stays open.
            if (isSold || proof.status == Refused) keepOpen(order, {});
        });
    }

    // A null buyer closes the order; otherwise the value is a player's UID or Unreported.
    static void keepOpen(const std::string& order, const JsonValue& buyer) {
        JsonValue open = Settings::device().get(OpenPurchases);
        if (buyer.isNull())
            open.remove(order);
        else
            open.set(order, buyer);
        Settings::device().keep(OpenPurchases, open);
    }

    void ask(const char* page, const std::string& form, Http::Handler answered) const {
        Http::send({.url = userCenter + page, .post = form}, std::move(answered));
    }

    // The game leaves it to a store to say how it went.
    void failPayment() const {
        toast("测试商店：支付未完成");
        report("nativeOnPayResult", Failed);
    }

    void reportPayment(const std::string& order, const HttpAnswer& proof) {
        if (!isProof(proof)) return failPayment();
        // The unused parameter lets the same function serve as the scheduler's callback and be
        // called directly. The order is closed only after the report, so an untold result remains
        // noted.
        const auto paid = [this, order, text = proof.body](double = 0) {
            toast("测试商店：支付已完成");
            report("nativeOnPayResult", 0, text);
            keepOpen(order, {});
        };
        if (mood == Mood::Late)
            return Director::instance().scheduler().start(
                *this, {.name = proof.body, .interval = lateBy, .times = 1}, paid);
        // When Silent, a quiet order stays open as Unreported, and the next start tells its
        // result, if the mood then allows it.
        if (mood != Mood::Silent) paid();
        if (mood == Mood::Twice) paid();
    }

    std::set<std::string> m_handedOver;  // Orders, since the start.
};

void answerAsPlugin() {
    // Passes just the first argument on and answers with null, for calls from which the game
    // expects no value.
    const auto on = [](const char* target, const char* method, void (*act)(const JsonValue& first)) {
        ShellStandIn::answer(target, method,
                             [act](const JsonValue& arguments) { return act(arguments[0]), JsonValue(); });
    };
    // The name returned here is the target that the handlers below are registered under.
    ShellStandIn::answer("org/plugin/protocols/PluginWrapper", "initPlugin", [](const JsonValue& arguments) {
        DeskPlugin::get().className = arguments[0].asText();
        return DeskPlugin::Name;
    });
    on(DeskPlugin::Name, "configDeveloperInfo",
       [](const JsonValue&) { DeskPlugin::get().report("nativeOnConfigResult", 0); });
    on(DeskPlugin::Name, "login", [](const JsonValue&) { DeskPlugin::get().login(); });
    on(DeskPlugin::Name, "logout",
       [](const JsonValue&) { DeskPlugin::get().report("nativeOnLogoutResult", 0); });
    on(DeskPlugin::Name, "payForProduct",
       [](const JsonValue& order) { DeskPlugin::get().payForProduct(order); });
    // The settings' logout. With the game's own accounts the shell has no part in it.
    on("com/zozereror/game/VELKORU", "loginOutMsg", [](const JsonValue&) {
        // Without an available plugin there is nothing to log out of, and the call is ignored.
        if (MPlugin::instance()->isAvailable()) MPlugin::instance()->plugin_logout();
    });
}

Driver::State stepIsDone(double) { return Driver::State::Done; }

Driver::Run storeStep(Driver& driver, const Driver::Arguments& words) {
    using enum DeskPlugin::Mood;
    constexpr std::pair<const char*, DeskPlugin::Mood> Moods[] = {{"normal", Normal}, {"fail", Fail},
                                                                  {"late", Late},     {"silent", Silent},
                                                                  {"twice", Twice},   {"receipt", Receipt}};
    for (const auto& [word, mood] : Moods) {
        // Only "late" takes a second word; a word too many or too few matches no mood and ends in
        // the failure below.
        if (words.size() != (mood == Late ? 2 : 1) || words[0] != word) continue;
        DeskPlugin::get().mood = mood;
        // "late 3" gives 3. For the other moods this reads the mood's own word, but only Late uses
        // the value.
        DeskPlugin::get().lateBy = leadingInt(words.back());
        return stepIsDone;
    }
    return driver.failing("store normal, fail, late SECONDS, silent, twice or receipt");
}

}  // namespace

void openTestStore(const std::string& userCenter) {
    DeskPlugin::get().userCenter = userCenter;
    answerAsPlugin();
    // The notice may come many times in a run. The set of handed-over orders keeps each from being
    // delivered more than once.
    Notifications::observe(&DeskPlugin::get(), "update_data",
                           [](const std::string&) { DeskPlugin::get().handOverPurchases(); });
    Driver::addStep("store", storeStep);
}
