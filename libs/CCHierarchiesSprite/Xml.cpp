/*
 * Loads an XML file into memory, checks how deep it is nested, parses it and reads attributes into
 * typed values. The check has to come before the parser, which recurses with each level. Nodes,
 * names and values point into the text that XmlFile holds, so they must not outlive it. XmlEntry
 * finds nothing more after the first missing attribute, which lets callers chain their reads and
 * ask isComplete once at the end.
 */
#include "libs/CCHierarchiesSprite/Xml.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <cstring>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace {

// 100 open levels are still accepted, the 101st is one too many. An element that closes itself
// doesn't count as a level.
constexpr int DeepestElement = 100;

// Drops the text up to and including `end`, or all of it where `end` doesn't occur, so that the
// loops built on this come to a stop.
void skipPast(std::string_view& text, std::string_view end) {
    const std::size_t at = text.find(end);
    text.remove_prefix(at == std::string_view::npos ? text.size() : at + end.size());
}

// The library's own search calls a function for each character.
template <char... wanted>
std::size_t firstOf(std::string_view text) {
    const auto found = std::ranges::find_if(text, [](char c) { return ((c == wanted) || ...); });
    return found == text.end() ? std::string_view::npos : found - text.begin();
}

// Behind the "<" of an element. True when content follows it.
bool skipStartTag(std::string_view& text) {
    // Passes the element's name. If none of these characters follows, npos is cut down to the size
    // and the text is used up.
    text.remove_prefix(std::min(firstOf<' ', '\t', '\r', '\n', '/', '>', '?'>(text), text.size()));
    // A quoted value may contain "/" or ">", so each "=" leads to a jump over the whole value, up
    // to the same kind of quote. In <a b="x>y"> the first ">" is passed over and the second ends
    // the tag.
    for (std::size_t at; (at = firstOf<'=', '/', '>'>(text)) != std::string_view::npos;) {
        const char found = text[at];
        text.remove_prefix(at + 1);
        if (found != '=') return found == '>';
        const std::size_t quote = firstOf<'"', '\''>(text);
        if (quote == std::string_view::npos) break;
        const std::string_view mark = text.substr(quote, 1);
        text.remove_prefix(quote + 1);
        skipPast(text, mark);
    }
    return false;
}

// The parser goes down the machine's stack with each level, and has no limit of its own.
bool isTooDeep(std::string_view text) {
    int depth = 0;
    // Each round starts right behind a "<". For <a><b/></a> the depth goes 1, 1, 0.
    for (skipPast(text, "<"); !text.empty() && depth <= DeepestElement; skipPast(text, "<")) {
        // Comments, CDATA and processing instructions are skipped whole, since a "<" inside them
        // opens nothing.
        if (text.starts_with("!--"))
            text.remove_prefix(3), skipPast(text, "-->");
        else if (text.starts_with("![CDATA["))
            skipPast(text, "]]>");
        else if (text.starts_with('?'))
            text.remove_prefix(1), skipPast(text, "?>");
        else if (text.starts_with("!DOCTYPE") && text.find('[') < text.find('>'))
            return true;  // Definitions of its own could hide any depth.
        else if (text.starts_with('!'))
            skipPast(text, ">");
        else if (text.starts_with('/'))
            depth = std::max(0, depth - 1), skipPast(text, ">");
        else
            depth += skipStartTag(text);
    }
    return depth > DeepestElement;
}

// The quick result counts only if it used the text up to its end. strtod also takes leading blanks
// and trailing letters, and gives 0 where no number starts.
double numberOf(const char* text) {
    double number = 0;
    const auto [end, fault] = readDouble(text, text + std::strlen(text), number);
    return fault == std::errc() && !*end ? number : std::strtod(text, nullptr);  // Slower, but takes more.
}

}  // namespace

XmlFile::XmlFile(const std::string& path) : m_path(path), m_text(Files::read(path).value_or("")) {
    if (isTooDeep(m_text)) {
        logWarning("%s can't be read: nested too deep", path.c_str());
        // The empty text still goes through the parser and gives an empty document, so find
        // behaves as it does for a missing file.
        m_text.clear();
    }
    try {
        // The parser works in place: it writes terminators and resolved entities into m_text. That
        // is why it needs a buffer of its own that may be changed, and why names and values can be
        // compared as C strings afterwards.
        m_document.parse<rapidxml::parse_default>(m_text.data());
    } catch (const rapidxml::parse_error& error) {
        logWarning("%s can't be read: %s at byte %d", path.c_str(), error.what(),
                   static_cast<int>(error.where<char>() - m_text.data()));
        // Drops the nodes made before the error, so that a half-read file doesn't pass for a whole
        // one.
        m_document.clear();
    }
    m_document.value(m_path.c_str());  // A document has no value of its own; log lines find the path here.
}

const XmlNode* XmlFile::find(const char* name, const XmlNode* parent) const {
    const XmlNode* node = (parent ? parent : &m_document)->first_node(name);
    if (!node) logWarning("%s: parse <%s> Node error", m_path.c_str(), name);
    return node;
}

const char* XmlEntry::find(const char* name) {
    if (!m_complete) return nullptr;
    // Mostly they stand in the order in which they are read.
    const auto* attribute =
        m_next && std::strcmp(m_next->name(), name) == 0 ? m_next : m_node.first_attribute(name);
    // Attributes read in file order cost one comparison each. One out of order is searched from
    // the first, and the guess then continues behind it.
    m_next = attribute ? attribute->next_attribute() : nullptr;
    if (attribute) return attribute->value();
    m_complete = false;
    logWarning("%s: parse <%s> Node <%s> Attr error%s", m_node.document()->value(), m_node.name(), name,
               m_place.c_str());
    return nullptr;
}

XmlEntry& XmlEntry::read(const char* name, std::string& value) {
    if (const char* text = find(name)) value = text;
    return *this;
}

XmlEntry& XmlEntry::read(const char* name, float& value) {
    readNumberOrNan(name, value);
    // A NaN is replaced only here; readNumberOrNan hands it on to callers who want to notice it.
    if (std::isnan(value)) value = 0;
    return *this;
}

XmlEntry& XmlEntry::readNumberOrNan(const char* name, float& value) {
    // Clamped before narrowing: infinity becomes 1e6. A NaN passes through, as it compares false
    // with both bounds.
    if (const char* text = find(name)) value = static_cast<float>(std::clamp(numberOf(text), -1e6, 1e6));
    return *this;
}

XmlEntry& XmlEntry::read(const char* name, int& value) {
    if (const char* text = find(name)) value = std::clamp(leadingInt(text), -1'000'000, 1'000'000);
    return *this;
}

XmlEntry& XmlEntry::read(const char* name, bool& value) {
    // Anything but exactly "true", such as "True" or "1", reads as false and leaves the entry
    // complete.
    if (const char* text = find(name)) value = std::strcmp(text, "true") == 0;
    return *this;
}
