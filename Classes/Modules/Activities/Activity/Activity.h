#pragma once

#include <string>

#include "engine/core/JsonValue.h"

// One time-limited activity, as it stood when it was asked for: its record and the player's claims. It has a
// step for each of its daily hours, sums or prices, or else one. This is the one place that knows whether a
// step can be claimed.
class Activity {
public:
    // Of two that share a key, the later kind counts.
    enum Kind {
        DailyGift,
        SummonScore,
        Gift,
        LimitedScene,
        RaisedRates,
        ArenaRank,
        TotalCost,
        TotalPay,
        SinglePay,
        SingleRecharge,
        TotalRecharge,
        DoubleDrops,
        CostRank,
        SummonCount,
        Exchange,
        Unknown
    };
    enum Status { Over = -1, Later, Open };
    enum class Dates { Count, Ignored };  // Daily hours count in either case.

    // Of a summon count.
    struct Tally {
        int each = 0;    // Summons for one award.
        int toNext = 0;  // Made towards the next; all of them while a full set waits to be claimed.
        int earned = 0, left = 0;
        bool isAtCeiling = false;
    };

    Activity() = default;
    // `claims` are those of all activities, by kind and key.
    Activity(const JsonValue& record, const JsonValue& claims);
    static std::string_view tidOf(Kind kind);

    Kind kind() const { return m_kind; }
    std::string tid() const { return m_record["tid"].asText(); }
    std::string key() const { return m_record["special_key"].toText(); }
    std::string name() const { return m_record["name"].asText(); }
    std::string description() const { return m_record["descrition"].asText(); }
    const JsonValue& window() const { return m_record; }  // For ServerClock and Period.
    // One that comes again may have the same key, and give something else.
    std::string season() const { return m_record["expired_time"][1].asText(); }
    Amount progress() const { return m_record["self_val"].toAmount(); }
    bool isNew() const;  // Announced as such, not over, and not yet looked at in this season.
    void markSeen() const;

    int steps() const;
    std::string nameOf(int step) const;
    std::string hoursOf(int step) const;  // "12:00:00~18:00:00"
    Amount sumOf(int step) const;         // What has to be paid or spent.
    const JsonValue& awardOf(int step) const { return m_record["award"][step]; }
    const JsonValue& priceOf(int step) const { return m_record["cost"][step]; }
    Status statusOf(int step) const;
    bool isClaimed(int step) const;
    bool canClaim(int step, Dates dates = Dates::Count) const;
    bool canClaimAny(Dates dates = Dates::Count) const;

    // --- Of single kinds
    int days() const { return m_record["days"].toInt(); }
    int exchangesLeft(int step) const;
    Tally tally() const;
    std::string scene() const { return m_record["open_scene"][0].toText(); }
    int bands() const { return m_record["startrank"].size(); }
    std::string ranksOf(int band) const;  // "1", "4~10"

private:
    int counter(int step) const { return m_counters["c" + std::to_string(step)].toInt(); }
    bool isInHours(int step) const;
    std::string seenSetting() const { return tid() + season(); }

    JsonValue m_record, m_counters;
    Kind m_kind = Unknown;
};
