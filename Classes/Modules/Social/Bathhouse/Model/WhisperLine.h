#pragma once

#include <optional>
#include <string>

// The input line begins with "对小鲤说:" for as long as the player whispers to somebody.
struct WhisperLine {
    std::string uid, prefix;  // Empty: to nobody.

    bool isWhisper(const std::string& text) const { return !uid.empty() && text.starts_with(prefix); }
    std::string contentOf(const std::string& text) const {
        return isWhisper(text) ? text.substr(prefix.size()) : text;
    }
    // A damaged prefix ends the whisper; gives the text without its remains then.
    std::optional<std::string> follow(const std::string& text);
};
