/*
 * Folds the JSON of replies into what managers hold. Managers call takeOver() or mergeMember(),
 * and whether these merge or replace depends on one flag shared by the whole process, which
 * takeWholeRecord() raises while its callback runs. mergeData() stands apart and adds amounts up.
 */
#include "Classes/ModuleBase/Module.h"

#include <utility>

namespace {
bool takesWholeRecord = false;
}

const JsonValue Module::JSON_NULL;
const std::string Module::STRING_NULL;

void Module::updateData(JsonValue& target, const JsonValue& source) {
    // {"a":{"x":1}} with {"a":{"y":2}} keeps both x and y, but a list takes the place of the older
    // list as a whole.
    if (!target.isObject() || !source.isObject()) {
        target = source;
        return;
    }
    target.addNamesOf(source);
    for (const auto& [name, value] : source.members()) updateData(target.edit(name), value);
}

void Module::takeOver(JsonValue& target, const JsonValue& source) {
    if (takesWholeRecord)
        target = source;
    else
        updateData(target, source);
}

void Module::mergeMember(JsonValue& target, const JsonValue& data, std::string_view name) {
    if (data.has(name)) takeOver(target, data[name]);
}

void Module::takeWholeRecord(const std::function<void()>& take) {
    // The former value is put back afterwards, so a nested call doesn't end the mode of the outer
    // one.
    const bool outer = std::exchange(takesWholeRecord, true);
    take();
    takesWholeRecord = outer;
}

bool Module::isWholeRecord() { return takesWholeRecord; }

void Module::mergeData(JsonValue& target, const JsonValue& source) {
    if (target.isObject() && source.isObject()) {
        for (const auto& [name, value] : source.members()) mergeData(target.edit(name), value);
    } else if (target.isInt() && source.isInt()) {
        std::int64_t sum = 0;
        // Only two numbers of the same sign can overflow, so the sign of the source tells at which
        // limit the sum stops.
        const bool isBeyond = __builtin_add_overflow(target.asInt64(), source.asInt64(), &sum);
        target = !isBeyond ? sum : source.asInt64() > 0 ? INT64_MAX : INT64_MIN;
    } else if (target.isNumber() && source.isNumber()) {
        target = target.toDouble() + source.toDouble();
    } else if (target.isNull()) {
        target = source;
    }
}
