#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// The analytics kits in the phone's shell. They are told what has happened, once it has; nothing of the game
// depends on them.

// Events and revenue, by the tokens that the kit gave them.
struct MAdjust {
    using Text = const std::string&;

    static void trackEvent(Text token);
    static void trackEventContent(Text token, Text title, Text content);
    static std::string getAmountToken(int diamonds);  // Empty: no such product.
    static void trackPayMentEvent(int diamonds, int price);
};

// What players do.
struct MVantorix {
    using Text = const std::string&;

    // A top-up has just been paid: the next diamonds come from it.
    inline static bool _bCharge = false;

    static void registration(Text uuid, Text id, int first, int second) {
        track("trackRegistration", {uuid, id, first, second});
    }
    static void trackRoleCreate(Text uuid, Text id, Text server, int level, Text name) {
        track("trackRoleCreate", {uuid, id, server, level, name});
    }
    static void trackSignin(Text uuid, Text id, Text server, int level) {
        track("trackSignin", {uuid, id, server, level});
    }
    static void trackLevelUp(int level) { track("trackLevelUp", {level}); }

    static void trackObtainCoin(Text currency, int amount, Text place, Text what) {
        track("trackObtainCoin", {currency, amount, place, what});
    }
    static void trackConsumeCoin(Text currency, int amount, Text place, Text what) {
        if (amount != 0) track("trackConsumeCoin", {currency, amount, place, what});
    }
    static void trackPayMent(Text order, Text product, int price, int diamonds, Text provider,
                             Text currency) {
        track("trackPayMent", {order, product, price, diamonds, provider, currency});
    }

    static void trackPartnerCreate(Text key, Text type, Text name) {
        track("trackPartnerCreate", {key, type, name});
    }
    static void trackPartnerLevelUp(Text key, Text type, Text name, int level) {
        if (level != 0) track("trackPartnerLevelUp", {key, type, name, level});
    }
    static void trackPartnerAdvanced(Text key, Text type, Text name, int level) {
        if (level != 0) track("trackPartnerAdvanced", {key, type, name, level});
    }
    static void trackUsePartner(Text key, Text type, Text name) {
        track("trackUsePartner", {key, type, name});
    }

    static void trackLearnSkill(Text skill, Text type) { track("trackLearnSkill", {skill, type}); }
    static void trackSkillLevelUp(Text skill, Text type, int level) {
        track("trackSkillLevelUp", {skill, type, level});
    }
    static void trackUseSkill(Text skill, Text type) { track("trackUseSkill", {skill, type}); }

    static void trackGetEquipment(Text key, Text type) { track("trackGetEquipment", {key, type}); }
    static void trackEquipmentLevelUp(Text key, Text type, int level) {
        track("trackEquipmentLevelUp", {key, type, level});
    }
    static void trackUseEquipment(Text key, Text type) { track("trackUseEquipment", {key, type}); }
    static void trackEquipmentAbort(Text key, Text type) { track("trackEquipmentAbort", {key, type}); }

private:
    static void track(const char* method, std::initializer_list<JsonValue> arguments);
};

// The funnel of the tutorial. Only other builds have this kit.
struct MTalkingData {
    static void trackEvent(std::string_view /*name*/) {}
};

// The screen recorder. Only other builds have this kit.
struct MRecNow {
    static bool isEnabled() { return false; }
    static void showToolbar() {}
    static void hideToolbar() {}
};
