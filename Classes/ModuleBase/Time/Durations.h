/*
 * Lengths of time built on each other: a day is 86400.
 */
#pragma once

// In seconds.
namespace durations {
inline constexpr long minute = 60, hour = 60 * minute, day = 24 * hour, week = 7 * day;
}
