/*
 * Passes events and payments to tracking classes in the shell, one call each, and looks at no
 * answer. For a payment, the number of diamonds selects the event's token from a fixed table.
 */
#include "Classes/Channel/Trackers.h"

#include "platform/Shell.h"

namespace {

constexpr const char* AdjustClass = "com/zozereror/game/AdjustSDK";

constexpr struct {
    int diamonds;
    const char* token;
} Products[] = {{50, "q7m2xk"},   {275, "z4t9wp"},  {600, "h3v8rn"}, {1650, "b6y1fd"},
                {2850, "n8p4qo"}, {3600, "k5s0jg"}, {6500, "w2c7lh"}};

}  // namespace

void MAdjust::trackEvent(Text token) { Shell::call(AdjustClass, "trackEvent", {token}); }

void MAdjust::trackEventContent(Text token, Text title, Text content) {
    Shell::call(AdjustClass, "trackEventContent", {token, title, content});
}

// Only an exact amount matches: 600 finds its token, 601 gives an empty text.
std::string MAdjust::getAmountToken(int diamonds) {
    for (const auto& product : Products)
        if (product.diamonds == diamonds) return product.token;
    return {};
}

// The price is passed on as it is, even when the amount has no token.
void MAdjust::trackPayMentEvent(int diamonds, int price) {
    Shell::call(AdjustClass, "trackRevenueEvent", {getAmountToken(diamonds), price});
}

void MVantorix::track(const char* method, std::initializer_list<JsonValue> arguments) {
    Shell::call("com/zozereror/game/VantorixSDK", method, arguments);
}
