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

bool NoteFolder::keep(const std::string& id, const JsonValue& note) const {
    const JsonValue known = JsonValue::parse(Files::read(pathOf(id)).value_or(""));
    const JsonValue since = known.has("since") ? known["since"] : JsonValue(Clock::now());
    return Files::keepForPlayer(pathOf(id), JsonValue::object({{"since", since}, {"note", note}}).write(true),
                                OwnerOnly);
}

void NoteFolder::remove(const std::string& id) const { Files::removeTree(pathOf(id)); }

std::vector<JsonValue> NoteFolder::all() const {
    std::vector<JsonValue> files;
    std::error_code error;
    for (std::filesystem::directory_iterator file(path(), error), end; !error && file != end;
         file.increment(error)) {
        const std::string name = file->path();
        if (!name.ends_with(Ending)) continue;
        JsonValue content = JsonValue::parse(Files::read(name).value_or(""));
        if (content["note"].isObject())
            files.push_back(std::move(content));
        else
            logWarning("A note can't be read; it is kept as %s", Files::setAside(name).c_str());
    }
    std::ranges::stable_sort(files, {}, [](const JsonValue& file) { return file["since"].toDouble(); });
    std::vector<JsonValue> notes;
    for (const JsonValue& file : files) notes.push_back(file["note"]);
    return notes;
}
