/*
 * Works out how many points a pool has, and when the next or the last one comes, from the stored
 * number, its time and the present. A stay in the bathhouse is followed in stretches that end at
 * the daily renewal, because the allowance for extra points starts anew there. Nothing is written
 * back to the pool or the stay.
 */
#include "Classes/Modules/Player/PlayerData/PointPool.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

long pointsIn(long seconds, int interval) { return interval > 0 ? seconds / interval : 0; }

long uncappedPoints(const PointPool& pool) {
    return pool.stored() + pointsIn(pool.now - pool.storedAt(), pool.interval);
}

// Follows a stay from one renewal of the allowance to the next, until the pool is full or the present comes.
BathhouseStay::Points followStay(const BathhouseStay& stay, const PointPool& pool, double missing,
                                 long renewal) {
    const int maximum = pool.maximum();
    const int combined = BathhouseStay::combinedInterval(pool.interval, stay.interval);
    long from = stay.start;
    for (int left = stay.allowance - stay.given;; left = stay.allowance) {
        const long fullAt = from + bounded(missing * combined);
        const long usedUpAt = from + static_cast<long>(left) * stay.interval;
        const long until = std::min(pool.now, renewal);
        if (fullAt <= std::min(usedUpAt, until)) {
            const long seconds = fullAt - from;
            // Whole intervals leave out an extra point that is under way when the pool fills. With
            // 60 seconds for an extra point, 300 for a grown one and 2 missing, it fills after 100
            // seconds: 40 is less than 100, so 1 + 1 points leave the allowance.
            const bool wasLastExtra = pool.interval > 0 && seconds % stay.interval < seconds % pool.interval;
            left = bounded(left - seconds / stay.interval - wasLastExtra);
            return {maximum, renewal < pool.now ? stay.allowance : left};
        }
        if (usedUpAt <= until) {
            // Both sources count until the allowance is used up, and after that the pool's own
            // growth alone.
            missing -= static_cast<double>(pointsIn(usedUpAt - from, combined) +
                                           pointsIn(until - usedUpAt, pool.interval));
            left = 0;
        } else {
            missing -= static_cast<double>(pointsIn(until - from, combined));
            left = bounded(left - (until - from) / stay.interval);
        }
        // A part of a point still missing counts as a whole one: 2.3 missing of 100 leave 97.
        if (pool.now <= renewal) return {maximum - bounded(std::ceil(std::max(missing, 0.0))), left};
        if (missing <= 0) return {maximum, stay.allowance};
        from = renewal;
        renewal += durations::day;
    }
}

}  // namespace

int PointPool::points() const {
    const int most = maximum();
    if (keepsSurplus && stored() >= most) return stored();
    return std::min(bounded(uncappedPoints(*this)), most);
}

int PointPool::maximum() const {
    int most = record["max"].asInt();
    // Bonuses that have run out come off here: 120 with an expired 20 gives 100.
    for (const JsonValue& bonus : record["max_expired"].items())
        if (bonus[0].asTime() <= now) most = bounded(most - bonus[1].asInt());
    return most;
}

int PointPool::secondsToNext() const {
    if (interval <= 0 || uncappedPoints(*this) >= maximum()) return 0;
    // With 300 seconds a point and 700 gone by, 100 already belong to the next point and 200
    // remain.
    return interval - static_cast<int>((now - storedAt()) % interval);
}

int PointPool::secondsToFull() const {
    const int next = secondsToNext();
    // The next point, then a whole interval for each further one: with 3 missing, 200 + 300 * 2 =
    // 800.
    return next == 0 ? 0 : bounded(next + long{interval} * bounded(maximum() - uncappedPoints(*this) - 1));
}

JsonValue PointPool::maxCountdown() const {
    long soonest = 0;
    int loss = 0;
    for (const JsonValue& bonus : record["max_expired"].items()) {
        const long ahead = bonus[0].asTime() - now;
        if (ahead <= 0 || (soonest != 0 && ahead >= soonest)) continue;
        soonest = ahead;
        loss = bonus[1].asInt();
    }
    JsonValue countdown = JsonValue::object({{"max", maximum()}, {"max_after", maximum() - loss}});
    if (soonest != 0) countdown.set("remain", soonest);
    return countdown;
}

int BathhouseStay::combinedInterval(int first, int second) {
    if (first <= 0 || second <= 0) return std::max({first, second, 0});
    // In 300 seconds, sources of 300 and 60 give 1 + 5 points, so one comes every 50 seconds.
    const long both = std::lcm<long, long>(first, second);
    return static_cast<int>(both / (both / first + both / second));
}

BathhouseStay::Points BathhouseStay::pointsOf(const PointPool& pool) const {
    // The next 5:00: 2 hours ahead for a start at 3:00, 22 hours ahead for one at 7:00.
    const long renewal =
        start + RenewalClock - startClock + (startClock >= RenewalClock ? durations::day : 0);
    // Keeps the fraction of a point begun before the stay, so that it counts towards the next one.
    const double grown = pool.interval > 0 ? static_cast<double>(start - pool.storedAt()) / pool.interval : 0;
    const double missing = pool.maximum() - (pool.stored() + grown);
    if (pool.stored() < pool.maximum() && missing > 0) return followStay(*this, pool, missing, renewal);
    // A pool that is full from the start takes nothing from the allowance.
    return {std::max(pool.stored(), pool.maximum()), renewal < pool.now ? allowance : allowance - given};
}
