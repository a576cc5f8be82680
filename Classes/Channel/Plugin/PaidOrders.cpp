#include "Classes/Channel/Plugin/PaidOrders.h"

#include "Classes/ModuleBase/NoteFolder.h"
#include "Classes/ModuleBase/Time/ServerClock.h"

namespace {

NoteFolder& notes() {
    static NoteFolder notes("orders");
    return notes;
}

}  // namespace

void PaidOrders::keep(const Order& order) {
    notes().keep(order.id, JsonValue::object({{"id", order.id},
                                              {"address", order.address},
                                              {"word", order.word},
                                              {"kept", ServerClock::nowTime()}}));
}

void PaidOrders::remove(const std::string& id) { notes().remove(id); }

void PaidOrders::forgetUnpaid() {
    constexpr long Patience = 30 * 86400;
    for (const JsonValue& note : notes().all())
        if (note["word"].textView().empty() && note.has("kept") &&
            ServerClock::durationAfter(note["kept"].asTime()) > Patience)
            remove(note["id"].asText());
}

std::vector<PaidOrders::Order> PaidOrders::all() {
    std::vector<Order> orders;
    for (const JsonValue& note : notes().all())
        orders.push_back({note["id"].asText(), note["address"].asText(), note["word"].asText()});
    return orders;
}
