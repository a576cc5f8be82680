#pragma once

#include <span>
#include <string_view>

namespace rules {

// What a skill may leave on a unit. A row says all but the effect's rule, which asks for it by name, as in
// `unit.isAttrExist("cold")`, and its looks, a row of json/buff.json.
struct Effect {
    // Of effects without a place of their own for their light on the unit.
    static constexpr int SharedTag = 999;

    // An immunity's chance to ward the effect off, and what is shown and written then.
    struct Ward {
        std::string_view immunity, tip, log;
    };

    static std::span<const Effect> all();
    // An effect with a look of its own, "frozen" or "burn", has a row for it before the one for all others.
    // Null: there is no such effect.
    static const Effect* find(std::string_view name, std::string_view look = {});

    std::string_view name;
    std::string_view look = {};
    bool isHelpful = true;
    // What the formula script calls it among its buffs, or its debuffs.
    std::string_view inScript = {};
    int tag = SharedTag;
    std::string_view tip = {};  // Shown when it lands.
    Ward ward = {};
};

}  // namespace rules
