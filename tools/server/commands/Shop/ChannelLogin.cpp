// The channel's own login: its kit fetches a ticket for the test user, which the user center takes once.
#include "tools/server/Secrets.h"
#include "tools/server/WebPages.h"

namespace standin {

namespace {

void giveTicket(Visit& visit) {
    const std::string ticket = secrets::fresh();
    visit.memory.edit("channel").set(ticket, true);
    visit.reply = ticket;
}

void checkTicket(Visit& visit) {
    const std::string ticket = visit.fields["msg"].asText();
    if (!visit.memory["channel"].has(ticket)) return visit.answer(JsonValue::object({{"error", 1}}));
    visit.memory.edit("channel").remove(ticket);
    JsonValue result = visit.logIn("channel", "tester");
    result.set("sessionId", secrets::fresh());
    visit.answer(result);
}

const WebPages pages = {
    {"channel/sdk/ticket", giveTicket},
    {"channel/login.html", checkTicket},
    {"channel/logout.html",
     [](Visit& visit) {
         visit.answer(JsonValue::object({{"error", 0}}));
     }},
};

}  // namespace

}  // namespace standin
