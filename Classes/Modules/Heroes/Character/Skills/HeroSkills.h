#pragma once

#include <string>

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/ViewBase/Pieces/Marks.h"

// The skills of one of the player's heroes, of another player's, or of a type, in the words that all three
// skill dialogs use.
class HeroSkills {
public:
    using Slot = HeroTypes::SkillSlot;
    static constexpr Color LockedColor = ShortageColor;  // Of what opens a talent.

    HeroSkills() = default;
    static HeroSkills ofKey(std::string_view key);
    static HeroSkills ofRecord(const JsonValue& hero);
    static HeroSkills ofType(std::string_view id) { return {{}, id}; }

    bool isOwned() const { return !m_key.empty(); }
    bool isStrangers() const { return !m_record.isNull(); }
    const std::string& type() const { return m_type; }
    std::string skill(Slot slot) const;  // "": it has none.
    std::string leaderSkill() const;
    int level(Slot slot) const;  // Of a type: the highest.
    bool isLocked(Slot slot) const;
    bool canRaise(Slot slot) const;

    std::string leaderTitle() const;
    std::string leaderEffect() const;
    std::string title(Slot slot) const;
    std::string levelText(Slot slot) const;  // Of a locked one: what opens it.
    // An owned hero's comes with the next level's figures; a type's is told at `levelOfType`.
    std::string effect(Slot slot, int levelOfType, bool richText) const;

    int stonesFor(Slot slot) const;  // The next level's price.
    // Asks the server, when the stones suffice; false, and says so, when they don't.
    bool raise(Slot slot) const;
    static int stonesOwned();

private:
    HeroSkills(std::string_view key, std::string_view type) : m_key(key), m_type(type) {}

    std::string m_key, m_type;
    JsonValue m_record;  // Of another player's.
};
