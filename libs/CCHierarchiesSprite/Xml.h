#pragma once

#include <rapidxml/rapidxml.hpp>
#include <string>
#include <vector>

// What the readers of the two animation files share. Include it in sources only.
using XmlNode = rapidxml::xml_node<>;

// A document in memory. A missing or broken file is logged and reads as an empty one.
class XmlFile {
public:
    explicit XmlFile(const std::string& path);
    // The first element of that name below `parent`, or of the document; null, and logged, when it lacks.
    const XmlNode* find(const char* name, const XmlNode* parent = nullptr) const;

private:
    std::string m_path;
    std::string m_text;  // The nodes point into it.
    rapidxml::xml_document<> m_document;
};

// Reads the attributes of one element. The first that is missing is logged, and the entry is not complete.
class XmlEntry {
public:
    explicit XmlEntry(const XmlNode& node, std::string place = {})
        : m_node(node), m_place(std::move(place)) {}

    XmlEntry& read(const char* name, std::string& value);
    // Numbers are kept within a million, so that sums of frames and pixels stay in their type.
    XmlEntry& read(const char* name, float& value);
    XmlEntry& readNumberOrNan(const char* name, float& value);
    XmlEntry& read(const char* name, int& value);
    XmlEntry& read(const char* name, bool& value);  // Is it "true"?
    bool isComplete() const { return m_complete; }

private:
    const char* find(const char* name);

    const XmlNode& m_node;
    const rapidxml::xml_attribute<>* m_next = nullptr;
    std::string m_place;
    bool m_complete = true;
};

// The children of that name, in order, up to the first that can't be read.
template <class Entry, class Read>
std::vector<Entry> readEntries(const XmlNode& parent, const char* name, Read read) {
    std::vector<Entry> entries;
    for (const XmlNode* node = parent.first_node(name); node; node = node->next_sibling(name)) {
        Entry entry;
        if (!read(*node, entry)) break;
        entries.push_back(std::move(entry));
    }
    return entries;
}
