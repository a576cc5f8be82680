/*
 * Spreads chords over several voices by trying every choice of notes and keeping the cheapest.
 * setForVoices() lists the candidates with notesUpwards(), and costOf() weighs each choice by
 * itself and against the setting of the chord before. Each chord is settled before the next is
 * looked at, so an early choice is never taken back.
 */
#include "Harmony.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

using Setting = std::vector<int>;

bool isHollow(int interval) { return interval % 12 == 0 || interval % 12 == 7; }

// Two voices that move alike and stay a fifth or an octave apart sound like one.
int parallelsOf(const Setting& from, const Setting& to) {
    int count = 0;
    for (size_t low = 0; low < to.size(); ++low)
        for (size_t high = low + 1; high < to.size(); ++high)
            count += to[low] != from[low] && to[high] - to[low] == from[high] - from[low] &&
                     isHollow(to[high] - to[low]);
    return count;
}

// `before` and `now` begin with the bass.
float costOf(const Setting& before, const Setting& now, const Chord& chord, int key, int middle) {
    float cost = 0;
    for (const int note : chord.notes) {
        const bool isHeard =
            std::ranges::any_of(now, [&](int pitch) { return (pitch - key - note) % 12 == 0; });
        // Leaving out the third note of the list, or the last of a shorter one, is cheaper than
        // losing another.
        if (!isHeard) cost += note == chord.notes[std::min<size_t>(2, chord.notes.size() - 1)] ? 5 : 14;
    }
    for (size_t i = 2; i < now.size(); ++i) {
        const int gap = now[i] - now[i - 1];
        // A gap of 11 costs 6, one of 2 costs 4. The gap above the bass is free, as the loop
        // starts at 2.
        cost += gap > 9 ? 3.f * (gap - 9) : gap < 3 ? 4 : 0;
    }
    cost +=
        0.25f * std::abs(now[now.size() / 2 + 1 < now.size() ? now.size() / 2 + 1 : now.size() - 1] - middle);
    if (before.empty()) return cost;
    for (size_t i = 1; i < now.size(); ++i) {
        const int move = std::abs(now[i] - before[i]);
        // Leaps cost threefold beyond 5 half steps: a move of 7 costs 7 + 4 = 11.
        cost += move + (move > 5 ? 2.f * (move - 5) : 0);
    }
    return cost + 12.f * parallelsOf(before, now);
}

}  // namespace

std::vector<int> notesUpwards(const Chord& chord, int key, int lowest, int count) {
    std::vector<int> notes;
    // Adding 12 keeps the remainder from 0 to 11 below the key, too: -5 becomes 7. The chord needs
    // a note in that range, or the search finds no end.
    for (int pitch = lowest; int(notes.size()) < count; ++pitch)
        if (std::ranges::count(chord.notes, ((pitch - key) % 12 + 12) % 12) > 0) notes.push_back(pitch);
    return notes;
}

std::vector<Line> setForVoices(const std::vector<Chord>& chords, int key, int lowest, int voices) {
    std::vector<Line> lines(voices);
    Setting before;
    for (const Chord& chord : chords) {
        std::vector<int> notes = notesUpwards(chord, key, lowest, 12);
        std::erase_if(notes, [&](int pitch) { return pitch > lowest + 9 + 5 * voices; });
        const int bass = (chord.bass + key) % 12 - 24;
        Setting best, now(voices + 1);
        float least = std::numeric_limits<float>::max();
        // All ways to choose so many of the notes in rising order.
        std::vector<char> isChosen(notes.size());
        // Ones first is the last permutation in order, so stepping backwards visits them all.
        std::fill_n(isChosen.begin(), std::min<size_t>(voices, notes.size()), 1);
        do {
            now.assign(1, bass);
            for (size_t i = 0; i < notes.size(); ++i)
                if (isChosen[i]) now.push_back(notes[i]);
            const float cost = costOf(before, now, chord, key, lowest + 7);
            if (cost < least) least = cost, best = now;
        } while (std::prev_permutation(isChosen.begin(), isChosen.end()));
        for (int voice = 0; voice < voices && voice + 1 < int(best.size()); ++voice) {
            Line& line = lines[voice];
            // A repeated pitch is held on instead of struck again, until it has lasted about 8
            // beats.
            if (!line.empty() && line.back().pitch == best[voice + 1] && line.back().beats < 7.9f)
                line.back().beats += chord.beats;
            else
                line.push_back({.beat = chord.beat, .beats = chord.beats, .pitch = best[voice + 1]});
        }
        before = best;
    }
    return lines;
}
