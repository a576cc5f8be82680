/*
 * Reads an expedition's record and tells for each section how it went and which text describes it.
 */
#include "Classes/Modules/Social/Exploration/ExplorationResult.h"

ExplorationResult ExplorationResult::of(const JsonValue& record) {
    ExplorationResult result{.doubled = record["double_award"].asInt(),
                             .beatenIn = record["fail_area"].asInt(),
                             .lostIn = record["search_fail"].asInt()};
    // The sections' keys are dropped; the order of the members stands for them.
    for (const auto& [section, award] : record["award"].members()) result.awards.push_back(award);
    return result;
}

ExplorationResult::Mark ExplorationResult::markOf(int section) const {
    // Beaten in 2 gives Passed, Beaten, NotReached. Without the tests for 0, a route without
    // mishap would count as not reached.
    if ((beatenIn != 0 && section > beatenIn) || (lostIn != 0 && section > lostIn)) return NotReached;
    return section == beatenIn ? Beaten : section == lostIn ? Lost : Passed;
}

ExplorationResult::Verdict ExplorationResult::verdictOf(int section) const {
    constexpr Verdict Onwards{"explore_001", true};
    // The section in which the way was lost brings nothing, so the one before tells of it.
    if (lostIn != 0) return section + 1 == lostIn ? Verdict{"explore_003", false} : Onwards;
    // Reached when no way was lost, so being lost outweighs being beaten.
    if (beatenIn != 0) return section == beatenIn ? Verdict{"explore_002", false} : Onwards;
    // The closing words belong to section 3 of a route without mishap.
    return section == Sections ? Verdict{"explore_004", true} : Onwards;
}
