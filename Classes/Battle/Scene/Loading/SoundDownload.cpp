/*
 * Fetches files from a list of urls and keeps each through a SafeFolder of its own. A file is
 * written or unpacked into the incoming folder first, and finish is called only if that went well
 * and nobody cancelled. Progress and results reach the caller through its Report.
 */
#include "Classes/Battle/Scene/Loading/SoundDownload.h"

#include <algorithm>
#include <utility>

#include "engine/core/Files.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Unzip.h"

namespace {

bool isZip(const std::string& name) { return name.ends_with(".zip"); }

bool keepAs(const std::string& path, const std::string& bytes) {
    const bool isPicture = path.ends_with(".png") || path.ends_with(".jpg");
    return isPicture ? CCHttpDownload::keepPicture(path, bytes) : Files::writeSafely(path, bytes);
}

bool unpack(const std::string& bytes, const SafeFolder& files, const std::string& folder,
            const std::atomic<bool>& isCancelled) {
    // unzip reads from a path, so the bytes are first written aside, away from what is to be kept.
    const std::string zip = files.aside("package.zip");
    return Files::writeSafely(zip, bytes) &&
           unzip(zip, files.incoming() + folder, {.cancel = &isCancelled}) == UnzipResult::Done;
}

}  // namespace

CCHttpDownload::Awaited SoundDownload::begin(const JsonValue& urls, const std::string& folder,
                                             const Report& report, bool keepAsIs) {
    std::vector<std::string> names;
    std::vector<CCHttpDownload::File> files;
    for (const JsonValue& each : urls.items()) {
        const std::string url = each.asText();
        // "a/b/x.zip" gives "x.zip". Without a slash, npos + 1 wraps to 0 and the whole text is
        // the name.
        names.push_back(url.substr(url.rfind('/') + 1));
        // Captures by value, since it runs after this call's locals may be gone. A name that
        // safePath refuses makes it return false.
        const auto keep = [=, path = Files::safePath(folder, names.back())](
                              const std::string& bytes, const std::atomic<bool>& isCancelled) {
            SafeFolder place(Files::writableDir());
            if (!path || !place.isReady()) return false;
            const bool isGood = keepAsIs || !isZip(*path)
                                    ? keepAs(place.incoming() + *path, bytes)
                                    : unpack(bytes, place, folder + "sound/", isCancelled);
            return isGood && !isCancelled && place.finish();
        };
        files.push_back({.url = url, .keep = keep});
    }
    const auto progress = [report](int done, int all) {
        // Multiplies before dividing: one of three gives 33, where 1 / 3 would already be 0.
        report(Progress, std::to_string(done * 100 / all) + "%");
    };
    const auto ended = [=](const std::vector<std::size_t>& failed) {
        if (keepAsIs) return failed.empty() ? report(Done, "下载成功") : report(Failed, "下载失败");
        // The numbers in `failed` are places in `files`, which match those in `names` because both
        // grow together in the loop above.
        for (std::size_t i = 0; i < names.size(); ++i)
            if (isZip(names[i]))
                std::ranges::count(failed, i) ? report(Failed, "解压失败") : report(Done, "解压成功");
    };
    return CCHttpDownload::fetch(std::move(files), {.progress = progress, .ended = ended});
}
