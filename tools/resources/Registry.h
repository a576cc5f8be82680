#pragma once

#include <initializer_list>
#include <map>
#include <stdexcept>
#include <string>

// What the lists call by name. Any source file adds its own with a constant of this class:
//     const Looks itemLooks = {{"potion", potion}, {"scroll", scroll}};
template <class Entry>
class Registry {
public:
    Registry(std::initializer_list<std::pair<const std::string, Entry>> entries) { all().insert(entries); }

    // `what` names the kind of entry in the complaint.
    static const Entry& find(const std::string& name, const std::string& what) {
        const size_t count = all().count(name);
        if (count != 1)
            throw std::runtime_error((count ? "There is more than one " : "There is no ") + what + " \"" +
                                     name + '"');
        return all().find(name)->second;
    }

private:
    static std::multimap<std::string, Entry>& all() {
        static std::multimap<std::string, Entry> entries;
        return entries;
    }
};
