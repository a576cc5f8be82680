/*
 * Reads chapter marks out of the head of a music file and chooses the one to play from. The reader
 * of comments walks a view into that head, and each read shortens the view. Once a length doesn't
 * fit, the view becomes empty, which ends the loop that collects the parts.
 */
#include "engine/MusicParts.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <fstream>

namespace {

constexpr std::size_t headBytes = 8192;

// Texts that each stand behind their length.
class Comments {
public:
    explicit Comments(std::string_view file) {
        constexpr std::string_view mark = "\x03vorbis";
        const std::size_t at = file.find(mark);
        m_rest = at == file.npos ? std::string_view() : file.substr(at + mark.size());
        next();    // Who wrote the file.
        number();  // How many follow.
    }

    // Empty when there are no more.
    std::string_view next() {
        const std::uint32_t length = number();
        // Comments that run past the head are cut off here: this call and all later ones return an
        // empty text.
        if (length > m_rest.size()) m_rest = {};
        const std::string_view text = m_rest.substr(0, length);
        m_rest.remove_prefix(text.size());
        return text;
    }

private:
    std::uint32_t number() {
        if (m_rest.size() < 4) return m_rest = {}, 0;
        std::uint32_t value = 0;
        // The lowest byte stands first: 11, 0, 0, 0 gives 11.
        for (int i = 3; i >= 0; --i) value = value << 8 | static_cast<unsigned char>(m_rest[i]);
        m_rest.remove_prefix(4);
        return value;
    }

    std::string_view m_rest;
};

}  // namespace

std::vector<MusicPart> partsOfMusic(const std::string& path) {
    std::string head(headBytes, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(head.data(), headBytes);
    head.resize(static_cast<std::size_t>(file.gcount()));

    std::vector<MusicPart> parts;
    Comments comments(head);
    for (std::string_view text = comments.next(); !text.empty(); text = comments.next()) {
        if (!text.starts_with("CHAPTER")) continue;
        int number = 0, hours = 0, minutes = 0;
        double seconds = 0;
        // Without a '=' npos + 1 wraps to 0, so the text before the value is empty and no name is
        // taken.
        const std::size_t value = text.find('=') + 1;
        // CHAPTER001=00:01:23.456 fills all four and starts at 60 + 23.456 = 83.456. In
        // CHAPTER001NAME=dance the scan stops at the N, so the text names the part added last.
        if (std::sscanf(std::string(text).c_str(), "CHAPTER%d=%d:%d:%lf", &number, &hours, &minutes,
                        &seconds) == 4)
            parts.push_back({hours * 3600 + minutes * 60 + seconds, ""});
        else if (text.substr(0, value).ends_with("NAME=") && !parts.empty())
            parts.back().name = text.substr(value);
    }
    return parts;
}

double startOfNextPart(std::vector<MusicPart> parts, std::string_view name, double left) {
    const bool hasNamed = std::ranges::count(parts, name, &MusicPart::name) > 0;
    std::erase_if(parts, [&](const MusicPart& part) { return part.name != (hasNamed ? name : ""); });
    // Strictly later, so -1 also finds a part that starts at 0. After the last one it goes round
    // to the first.
    const auto next = std::ranges::find_if(parts, [&](const MusicPart& part) { return part.start > left; });
    return next != parts.end() ? next->start : parts.empty() ? 0 : parts.front().start;
}
