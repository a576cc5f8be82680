#include "Classes/Channel/Plugin/PaidOrders.h"

#include "Classes/ModuleBase/NoteFolder.h"

namespace {

NoteFolder& notes() {
    static NoteFolder notes("orders");
    return notes;
}

}  // namespace

void PaidOrders::keep(const Order& order) {
    notes().keep(order.id,
                 JsonValue::object({{"id", order.id}, {"address", order.address}, {"word", order.word}}));
}

void PaidOrders::remove(const std::string& id) { notes().remove(id); }

std::vector<PaidOrders::Order> PaidOrders::all() {
    std::vector<Order> orders;
    for (const JsonValue& note : notes().all())
        orders.push_back({note["id"].asText(), note["address"].asText(), note["word"].asText()});
    return orders;
}
