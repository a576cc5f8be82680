#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/JsonValue.h"
#include "tools/server/Library.h"
#include "tools/server/world/Calendar.h"

namespace standin {

// One command of one player, while the stand-in server works on it. The command changes `state` or refuses;
// what differs afterwards is the reply's data. A refusal ends the command and undoes all that it did.
// It runs on the server's thread: it reads tables through table(), and never asks a manager of the client.
class Turn {
public:
    using Path = std::initializer_list<std::string_view>;
    struct Refusal {
        int errorId;
        std::string reason;  // Shown when the client's table of errors has no word for the id.
    };
    // How much a reply tells beside its answer: what has changed; of a reload, and of what had to be whole,
    // no more either; or the player's whole record.
    enum class Telling { Changes, Less, More };
    static constexpr int Refused = 2;  // For refusals that the client needn't tell apart.
    // Numbers from outside saturate: counts so that a hundred of them add up in an int, amounts and times so
    // that a thousand do in 64 bits.
    static constexpr int MostCount = 9'999'999;
    static constexpr std::int64_t MostAmount = 999'999'999'999'999;

    JsonValue command;  // The dotted name, then the arguments from 1 on.
    JsonValue state;    // All that the client is told of the player, as "Player.user_init" brings it.
    // What the server alone knows of the player. Its members "today", "this_week" and "this_month" go when
    // their period ends.
    JsonValue kept;
    JsonValue told;  // Goes into the reply's data beside the changes, and over them.

    // `player` is as player() gave it.
    Turn(const JsonValue& player, JsonValue asked, Library& library);

    // --- What was asked
    const JsonValue& argument(int place) const { return command[place]; }
    std::string text(int place) const { return command[place].toText(); }
    int number(int place) const;  // Within MostCount, either way.
    // Refuses unless it lies between 1 and `most`.
    int count(int place, int most = 9999) const;
    // For {"item_1": 2}: refuses unless something is named, each with a whole number from 1 to MostCount.
    static const JsonValue& counts(const JsonValue& named);
    // Of a player or a guild, without blanks around it; refuses an empty or a long one.
    static std::string nameFrom(const JsonValue& wanted);

    // --- Refusing
    [[noreturn]] static void refuse(std::string reason, int errorId = Refused);
    static void require(bool holds, std::string reason, int errorId = Refused);

    // --- The world
    const JsonValue& table(const std::string& file) const {
        return m_library.table(file);
    }  // "json/item.json"
    // Refuses when the table has no such row.
    const JsonValue& row(const std::string& file, std::string_view id) const;
    // What is worth working out from the tables only once: a T, made of this turn at the first call.
    template <class T>
    T& remembered() const {
        return m_library.remembered<T>(*this);
    }
    static calendar::Time now() { return calendar::now(); }
    calendar::Time lastCommand() const { return m_lastCommand; }

    // --- Chance
    // Both ends may come. A player's numbers follow from "seed" in `kept`, so a script gets the same each
    // time.
    int random(int lowest, int highest);
    bool chance(int percent) { return random(1, 100) <= percent; }
    // The name of one member of {"a": 30, "b": 70}, by weight; empty when nothing weighs.
    std::string draw(const JsonValue& weights);
    // The same under a name, by which a script can fix what comes: `server draw die 6`.
    int random(std::string_view name, int lowest, int highest);
    bool chance(std::string_view name, int percent);
    std::string draw(std::string_view name, const JsonValue& weights);
    // A number that this player never had, for the key of a new hero or piece of equipment.
    int newSerial();

    // --- The player
    std::string uid() const { return state["player"]["uid"].toText(); }
    JsonValue& edit(Path path);  // Of `state`; valid until that is next written.
    void add(Path path, std::int64_t amount) { addTo(edit(path), amount); }
    void take(Path path, const JsonValue& amount, const char* lack);  // Refuses when there is less.
    void remove(Path path);
    // An award or a price: {"gold": 10, "item": {"item_1": 2}}. Kinds that no area has claimed with Goods are
    // numbers of the player's record. Paying refuses when something is short.
    void give(const JsonValue& award, int times = 1);
    void pay(const JsonValue& price, int times = 1);
    void give(std::string_view kind, const JsonValue& amount) { give(JsonValue::object({{kind, amount}})); }
    void pay(std::string_view kind, const JsonValue& amount) { pay(JsonValue::object({{kind, amount}})); }
    // Without these, pay("gold", 5) would be five times the price "gold", which is nothing.
    void give(const std::convertible_to<std::string_view> auto& kind, std::integral auto amount) {
        give(std::string_view(kind), JsonValue(amount));
    }
    void pay(const std::convertible_to<std::string_view> auto& kind, std::integral auto amount) {
        pay(std::string_view(kind), JsonValue(amount));
    }

    // --- The reply
    void tell(std::string_view name, JsonValue value) { told.set(name, std::move(value)); }
    // For what the client replaces rather than merges: this part of the state goes whole, as it is in the
    // end.
    void tellWhole(Path path) { m_wholes.emplace_back(path.begin(), path.end()); }
    JsonValue replyData(Telling telling = Telling::Changes) const;
    JsonValue player() const { return JsonValue::object({{"state", state}, {"kept", kept}}); }

    // --- Numbers that a script or a client may have made extreme
    static int bounded(const JsonValue& number, int most = MostCount);  // From 0 on.
    static calendar::Time timeOf(const JsonValue& time);
    static void addTo(JsonValue& number, std::int64_t amount);

private:
    JsonValue takeFixed(std::string_view name);
    JsonValue recordBeside(const JsonValue& changes) const;

    void noteCharge(std::string_view kind, const JsonValue& amount);

    JsonValue m_before;
    JsonValue m_charged;
    Library& m_library;
    calendar::Time m_lastCommand;
    std::vector<std::vector<std::string>> m_wholes;
};

}  // namespace standin
