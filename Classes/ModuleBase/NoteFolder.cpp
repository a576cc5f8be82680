/*
 * Keeps notes as JSON files, one for each id, with a copy in memory that outlives a failing disk.
 * keep() changes the copy, marks its file as unstored and lets store() write whatever is still
 * marked. all() retries those writes, reads the files it doesn't know yet and answers from memory.
 */
#include "Classes/ModuleBase/NoteFolder.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "libs/mymd5/CMD5Checksum.h"

namespace {

constexpr int OwnerOnly = 0600;
constexpr const char* Ending = ".json";

// Created at the first call, so that folders which are static objects themselves can register in
// whatever order they are constructed.
std::vector<NoteFolder*>& folders() {
    static std::vector<NoteFolder*> folders;
    return folders;
}

}  // namespace

NoteFolder::NoteFolder(std::string name) : m_name(std::move(name)) { folders().push_back(this); }

void NoteFolder::storeAll() {
    for (NoteFolder* folder : folders()) folder->store();
}

std::string NoteFolder::path() const { return Files::writableDir() + m_name + '/'; }
// The digest names the file, so an id with slashes or of great length can't disturb the path.
std::string NoteFolder::pathOf(const std::string& id) const {
    return path() + CMD5Checksum::GetMD5OfString(id) + Ending;
}

bool NoteFolder::keep(const std::string& id, const JsonValue& note) {
    const std::string file = pathOf(id);
    JsonValue& content = m_known[file];
    // The earlier content is wanted for its "since": a note that is kept again holds its place in
    // the order.
    if (content.isNull()) content = JsonValue::parse(Files::read(file).value_or(""));
    if (!content.has("since")) content = JsonValue::object({{"since", Clock::now()}});
    content.set("note", note);
    m_unstored.insert(file);
    store();
    // store() takes off the list what it has written, so a file still listed has failed.
    return !m_unstored.contains(file);
}

void NoteFolder::store() {
    std::erase_if(m_unstored, [this](const std::string& file) {
        return Files::keepForPlayer(file, m_known[file].write(true), OwnerOnly);
    });
}

void NoteFolder::remove(const std::string& id) {
    m_unstored.erase(pathOf(id));
    // The null entry stays on purpose: all() doesn't read files it has an entry for, so a note
    // whose file couldn't be deleted doesn't come back.
    m_known[pathOf(id)] = {};  // Whatever the disk says.
    Files::removeTree(pathOf(id));
}

std::vector<JsonValue> NoteFolder::all() {
    store();
    // Assumed until read() or the walk through the folder fails.
    m_isWhole = true;
    std::error_code error;
    for (std::filesystem::directory_iterator file(path(), error), end; !error && file != end;
         file.increment(error))
        if (const std::string name = file->path(); name.ends_with(Ending) && !m_known.contains(name))
            read(name);
    // A folder that doesn't exist yet just holds no notes.
    if (error && error != std::errc::no_such_file_or_directory) m_isWhole = false;
    std::vector<JsonValue> files;
    for (const auto& [name, content] : m_known)
        if (name.starts_with(path()) && !content.isNull()) files.push_back(content);
    // Notes of the same moment stay in the order of their paths.
    std::ranges::stable_sort(files, {}, [](const JsonValue& file) { return file["since"].toDouble(); });
    std::vector<JsonValue> notes;
    for (const JsonValue& file : files) notes.push_back(file["note"]);
    return notes;
}

void NoteFolder::read(const std::string& name) {
    const auto text = Files::read(name);
    if (!text) {
        m_isWhole = false;  // Perhaps the next time.
        return;
    }
    JsonValue content = JsonValue::parse(*text);
    if (content["note"].isObject())
        m_known[name] = std::move(content);
    else
        logWarning("A note is damaged; it is kept as %s", Files::setAside(name).c_str());
}
