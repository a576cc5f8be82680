#include "tools/server/Commands.h"

namespace {

// Nothing can be bought here, so there is never an order to credit.
const Commands commands = {{"pay.get_user_order", [](Turn&) {}}};

}  // namespace
