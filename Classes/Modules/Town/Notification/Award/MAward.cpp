/*
 * Turns the inbox's award mails into flat lines and asks the server to hand awards out. setMails
 * rebuilds m_lines from the mails it is given, and addLines makes one line for each award in a
 * mail. take and takeAll only send requests: they leave m_lines alone, which changes with the next
 * setMails or the logout.
 */
#include "Classes/Modules/Town/Notification/Award/MAward.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Town/Notification/MNSystem.h"

namespace {

// Of other kinds the server lets only the whole be taken.
bool isTakenSingly(int type) {
    return type == Element::Item || type == Element::Equip || type == Element::Card;
}

// Hands on only the "take" part of the reply's data, so both ways of taking report in the same
// form.
RequestOutcome tellingWhatWasTaken(ForView<JsonValue> taken) {
    return {.answered = [taken](const JsonValue& reply) { taken(reply["data"]["take"]); }};
}

}  // namespace

MAward* MAward::instance() { return Session::manager<MAward>(); }

void MAward::setMails(const JsonValue& mails) {
    m_lines.clear();
    for (const auto& [key, mail] : mails.members()) addLines(key, mail);
}

void MAward::addLines(std::string_view key, const JsonValue& mail) {
    const JsonValue& sender = m_senders[mail["from_type"].asInt()];
    Line line{.mail = std::string(key),
              .from = sender.isNull() ? MLanguage::getString("未知") : sender["from_type"].asText(),
              .sent = ServerClock::formatYearMonthDate(mail["add_time"].asTime()),
              .expires = ServerClock::formatYearMonthDate(mail["expire_time"].asTime()),
              .words = MNSystem::textOfMail(mail)};
    // All awards of a mail share one line's key, sender, dates and words; only the award is
    // exchanged before each copy is stored.
    const auto add = [&](Element award) {
        line.award = std::move(award);
        m_lines.push_back(line);
    };
    for (const auto& [kind, amount] : mail["award"].members()) {
        const int type = Element::typeOfString(kind);
        // Some servers write an empty map as a list, or as null.
        const bool isMap = amount.isObject() || amount.isList() || amount.isNull();
        // A plain amount makes one line without an id, a map one line for each id. A mail with one
        // kind at 500 and another at {"12": 3, "15": 1} thus gives three lines, and an empty map
        // gives none.
        if (!isMap) add({.type = type, .count = amount.asAmount()});
        for (const auto& [id, count] : amount.members()) add({type, std::string(id), count.asInt()});
    }
}

void MAward::take(const Line& line, ForView<JsonValue> taken) {
    // The 1 marks what is chosen; it is no count.
    const JsonValue mark =
        isTakenSingly(line.award.type) ? JsonValue::object({{line.award.id, 1}}) : JsonValue(1);
    MNetwork::request(
        {"Inbox.take", line.mail, JsonValue::object({{Element::stringOfType(line.award.type), mark}})},
        tellingWhatWasTaken(taken));
}

void MAward::takeAll(ForView<JsonValue> taken) {
    MNetwork::request({"Inbox.take_all", 1}, tellingWhatWasTaken(taken));
}
