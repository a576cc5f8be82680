/*
 * Gives the lessons as one fixed list, so that code going through it meets them in this order.
 */
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"

// The span points into the array, which is static so that it outlives the call. It holds pointers:
// the lessons are defined elsewhere, and one left out here isn't in the list.
std::span<const Lesson* const> Lesson::all() {
    // clang-format off
    static constexpr const Lesson* Order[] = {
        &Lessons::Summoning,
        &Lessons::Lineup,
        &Lessons::Campaign,
        &Lessons::BackToBattle,
        &Lessons::ForcedElsewhere,
        &Lessons::Strengthening,
        &Lessons::Event888,
        &Lessons::Tasks,
        &Lessons::Wearing,
        &Lessons::Drift,
        &Lessons::Awakening,
        &Lessons::Titles,
        &Lessons::Farm,
        &Lessons::Sowing,
        &Lessons::Expedition,
        &Lessons::Watering,
        &Lessons::Spring,
        &Lessons::Guild,
        &Lessons::Arena,
        &Lessons::MakingSpirit,
        &Lessons::SevenDays,
        &Lessons::Forging,
        &Lessons::Merging,
        &Lessons::Potential,
        &Lessons::WearingSpirit,
        &Lessons::Support,
    };
    // clang-format on
    return Order;
}
