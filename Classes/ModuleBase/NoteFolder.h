#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// What the player would lose money with, such as payments that a server has yet to hear of: a file for each
// note, so that a damaged one costs no other. Such a one is set aside, and the log tells. What the disk
// refuses is kept in memory, and offered to it again at the next occasion.
class NoteFolder {
public:
    // Below the writable folder.
    explicit NoteFolder(std::string name) : m_name(std::move(name)) {}

    // An id is anybody's text. False, and the player is told, when the disk doesn't take it.
    bool keep(const std::string& id, const JsonValue& note);
    void remove(const std::string& id);
    std::vector<JsonValue> all();  // The oldest first.

private:
    std::string path() const;
    std::string pathOf(const std::string& id) const;
    void store();

    std::string m_name;
    std::map<std::string, JsonValue> m_unstored;  // By the paths of their files.
};
