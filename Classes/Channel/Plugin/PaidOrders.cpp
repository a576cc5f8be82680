#include "Classes/Channel/Plugin/PaidOrders.h"

#include <algorithm>

#include "Classes/ModuleBase/NoteFolder.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/core/Text.h"

namespace {

constexpr long Patience = 30 * 86400;
constexpr int SeveralRefusals = 5;

NoteFolder& orders() {
    static NoteFolder notes("orders");
    return notes;
}

NoteFolder& words() {
    static NoteFolder notes("payments");
    return notes;
}

void keepWord(const PaidOrders::Payment& payment, bool isHeard, bool isDoubtful = false) {
    words().keep(payment.id, JsonValue::object({{"id", payment.id},
                                                {"order", payment.order},
                                                {"word", payment.word},
                                                {"address", payment.address},
                                                {"kept", ServerClock::nowTime()},
                                                {"isHeard", isHeard},
                                                {"isDoubtful", isDoubtful},
                                                {"refused", payment.refused},
                                                {"refusals", payment.refusals}}));
}

using Notes = std::vector<JsonValue>;

// However a word that names the order is put, it says the same; an empty one says no more than any other. One
// without the name may be news of another order, and counts for itself.
bool isHeard(const Notes& words, std::string_view word, std::string_view order) {
    return std::ranges::any_of(words, [&](const JsonValue& note) {
        const std::string_view heard = note["word"].textView();
        return note["isHeard"].asBool() && note["order"].textView() == order &&
               (word.empty() || word == heard || (contains(word, order) && contains(heard, order)));
    });
}

// The word names its order in one form or another, perhaps beside an earlier one, or else means the last one:
// at a later start the last of which the server hasn't heard, or the very last if it has heard of all, but not
// this word: the store may have repeated another one first. One id may be part of another. Null while one
// that can't be read may be the last.
JsonValue orderOf(std::string_view word, std::string_view last) {
    Notes all = orders().all();
    const Notes said = words().all();
    const bool isNews = !word.empty() && std::ranges::none_of(said, [&](const JsonValue& note) {
        return note["isHeard"].asBool() && note["word"].textView() == word;
    });
    // By the server's clock: the device's may have gone back meanwhile.
    std::ranges::stable_sort(all, {}, [](const JsonValue& order) { return order["kept"].asTime(); });
    JsonValue named, latest, unheard;
    for (const JsonValue& order : all) {
        const std::string_view id = order["id"].textView();
        if (contains(word, id) && !contains(named["id"].textView(), id)) named = order;
        if (last.empty() ? isNews : id == last) latest = order;
        if (last.empty() && !isHeard(said, "", id)) unheard = order;
    }
    if (!unheard.isNull()) latest = unheard;
    return named.isNull() && (orders().isWhole() || !last.empty()) ? latest : named;
}

// Earlier clients wrote the word into the order's note.
void takeOverEarlierWords() {
    for (JsonValue& order : orders().all()) {
        const std::string id = order["id"].asText(), word = order["word"].asText();
        if (word.empty()) continue;
        keepWord({id + ' ' + word, id, word, order["address"].asText()}, false);
        order.remove("word");
        orders().keep(id, order);
    }
}

}  // namespace

void PaidOrders::expect(const std::string& order, const std::string& address) {
    orders().keep(order,
                  JsonValue::object({{"id", order}, {"address", address}, {"kept", ServerClock::nowTime()}}));
}

std::optional<PaidOrders::Payment> PaidOrders::pay(const std::string& word, const std::string& last) {
    takeOverEarlierWords();
    const JsonValue order = orderOf(word, last);
    const std::string id = order["id"].asText();
    if (order.isNull() ? orders().isWhole() : isHeard(words().all(), word, id)) return std::nullopt;
    const Payment paid{id + ' ' + word, id, word, order["address"].asText()};
    keepWord(paid, false);
    return order.isNull() ? std::nullopt : std::optional(paid);
}

std::vector<PaidOrders::Payment> PaidOrders::payments() {
    takeOverEarlierWords();
    // What was said while the orders couldn't be read counts as said now.
    for (const JsonValue& note : words().all()) {
        if (!note["order"].textView().empty()) continue;
        pay(note["word"].asText(), {});
        if (orders().isWhole()) words().remove(note["id"].asText());
    }
    const Notes said = words().all();
    std::vector<Payment> unheard;
    for (const JsonValue& note : said) {
        Payment paid{note["id"].asText(),      note["order"].asText(),      note["word"].asText(),
                     note["address"].asText(), note["isDoubtful"].asBool(), note["refused"].asTime(),
                     note["refusals"].asInt()};
        if (!paid.order.empty() && (paid.isDoubtful || !isHeard(said, paid.word, paid.order)))
            unheard.push_back(std::move(paid));
    }
    return unheard;
}

void PaidOrders::settle(const Payment& payment, bool isDoubtful) { keepWord(payment, true, isDoubtful); }

void PaidOrders::refuse(Payment payment) {
    if (payment.refusals++ == 0) payment.refused = ServerClock::nowTime();
    const bool isOver =
        payment.refusals >= SeveralRefusals && ServerClock::durationAfter(payment.refused) > Patience;
    settle(payment, !isOver);
}

void PaidOrders::forgetOld() {
    const auto isOld = [](const JsonValue& note) {
        return note.has("kept") && ServerClock::durationAfter(note["kept"].asTime()) > Patience;
    };
    for (const JsonValue& order : orders().all())
        if (isOld(order)) orders().remove(order["id"].asText());
    const Notes said = words().all();
    for (const JsonValue& note : said)
        if (isOld(note) && !note["isDoubtful"].asBool() &&
            isHeard(said, note["word"].textView(), note["order"].textView()))
            words().remove(note["id"].asText());
}
