#include "libs/CCHierarchiesSprite/Xml.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

XmlFile::XmlFile(const std::string& path) : m_path(path), m_text(Files::read(path).value_or("")) {
    try {
        m_document.parse<rapidxml::parse_default>(m_text.data());
    } catch (const rapidxml::parse_error& error) {
        logWarning("%s can't be read: %s at byte %d", path.c_str(), error.what(),
                   static_cast<int>(error.where<char>() - m_text.data()));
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
    if (const auto* attribute = m_node.first_attribute(name)) return attribute->value();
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
    if (const char* text = find(name)) value = static_cast<float>(std::strtod(text, nullptr));
    return *this;
}

XmlEntry& XmlEntry::read(const char* name, int& value) {
    if (const char* text = find(name)) value = std::clamp(leadingInt(text), -1'000'000, 1'000'000);
    return *this;
}

XmlEntry& XmlEntry::read(const char* name, bool& value) {
    if (const char* text = find(name)) value = std::strcmp(text, "true") == 0;
    return *this;
}
