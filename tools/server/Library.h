#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/core/JsonValue.h"

namespace standin {

// The tables that the stand-in server plays by, each read at its first use, and what was worked out from
// them.
class Library {
public:
    const JsonValue& table(const std::string& file);  // "json/item.json"

    // The one T of this server, made of the arguments at the first call.
    template <class T>
    T& remembered(const auto&... arguments) {
        std::shared_ptr<void>& known = m_remembered[typeid(T)];
        if (!known) known = std::make_shared<T>(arguments...);
        return *static_cast<T*>(known.get());
    }

    // Null, with a word in the log that calls it by `name`, when it can't be read.
    static JsonValue read(const std::string& path, const std::string& name);

private:
    std::map<std::string, JsonValue> m_tables;
    std::map<std::type_index, std::shared_ptr<void>> m_remembered;
};

}  // namespace standin
