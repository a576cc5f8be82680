/*
 * Strips what remains of a whisper's prefix once editing has damaged it.
 */
#include "Classes/Modules/Social/Bathhouse/Model/WhisperLine.h"

#include "engine/core/Text.h"

std::optional<std::string> WhisperLine::follow(const std::string& text) {
    if (uid.empty() || isWhisper(text)) return {};
    std::string_view rest = text;
    // With the prefix "对小鲤说:" the text "对小鲤:你好" passes over the missing 说 and leaves "你好".
    for (std::string_view wanted = prefix; !wanted.empty();) {
        const char32_t character = takeCharacter(wanted);
        if (std::string_view after = rest; !after.empty() && takeCharacter(after) == character) rest = after;
    }
    if (rest.size() == text.size()) return {};
    *this = {};
    return std::string(rest);
}
