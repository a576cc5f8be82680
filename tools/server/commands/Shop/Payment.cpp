#include "tools/server/Commands.h"

namespace {

// Nothing can be bought here, so there is never an order to credit, and no receipt is one of ours.
const Commands commands = {
    {"pay.get_user_order", [](Turn&) {}},
    {"Pay.apple_pay", [](Turn& turn) { turn.tell("pay_status", false); }},
};

}  // namespace
