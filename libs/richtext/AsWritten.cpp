#include "libs/richtext/AsWritten.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

// What markup is made of waits under code points that Unicode keeps free for a program's own use.
constexpr struct {
    std::string_view written, hidden;
} Signs[] = {{"<", "\uFDD0"}, {">", "\uFDD1"}, {":", "\uFDD2"}};

void exchange(std::string& text, std::string_view from, std::string_view to) {
    if (text.find(from) == text.npos) return;
    std::string changed;
    std::size_t done = 0;
    for (std::size_t found; (found = text.find(from, done)) != text.npos; done = found + from.size())
        changed.append(text, done, found - done).append(to);
    text = changed.append(text, done);
}

// Of the colour that the text begins with, up to its words; 0 when it begins with none.
std::size_t lengthOfHarmlessHead(std::string_view text) {
    constexpr std::string_view Names[] = {"Whi", "Bla", "Red", "Blu", "Yel", "Gre", "Cya", "Gra", "Pur"};
    constexpr std::size_t Named = 5, Mixed = 14;
    if (text.starts_with("</Rgb"))
        return text.find_first_not_of("0123456789 ", Named) >= Mixed && text.size() > Mixed ? Mixed : 0;
    return text.starts_with("</") && std::ranges::count(Names, text.substr(2, 3)) ? Named : 0;
}

}  // namespace

std::string asWritten(std::string_view text) {
    std::string safe = onOneLine(text);
    for (const auto& sign : Signs) exchange(safe, sign.written, sign.hidden);
    return safe;
}

std::string withColorsOnly(std::string_view text) {
    std::string safe;
    for (std::size_t begin; (begin = text.find("</")) != text.npos;) {
        safe += asWritten(text.substr(0, begin));
        text.remove_prefix(begin);
        const std::size_t head = lengthOfHarmlessHead(text), end = head ? text.find('>', head) : 0;
        if (end == text.npos) break;  // Cut off: it would swallow what follows the stranger's words.
        if (head)
            safe.append(text.substr(0, head)).append(asWritten(text.substr(head, end - head))) += '>';
        else
            safe += asWritten("<");
        text.remove_prefix(end + 1);
    }
    return safe + asWritten(text);
}

std::string restoreWritten(std::string text) {
    for (const auto& sign : Signs) exchange(text, sign.hidden, sign.written);
    return text;
}
