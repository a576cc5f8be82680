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
}  // namespace

std::string NoteFolder::path() const { return Files::writableDir() + m_name + '/'; }
std::string NoteFolder::pathOf(const std::string& id) const {
    return path() + CMD5Checksum::GetMD5OfString(id) + Ending;
}

bool NoteFolder::keep(const std::string& id, const JsonValue& note) {
    const std::string file = pathOf(id);
    JsonValue& content = m_unstored[file];
    if (content.isNull()) content = JsonValue::parse(Files::read(file).value_or(""));
    if (!content.has("since")) content = JsonValue::object({{"since", Clock::now()}});
    content.set("note", note);
    store();
    return !m_unstored.contains(file);
}

void NoteFolder::store() {
    std::erase_if(m_unstored, [](const auto& file) {
        return Files::keepForPlayer(file.first, file.second.write(true), OwnerOnly);
    });
}

void NoteFolder::remove(const std::string& id) {
    m_unstored.erase(pathOf(id));
    Files::removeTree(pathOf(id));
}

std::vector<JsonValue> NoteFolder::all() {
    store();
    std::vector<JsonValue> files;
    for (const auto& [path, content] : m_unstored) files.push_back(content);
    std::error_code error;
    for (std::filesystem::directory_iterator file(path(), error), end; !error && file != end;
         file.increment(error)) {
        const std::string name = file->path();
        if (!name.ends_with(Ending) || m_unstored.contains(name)) continue;
        const auto text = Files::read(name);
        if (!text) continue;  // Perhaps the next time.
        JsonValue content = JsonValue::parse(*text);
        if (content["note"].isObject())
            files.push_back(std::move(content));
        else
            logWarning("A note is damaged; it is kept as %s", Files::setAside(name).c_str());
    }
    std::ranges::stable_sort(files, {}, [](const JsonValue& file) { return file["since"].toDouble(); });
    std::vector<JsonValue> notes;
    for (const JsonValue& file : files) notes.push_back(file["note"]);
    return notes;
}
