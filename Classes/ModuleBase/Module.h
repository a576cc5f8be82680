#pragma once

#include <functional>
#include <string>

#include "engine/core/JsonValue.h"
#include "engine/core/Ref.h"

class View;

// Base of every manager: what the game knows of one subject, and the only one who reads and asks the
// server about it. A manager keeps all it knows of the player in one struct that onLogout() replaces.
class Module : public Object {
public:
    // What a lookup that finds nothing answers, and what stands for "no parameters".
    static const JsonValue JSON_NULL;
    static const std::string STRING_NULL;

    // Has the player reached the feature?
    virtual bool isAvailable() { return true; }
    // Opens the manager's main page; `owner` hears of its end.
    void showView(const JsonValue& parameters = {}, View* owner = nullptr) { openPage(parameters, owner); }
    virtual void openPage(const JsonValue& /*parameters*/, View* /*owner*/) {}
    // Takes what concerns it out of the data of a reply, whoever asked.
    virtual void updateData(const JsonValue& /*data*/) {}
    virtual void onLogout() {}

    // Members of objects are merged one by one, everything else is replaced; null too.
    static void updateData(JsonValue& target, const JsonValue& source);
    // How a manager takes over what a reply tells of the player: merged, but a whole record replaces.
    static void takeOver(JsonValue& target, const JsonValue& source);
    // The same with one member of `data`, if it has that.
    static void mergeMember(JsonValue& target, const JsonValue& data, std::string_view name);
    // While `take` runs the managers are handed the player's whole record (see PlayerRecord).
    static void takeWholeRecord(const std::function<void()>& take);
    static bool isWholeRecord();
    // As updateData(), but numbers are added and what is no number stays as it is.
    static void mergeData(JsonValue& target, const JsonValue& source);
};
