/*
 * Lists a version for each package of art under a folder: the package's files, in the order its
 * kind names them, are strung together and summed.
 */
#include "Versions.h"

#include <zlib.h>

#include "Classes/Modules/Entry/GameServer/ResKind.h"
#include "Tables.h"

namespace fs = std::filesystem;

namespace {

int sumOf(const std::string& bytes) {
    const auto* const start = reinterpret_cast<const unsigned char*>(bytes.data());
    // Without its top bit the sum is never negative as an int.
    return static_cast<int>(crc32_z(0, start, bytes.size()) & 0x7fffffff);
}

}  // namespace

JsonValue versionsOfArt(const fs::path& general) {
    JsonValue versions = JsonValue::object();
    for (const ResKind& kind : ResKind::all())
        for (const fs::path& file : filesIn(general / kind.files.front().folder)) {
            const std::string name = file.filename(), tag = ResKind::obtainTag(name);
            // Passes over files of another kind in the same folder and tags already listed.
            if (ResKind::of(name) != &kind || versions.has(tag)) continue;
            std::string art;
            for (const auto& [folder, ending] : kind.files)
                art += contentOf(general / folder / (tag + std::string(ending)));
            versions.set(tag, JsonValue::object({{"ver", sumOf(art)}}));
        }
    return versions;
}
