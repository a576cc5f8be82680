#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/core/JsonValue.h"

// What the player would lose money with, such as payments that a server has yet to hear of: a file for each
// note, so that a damaged one costs no other. Such a one is set aside, and the log tells. What the disk
// refuses is kept in memory, and offered to it again at the next occasion; what it can't give back is known
// from there, if it was kept or read in this start.
class NoteFolder {
public:
    // Below the writable folder. It stays for the whole process.
    explicit NoteFolder(std::string name);
    // The last occasion for all of them: the process may end without another one.
    static void storeAll();

    // An id is anybody's text. False, and the player is told, when the disk doesn't take it.
    bool keep(const std::string& id, const JsonValue& note);
    void remove(const std::string& id);
    std::vector<JsonValue> all();  // The oldest first.
    // Could the last all() read every note?
    bool isWhole() const { return m_isWhole; }

private:
    std::string path() const;
    std::string pathOf(const std::string& id) const;
    void store();
    void read(const std::string& file);

    std::string m_name;
    std::map<std::string, JsonValue> m_known;  // By the paths of their files; null: removed.
    std::set<std::string> m_unstored;
    bool m_isWhole = true;
};
