/*
 * Builds log lines by turning each part into text through the textOf overloads and handing the
 * joined line to a sink. Without a sink nothing is joined, though the caller's arguments are still
 * evaluated.
 */
#pragma once

#include <concepts>
#include <functional>
#include <string>

#include "Classes/Battle/Rules/Unit.h"

namespace rules {

// Puts a line together from texts, numbers, documents and fighters, but only when somebody listens.
class LineWriter {
public:
    using Sink = std::function<void(const std::string&)>;

    explicit LineWriter(Sink sink) : m_sink(std::move(sink)) {}

    void operator()(const auto&... parts) const {
        if (!m_sink) return;
        std::string line;
        ((line += textOf(parts)), ...);
        m_sink(line);
    }
    // Lets callers skip costly preparation of a line.
    bool isOn() const { return bool(m_sink); }

private:
    // Without this overload a literal would fit both string_view and string, and the call would be
    // ambiguous.
    static std::string_view textOf(const char* text) { return text; }
    static std::string_view textOf(std::string_view text) { return text; }
    static std::string_view textOf(const std::string& text) { return text; }
    static std::string textOf(std::integral auto number) { return std::to_string(number); }
    static std::string textOf(double number);
    static std::string textOf(TeamType team) { return textOf(static_cast<int>(team)); }
    static std::string textOf(const JsonValue& document) { return document.write(); }
    static std::string textOf(const Unit& unit);
    static std::string textOf(const Spirit& spirit);

    Sink m_sink;
};

}  // namespace rules
