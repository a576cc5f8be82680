/*
 * Reads the text of a score line by line into parts, phrases and figures. A line that starts in
 * the first column is a head, which changes a setting or opens something; an indented one belongs
 * to the phrase or part opened last. Key and pace hold for the parts that follow, and the beats of
 * a bar for the rows that follow, so their order matters. Whether names and lengths fit together
 * is checked only after the last line, so a scene may name what comes later.
 */
#include "Score.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <stdexcept>
#include <utility>

namespace {

constexpr int majorScale[] = {0, 2, 4, 5, 7, 9, 11};

[[noreturn]] void complain(const std::string& what) { throw std::runtime_error(what); }

std::vector<std::string> wordsOf(const std::string& text) {
    std::istringstream stream(text);
    return {std::istream_iterator<std::string>(stream), {}};
}

bool isNote(char sign) { return sign >= '1' && sign <= '7'; }

// Half steps of "3", "#4" or "b7" above the key note. Moves on behind it.
int readDegree(const std::string& word, size_t& at) {
    // "#4" is 5 + 1 = 6 and "b7" is 11 - 1 = 10. "b1" gives -1, so callers must bear negative
    // results.
    const int shift = word[at] == '#' ? 1 : word[at] == 'b' ? -1 : 0;
    if (shift != 0) ++at;
    if (at >= word.size() || !isNote(word[at])) complain('"' + word + "\" has no note");
    return majorScale[word[at++] - '1'] + shift;
}

// Signs that share a beat equally. Those of a figure stay what they are.
void readBeat(const std::string& word, float beat, bool isFigure, Line& line) {
    // Marks take no time of their own. A "b" is a flat in a tune, but in a figure it is a sign
    // like others and gets its share.
    constexpr std::string_view marks = "',~/#";
    const auto isMark = [&](size_t i) {
        return marks.find(word[i]) != marks.npos || (!isFigure && word[i] == 'b');
    };
    int signs = 0;
    for (size_t i = 0; i < word.size(); ++i) signs += !isMark(i);
    if (signs == 0) complain('"' + word + "\" is no beat");
    const float share = 1.f / signs;
    Tone* note = nullptr;  // To which a mark belongs.
    bool slides = false;
    for (size_t i = 0; i < word.size();) {
        const char sign = word[i];
        if (sign == '/') {
            slides = true;
            ++i;
        } else if (sign == '\'' || sign == ',' || sign == '~') {
            if (!note) complain('"' + word + "\" has a loose " + sign);
            const int octave = sign == '\'' ? 1 : -1;
            if (sign == '~')
                note->shakes = true;
            else
                (isFigure ? note->octave : note->pitch) += octave * (isFigure ? 1 : 12);
            ++i;
        } else if (sign == '-' || sign == '0') {
            // Lengthens the last tone if that reaches up to here, even from an earlier bar or row.
            // After a rest it only lets time pass. Either way, no mark can follow until there is a
            // new note.
            if (sign == '-' && !line.empty() && line.back().end() > beat - 0.01f) line.back().beats += share;
            beat += share;
            note = nullptr;
            ++i;
        } else {
            const int pitch = isFigure ? word[i++] : readDegree(word, i);
            // The slide is used up by this note, so the next one needs its own. Adding to the line
            // may move its tones, which is why note is set again right after.
            line.push_back(
                {.beat = beat, .beats = share, .pitch = pitch, .slides = std::exchange(slides, false)});
            note = &line.back();
            beat += share;
        }
    }
}

// "6", "2m7", "5s", "b7", "4/6": a root, what differs from the scale's own triad, and another bass.
Chord chordOf(const std::string& word, float beat) {
    size_t at = 0;
    const int root = readDegree(word, at);
    const char degree = word[at - 1];
    const bool isShifted = word[0] == 'b' || word[0] == '#';
    // Half steps from the root to the scale's tone so many steps higher. For "2", two steps lead
    // from 2 to 5, a minor third of 3; six steps wrap round to 0 - 2 + 12 = 10. A shifted root
    // isn't in the scale, so it gets a plain major triad instead.
    const auto above = [&](int steps) {
        return (majorScale[(degree - '1' + steps) % 7] - majorScale[degree - '1'] + 12) % 12;
    };
    int third = isShifted ? 4 : above(2), fifth = isShifted ? 7 : above(4), more = -1;
    int bass = root;
    while (at < word.size()) {
        const char sign = word[at++];
        if (sign == 'm')
            third = 3;
        else if (sign == 'M')
            third = 4;
        else if (sign == 's')
            third = 5;
        else if (sign == '2')
            third = 2;
        else if (sign == '7')
            more = isShifted ? 10 : above(6);
        else if (sign == '9')
            more = 2;
        else if (sign == '6')
            more = 9;
        else if (sign == '/')
            bass = readDegree(word, at);
        else
            complain('"' + word + "\" is no chord");
    }
    // Over the seventh degree our scale has a fifth that sounds like a mistake.
    if (fifth == 6) fifth = 7;
    // Brings everything into one octave, even a root of -1. The notes stay in the order root,
    // third, fifth and then the added one, if any, because a bass figure picks them by index.
    // "4/6" gives bass 9 and notes 5, 9 and 0.
    Chord chord{beat, 1, (bass + 12) % 12, {}};
    for (const int step : {0, third, fifth, more})
        if (step >= 0) chord.notes.push_back((root + step + 12) % 12);
    return chord;
}

class Reader {
public:
    void read(const std::string& text) {
        std::istringstream lines(text);
        int number = 0;
        for (std::string line; std::getline(lines, line);) {
            ++number;
            const size_t first = line.find_first_not_of(' ');
            // Only a "#" in the first column makes a remark.
            if (first == line.npos || line[0] == '#') continue;
            try {
                const size_t end = std::min(line.find(' ', first), line.size());
                readLine(line.substr(first, end - first), line.substr(end), first == 0);
            } catch (const std::exception& error) {
                complain("line " + std::to_string(number) + ": " + error.what());
            }
        }
        for (const auto& [name, phrase] : score.phrases) checkPhrase(name, phrase);
        for (const Part& part : score.parts)
            for (const Scene& scene : part.scenes) checkScene(scene);
    }

    Score score;

private:
    void readLine(const std::string& word, const std::string& rest, bool isHead) {
        // Any head closes the open phrase or part, so at most one of the two is set and an
        // indented line has one meaning. A figure opens neither and must fit on its own line.
        if (!isHead) return m_part ? readScene(word, rest) : readRow(word, rest);
        m_part = nullptr;
        m_phrase = nullptr;
        const std::vector<std::string> words = wordsOf(rest);
        if (word == "once") return void(score.repeats = false);
        if (words.empty()) complain('"' + word + "\" needs a value");
        if (word == "key")
            m_key = words[0];
        else if (word == "pace")
            m_pace = std::stof(words[0]);
        else if (word == "beats")
            score.beatsInBar = std::stoi(words[0]);
        else if (word == "phrase")
            m_phrase = &score.phrases[words[0]];
        else if (word == "part")
            beginPart(words);
        else if (word == "figure" || word == "bass" || word == "drums") {
            Figure& figure = score.figures[words[0]];
            figure.kind = word;
            figure.beats =
                readBars(rest.substr(rest.find(words[0]) + words[0].size()), true, figure.signs, 0);
        } else
            complain('"' + word + "\" means nothing here");
    }

    void beginPart(const std::vector<std::string>& words) {
        // Takes key and pace as they are now; later heads don't change it.
        Part part{.name = words[0], .key = m_key, .pace = m_pace};
        for (size_t i = 1; i < words.size(); ++i) {
            const std::string value = words[i].substr(words[i].find('=') + 1);
            if (words[i].starts_with("key="))
                part.key = value;
            else if (words[i].starts_with("pace="))
                part.pace = std::stof(value);
            else if (words[i].starts_with("loud="))
                part.loudness = std::stof(value);
            else if (words[i].starts_with("hour="))
                part.hour = value;
            else if (words[i] == "joined")
                part.isJoined = true;
            else if (words[i] == "slowing")
                part.slowsDown = true;
            else
                complain('"' + words[i] + "\" means nothing here");
        }
        score.parts.push_back(part);
        // Must be set anew after each push, which may move the parts. Only the newest is ever
        // pointed to.
        m_part = &score.parts.back();
    }

    int readBars(const std::string& text, bool isFigure, Line& line, int beat) const {
        const int before = beat;
        int inBar = 0;
        const auto endBar = [&](const std::string& end) {
            // Several bars without a line between them pass, and so does an empty one before a
            // leading "|". What fails is a count that isn't whole bars.
            if (inBar % score.beatsInBar != 0)
                complain("the bar before \"" + end + "\" has " + std::to_string(inBar) + " beats");
            inBar = 0;
        };
        for (const std::string& word : wordsOf(text)) {
            if (word == "|") {
                endBar(word);
                continue;
            }
            readBeat(word, float(beat++), isFigure, line);
            ++inBar;
        }
        endBar("its end");
        return beat - before;
    }

    // A line may go on in a later row, as a page of music does.
    void readRow(const std::string& name, const std::string& bars) {
        if (!m_phrase) complain('"' + name + "\" belongs to no phrase");
        // Each row of a phrase counts its own beats. A second row named "tune" goes on where the
        // first stopped, even if others came between or the phrase was opened again.
        int& beat = m_beats[m_phrase][name];
        if (name == "chords") {
            // One word is one beat here: "1 - 5 -" makes chords at beats 0 and 2, each 2 beats
            // long. Bar lines are skipped without a count.
            for (const std::string& word : wordsOf(bars)) {
                if (word == "|") continue;
                if (word != "-")
                    m_phrase->chords.push_back(chordOf(word, float(beat)));
                else if (!m_phrase->chords.empty())
                    m_phrase->chords.back().beats += 1;
                ++beat;
            }
        } else {
            beat += readBars(bars, false, m_phrase->lines[name], beat);
        }
        m_phrase->beats = std::max(m_phrase->beats, beat);
    }

    void readScene(const std::string& phrase, const std::string& rest) {
        Scene scene{phrase, {}};
        for (const std::string& word : wordsOf(rest)) {
            // "cellos=tune,:0.5" gives the player cellos, the line tune, an octave of -1 and a
            // loudness of 0.5. Without a colon the line runs to the end of the word.
            const size_t equals = word.find('='), colon = std::min(word.find(':'), word.size());
            if (equals == word.npos) complain('"' + word + "\" plays nothing");
            Scene::Role role{.player = word.substr(0, equals),
                             .line = word.substr(equals + 1, colon - equals - 1)};
            if (colon < word.size()) role.loudness = std::stof(word.substr(colon + 1));
            for (; role.line.ends_with('\'') || role.line.ends_with(','); role.line.pop_back())
                role.octave += role.line.back() == '\'' ? 1 : -1;
            scene.roles.push_back(role);
        }
        m_part->scenes.push_back(scene);
    }

    void checkPhrase(const std::string& name, const Phrase& phrase) const {
        for (const auto& [line, beats] : m_beats.at(&phrase))
            if (beats != phrase.beats)
                complain("phrase " + name + ": " + line + " has " + std::to_string(beats) +
                         " beats, others " + std::to_string(phrase.beats));
        if (phrase.chords.empty()) complain("phrase " + name + " has no chords");
    }

    void checkScene(const Scene& scene) const {
        // Accepts the same three kinds of line that playing looks for. Players aren't checked
        // here, but fail when their seat is looked up.
        const auto phrase = score.phrases.find(scene.phrase);
        if (phrase == score.phrases.end()) complain("there is no phrase " + scene.phrase);
        for (const Scene::Role& role : scene.roles)
            if (role.line != "chords" && !phrase->second.lines.contains(role.line) &&
                !score.figures.contains(role.line))
                complain("phrase " + scene.phrase + " has no " + role.line);
    }

    std::string m_key = "C4";
    float m_pace = 90;
    Phrase* m_phrase = nullptr;
    Part* m_part = nullptr;
    // Keyed by address, so phrases must stay where they are while reading.
    std::map<const Phrase*, std::map<std::string, int>> m_beats;
};

}  // namespace

Score Score::parse(const std::string& text) {
    Reader reader;
    reader.read(text);
    return reader.score;
}
