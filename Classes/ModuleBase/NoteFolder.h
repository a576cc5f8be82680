#pragma once

#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// What the player would lose money with, such as payments that a server has yet to hear of: a file for each
// note, so that a damaged one costs no other. One that can't be read is set aside, and the log tells.
class NoteFolder {
public:
    // Below the writable folder.
    explicit NoteFolder(std::string name) : m_name(std::move(name)) {}

    // An id is anybody's text. False, and the player is told, when the disk doesn't take it.
    bool keep(const std::string& id, const JsonValue& note) const;
    void remove(const std::string& id) const;
    std::vector<JsonValue> all() const;  // The oldest first.

private:
    std::string path() const;
    std::string pathOf(const std::string& id) const;

    std::string m_name;
};
