#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Log.h"

namespace standin {

// What the areas have named, before main() and in any order: one list for each Owner.
template <class Owner, class Entry>
class Register {
public:
    static void add(const std::string& name, const Entry& entry) {
        if (!all().emplace(name, entry).second) logError("Server: two areas claim %s", name.c_str());
    }
    static const Entry* find(std::string_view name) {
        const auto found = all().find(name);
        return found == all().end() ? nullptr : &found->second;
    }

private:
    static std::map<std::string, Entry, std::less<>>& all() {
        static std::map<std::string, Entry, std::less<>> entries;
        return entries;
    }
};

}  // namespace standin
