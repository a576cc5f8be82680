/*
 * Reads a tune in cipher notation into tones timed in beats. The constructor splits the text into
 * words: a head such as "5:" opens a bar and gives its chord's root, and other words are one beat
 * each, which addBeat shares out among its signs.
 */
#include "Phrase.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

// Rounds the octave down for degrees below the key note: -2 has step 5, so 9 - 12 gives -3.
int halfStepsOf(Degree degree) {
    constexpr int scale[] = {0, 2, 4, 5, 7, 9, 11};
    const int step = (degree % 7 + 7) % 7;
    return scale[step] + (degree - step) / 7 * 12;
}

Phrase::Phrase(const std::string& text) {
    const auto checkBars = [&] {
        if (beats != int(roots.size()) * beatsInBar)
            throw std::runtime_error("Bar " + std::to_string(roots.size()) + " of \"" + text +
                                     "\" doesn't have four beats");
    };
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word.size() == 2 && word[0] >= '1' && word[0] <= '7' && word[1] == ':') {
            checkBars();
            roots.push_back(word[0] - '1');
        } else {
            addBeat(word);
        }
    }
    checkBars();
}

void Phrase::addBeat(const std::string& word) {
    const float share = 1.f / std::ranges::count_if(word, [](char c) { return c != '\'' && c != ','; });
    float beat = beats++;
    for (char before = ' '; const char sign : word) {
        if (sign == '\'' || sign == ',') {
            // Starts blank for each word, so a mark can't reach back into the last beat. Marks
            // don't change it, so two in a row move two octaves.
            if (before == ' ' || before == '-' || before == '0')
                throw std::runtime_error('"' + word + "\" has an octave without a note");
            tones.back().degree += sign == ',' ? -7 : 7;
            continue;
        }
        if (sign >= '1' && sign <= '7')
            tones.push_back({beat, share, sign - '1'});
        else if (sign != '-' && sign != '0')
            throw std::runtime_error('"' + word + "\" is no beat");
        else if (sign == '-' && !tones.empty() && tones.back().beat + tones.back().beats > beat - 0.01f)
            tones.back().beats += share;
        beat += share;
        before = sign;
    }
}
