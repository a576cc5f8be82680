/*
 * Measures a pattern search by carrying it out and charging for the steps. The search is tried
 * from one start after another; behind() walks the pattern and hands captures and repeats to
 * helpers, which call it again for the rest of the pattern, so a failed choice returns to the one
 * before. The helpers share the captures and one sum of work. Once that sum has passed the limit,
 * spend() keeps answering false, which ends the loops and lets the whole recursion run out.
 */
#include "engine/core/lua/LuaPattern.h"

#include <algorithm>
#include <array>
#include <cctype>

namespace {

constexpr std::size_t noMatch = std::string_view::npos;
constexpr int deepestChoice = 250;  // Lua itself gives up before.

// What "%d" and its like stand for; any other character stands for itself.
bool isOfClass(unsigned char letter, unsigned char character) {
    // The order is that of the tests below: a letter's position here is its test's index there.
    constexpr std::string_view names = "acdglpsuwxz";
    static constexpr int (*tests[])(int) = {isalpha,
                                            iscntrl,
                                            isdigit,
                                            isgraph,
                                            islower,
                                            ispunct,
                                            isspace,
                                            isupper,
                                            isalnum,
                                            isxdigit,
                                            [](int c) -> int { return c == 0; }};
    const std::size_t kind = names.find(static_cast<char>(std::tolower(letter)));
    if (kind == std::string_view::npos) return letter == character;
    // A capital letter turns the test round: "%D" fits 'a', since false differs from true. Bytes
    // from 128 on belong to no class, so they fit the capital ones.
    return (character < 128 && tests[kind](character)) != (std::isupper(letter) != 0);
}

// What stands between the brackets.
bool isInSet(std::string_view set, unsigned char character) {
    const bool isNegated = set.starts_with('^');
    for (std::size_t i = isNegated; i < set.size(); ++i) {
        const unsigned char first = set[i];
        bool fits = first == character;
        // A '%' takes the next character as a class. A '-' makes a range only with a character on
        // both sides, so in "a-" it stands for itself; after a range, i rests on its upper end.
        if (first == '%' && i + 1 < set.size())
            fits = isOfClass(set[++i], character);
        else if (i + 2 < set.size() && set[i + 1] == '-')
            i += 2, fits = first <= character && character <= static_cast<unsigned char>(set[i]);
        if (fits) return !isNegated;
    }
    return isNegated;
}

// Takes off the pattern what stands for one character: "a", ".", "%d" or "[a-z]".
std::string_view takeItem(std::string_view& pattern) {
    std::size_t length = pattern.starts_with('%') ? 2 : 1;
    if (pattern.starts_with('[')) {
        length += pattern.starts_with("[^");
        // The first character is taken before looking for the end, so a ']' right after the
        // opening belongs to the set: "[]a]x" gives "[]a]".
        do length += length < pattern.size() && pattern[length] == '%' ? 2 : 1;
        while (length < pattern.size() && pattern[length] != ']');
        ++length;
    }
    // The length may point past the end when a bracket isn't closed or a '%' comes last; substr
    // cuts it, and the prefix is removed by the size that is left.
    const std::string_view item = pattern.substr(0, length);
    pattern.remove_prefix(item.size());
    return item;
}

// Lays a pattern over a text by the same trials as Lua, and counts them. A malformed pattern may come to
// anything here: Lua stops where it meets the flaw.
class Rehearsal {
public:
    Rehearsal(const LuaSearch& search, std::int64_t most) : m_search(search), m_most(most) {}

    std::int64_t run() {
        const std::string_view pattern = m_search.pattern;
        // Matching sees the pattern up to its first zero byte; a plain search compares the whole
        // of it.
        const std::string_view beforeZero = pattern.substr(0, pattern.find('\0'));
        spend(pattern.size());
        // The place behind the last character is tried too, as an empty match can stand there.
        for (std::size_t at = m_search.start; at <= m_search.text.size() && spend(1);) {
            const std::size_t end = m_search.isPlain ? behindText(pattern, at) : behind(beforeZero, at, 0);
            if (m_search.isAnchored || (end != noMatch && !m_search.findsAll)) break;
            // After an empty match the search moves on by one, or it would find the same one for
            // ever: "x*" in "ab" matches at 0, 1 and 2.
            at = end == noMatch || end == at ? at + 1 : end;
        }
        return m_work;
    }

private:
    struct Capture {
        std::size_t begin, end;
        bool isOpen;
    };

    // The work is added before the comparison, so a search that was cut short ends with a sum
    // above m_most.
    bool spend(std::size_t work) { return (m_work += static_cast<std::int64_t>(work)) <= m_most; }

    bool fits(std::string_view item, unsigned char character) {
        if (!spend(item.size())) return false;
        if (item.size() < 2) return item == "." || item.starts_with(static_cast<char>(character));
        return item[0] == '%' ? isOfClass(item[1], character)
                              : isInSet(item.substr(1, item.size() - 2), character);
    }

    bool fitsAt(std::string_view item, std::size_t at) {
        return at < m_search.text.size() && fits(item, m_search.text[at]);
    }

    // Each of these gives the place behind a match that begins `at`, or noMatch.
    std::size_t behind(std::string_view pattern, std::size_t at, int depth) {
        // Too many nested choices count as too much work: the next spend() fails, and the caller
        // sees a result above its limit.
        if (depth > deepestChoice) m_work = m_most + 1;
        while (at != noMatch && spend(1)) {
            if (pattern.empty()) return at;
            // A '$' is special only as the last of the pattern; elsewhere it is taken as an
            // ordinary item below.
            if (pattern == "$") return at == m_search.text.size() ? at : noMatch;
            if (pattern[0] == '(') return behindOpening(pattern.substr(1), at, depth + 1);
            if (pattern[0] == ')') return behindClosing(pattern.substr(1), at, depth + 1);

            // The item has to come off first: what the pattern then begins with tells whether it
            // is repeated.
            const std::string_view item = takeItem(pattern);
            spend(item.size());
            if (item == "%b")
                at = behindPair(pattern, at);
            else if (item == "%f")
                at = isFrontier(takeItem(pattern), at) ? at : noMatch;
            else if (item.size() == 2 && item[0] == '%' && item[1] >= '0' && item[1] <= '9')
                at = behindCapture(item[1] - '1', at);
            else if (pattern.starts_with('?')) {
                pattern.remove_prefix(1);
                // First with the character; if the rest then fails, the loop goes on from the same
                // place without it.
                const std::size_t end = fitsAt(item, at) ? behind(pattern, at + 1, depth + 1) : noMatch;
                if (end != noMatch) return end;
            } else if (pattern.starts_with('-'))
                return behindFewest(item, pattern.substr(1), at, depth + 1);
            else if (pattern.starts_with('*') || pattern.starts_with('+'))
                return behindMost(item, pattern[0] == '+', pattern.substr(1), at, depth + 1);
            else
                at = fitsAt(item, at) ? at + 1 : noMatch;
        }
        return noMatch;
    }

    // Tries the rest of the pattern at once and takes one more character after each failure.
    std::size_t behindFewest(std::string_view item, std::string_view rest, std::size_t at, int depth) {
        std::size_t end = behind(rest, at, depth);
        while (end == noMatch && fitsAt(item, at)) end = behind(rest, ++at, depth);
        return end;
    }

    std::size_t behindMost(std::string_view item, std::size_t least, std::string_view rest, std::size_t at,
                           int depth) {
        // Takes as many as fit, then gives them back one by one. With three found and a least of
        // 1, the rest is tried behind 3, 2 and 1 characters.
        std::size_t count = 0, end = noMatch;
        while (fitsAt(item, at + count)) ++count;
        for (++count; end == noMatch && count-- > least;) end = behind(rest, at + count, depth);
        return end;
    }

    std::size_t behindOpening(std::string_view rest, std::size_t at, int depth) {
        if (m_captureCount == std::ssize(m_captures)) return noMatch;
        const bool isPosition = rest.starts_with(')');
        // "()" notes a position: it is never open and has no end, so a later "%1" can't match it.
        m_captures[m_captureCount++] = {at, noMatch, !isPosition};
        const std::size_t end = behind(rest.substr(isPosition), at, depth);
        // The end found already covers the rest of the pattern, so the capture can go and its slot
        // serve the next trial.
        --m_captureCount;
        return end;
    }

    std::size_t behindClosing(std::string_view rest, std::size_t at, int depth) {
        // A ')' closes the innermost capture that is still open.
        int last = m_captureCount - 1;
        while (last >= 0 && !m_captures[last].isOpen) --last;
        if (last < 0) return noMatch;
        const Capture open = m_captures[last];
        m_captures[last] = {open.begin, at, false};
        const std::size_t end = behind(rest, at, depth);
        // Opened again, since an earlier choice may try another place for this ')'.
        m_captures[last] = open;
        return end;
    }

    std::size_t behindCapture(int index, std::size_t at) {
        // "%0" arrives as -1. A capture that is still open has no end yet.
        if (index < 0 || index >= m_captureCount || m_captures[index].end == noMatch) return noMatch;
        const Capture& capture = m_captures[index];
        return behindText(m_search.text.substr(capture.begin, capture.end - capture.begin), at);
    }

    std::size_t behindText(std::string_view wanted, std::size_t at) {
        const auto same = std::ranges::mismatch(wanted, m_search.text.substr(at)).in1;
        // The characters that agree are charged, whether or not the whole text does.
        spend(same - wanted.begin());
        return same == wanted.end() ? at + wanted.size() : noMatch;
    }

    // Takes the two characters of "%b()" off the pattern.
    std::size_t behindPair(std::string_view& pattern, std::size_t at) {
        const std::string_view pair = pattern.substr(0, 2), text = m_search.text;
        pattern.remove_prefix(pair.size());
        if (pair.size() < 2 || !text.substr(at).starts_with(pair[0])) return noMatch;
        for (int open = 1; ++at < text.size() && spend(1);) {
            // The closing character is tested first, so a pair of two equal ones ends at its
            // second. For "%b()" on "(a(b))" the count goes 1, 2, 1, 0 and the result is 6.
            open += text[at] == pair[1] ? -1 : text[at] == pair[0];
            if (open == 0) return at + 1;
        }
        return noMatch;
    }

    bool isFrontier(std::string_view set, std::size_t at) {
        const std::string_view text = m_search.text;
        // Beyond both ends of the text a zero byte is assumed, so "%f[%w]" fits before the first
        // letter of "ab".
        return !fits(set, at == 0 ? '\0' : text[at - 1]) && fits(set, at == text.size() ? '\0' : text[at]);
    }

    const LuaSearch& m_search;
    const std::int64_t m_most;
    std::int64_t m_work = 0;
    // Only the first m_captureCount entries hold anything.
    std::array<Capture, 32> m_captures;
    int m_captureCount = 0;
};

}  // namespace

std::int64_t workOf(const LuaSearch& search, std::int64_t most) { return Rehearsal(search, most).run(); }
