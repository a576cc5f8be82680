#include "Classes/Modules/Entry/GameServer/AssetsManager.h"

#include <algorithm>
#include <atomic>
#include <ctime>
#include <fstream>
#include <iterator>
#include <set>
#include <utility>

#include "Classes/Modules/Entry/GameServer/MUpdate.h"
#include "Classes/Modules/Entry/GameServer/ResConfig.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/SafeFolder.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "engine/core/Unzip.h"
#include "engine/draw/Picture.h"
#include "engine/scene/SceneFile.h"
#include "libs/mymd5/CMD5Checksum.h"

namespace {

using ErrorCode = AssetsManager::ErrorCode;

constexpr std::string_view CheckFile = "check_file.json";
constexpr const char* PackageFile = "package.zip";
constexpr std::size_t LargestPackage = 0xffffffff;  // No more is unpacked, whatever the list says.

std::string replaced(std::string text, std::string_view part, std::string_view by) {
    if (const std::size_t start = text.find(part); start != std::string::npos)
        text.replace(start, part.size(), by);
    return text;
}

std::string lowerCase(std::string text) {
    std::ranges::transform(text, text.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return text;
}

// Without a name it is download.zip; without a check sum it counts as spoilt.
bool hasPackage(const JsonValue& checkFile, const std::string& version) {
    const JsonValue& entry = checkFile[version];
    return !entry["w"].textView().empty() || !entry["m"].textView().empty();
}

// What a server says in place of the package, on one line.
std::string startOf(std::string page) {
    constexpr int Shown = 201;
    std::erase_if(page, [](char c) { return c == '\n' || c == '\r'; });
    page = repairUtf8(std::string_view(page).substr(0, Shown * 4));
    return std::string(firstCharacters(page, Shown));
}

std::string startOfFile(const std::string& path) {
    std::string start(4096, '\0');
    std::ifstream file(path, std::ios::binary);
    file.read(start.data(), static_cast<std::streamsize>(start.size()));
    start.resize(static_cast<std::size_t>(file.gcount()));
    return start;
}

ErrorCode errorOf(UnzipResult result) {
    switch (result) {
        case UnzipResult::NoZip:
            return ErrorCode::NoZip;
        case UnzipResult::BadList:
            return ErrorCode::ZipList;
        case UnzipResult::BadEntry:
            return ErrorCode::ZipEntry;
        case UnzipResult::CannotMakeFolder:
            return ErrorCode::CreateFolder;
        case UnzipResult::CannotOpen:
            return ErrorCode::OpenEntry;
        case UnzipResult::CannotWrite:
            return ErrorCode::WriteFile;
        default:
            return ErrorCode::Unpack;
    }
}

struct Outcome {
    ErrorCode error{};
    std::string text;
    bool isDone = false;
};

// All that the thread beside the main one needs.
struct Installation {
    std::shared_ptr<SafeFolder> folder;
    std::string md5;
    std::string checkFile;
    bool isAnew = false;

    Outcome run(const std::atomic<bool>& isCancelled, std::function<void(int, int)> tell) const {
        const std::string package = folder->aside(PackageFile);
        if (CMD5Checksum::GetMD5(package) != md5) {
            const std::string start = startOfFile(package);
            if (start.starts_with("PK")) return {ErrorCode::MD5};
            return {ErrorCode::NoZip, startOf(start)};
        }
        UnzipOptions options{.cancel = &isCancelled};
        options.progress = [&, told = 0](const UnzipProgress& progress) mutable {
            const int done = progress.entriesDone;
            if (done == std::exchange(told, done)) return;
            if (done == 1 || done % 30 == 0) tell(done, progress.entriesAll);
        };
        std::vector<std::string> brought;
        options.place = [&](const std::string& name) { return brought.emplace_back(name); };
        const UnzipResult result = unzip(package, folder->incoming(), options);
        if (result != UnzipResult::Done)
            return {errorOf(result), result == UnzipResult::NoZip ? startOf(startOfFile(package)) : ""};
        // The list comes with its files: it says which version they are of.
        if (!Files::writeSafely(folder->incoming() + std::string(CheckFile), checkFile))
            return {ErrorCode::WriteFile};
        if (isCancelled || (isAnew && !ResConfig::removeUpdates()) ||
            !ResConfig::installUpdate(*folder, brought))
            return {ErrorCode::WriteFile};
        return {.isDone = true};
    }
};

}  // namespace

AssetsManager::AssetsManager(std::string checkFileUrl, std::string storagePath)
    : m_checkFileUrl(std::move(checkFileUrl)), m_storagePath(std::move(storagePath)) {}

AssetsManager::~AssetsManager() { cancel(); }

void AssetsManager::cancel() {
    Http::cancel(std::exchange(m_transfer, 0));
    m_job.cancel();
    m_folder = nullptr;
}

void AssetsManager::update() {
    cancel();
    if (m_checkFileUrl.empty()) {
        logError("no version file url, or no package url");
        return fail(ErrorCode::Network);
    }
    HttpRequest request{.url = m_checkFileUrl};
    if (m_connectionTimeout > 0) request.connectTimeout = m_connectionTimeout;
    m_transfer = Http::send(std::move(request), [this](const HttpAnswer& answer) { readCheckFile(answer); });
}

void AssetsManager::readCheckFile(const HttpAnswer& answer) {
    m_checkFileCode = answer.code;
    if (answer.code != 0) {
        logError("can not get version file content, error code is %d", answer.code);
        return fail(ErrorCode::CheckFile);
    }
    // A remark in GBK must not keep anybody out.
    const std::string list = repairUtf8(answer.body);
    JsonValue checkFile = answer.ok() ? JsonValue::parse(list) : JsonValue();
    const std::string newest = MUpdate::greatestVersion(checkFile);
    if (leadingInt(newest) <= 0) return fail(ErrorCode::EmptyCheckFile);
    // After two wrong packages the newest version's own counts as missing. It is only for whoever isn't
    // listed: nobody else would notice. A repair can be put off until it is there.
    const bool isMissing = m_wrongPackages > 1 && !MUpdate::instance()->isRepair();
    if (isMissing) checkFile.set(newest, JsonValue::object());

    const std::string from = chooseStart(checkFile, newest);
    // For whoever isn't listed only the newest version's package is made.
    const std::string key = m_isAnew && !checkFile.has(from) ? newest : chooseEntry(checkFile, from);
    // Then one that would leave older or withdrawn files for good isn't taken: the next login may find the
    // right one.
    const int here = leadingInt(from);
    const bool isUnfit = isMissing && (leadingInt(key) > here || here > leadingInt(newest));
    if (from == newest || isUnfit || !hasPackage(checkFile, key)) {  // Nothing newer can be had.
        if (m_isAnew && !ResConfig::removeUpdates()) return fail(ErrorCode::WriteFile);
        return finish();
    }

    m_checkFile = list;
    const JsonValue& entry = checkFile[key];
    m_packageName = entry["w"].asText();
    m_packageMD5 = lowerCase(entry["m"].asText());
    m_packageSize = entry["s"].asInt64();

    m_folder = std::make_shared<SafeFolder>(m_storagePath);
    if (!m_folder->isReady()) return fail(ErrorCode::CreateFile);
    download(false);
}

std::string AssetsManager::chooseStart(const JsonValue& checkFile, const std::string& newest) {
    const std::string here = Settings::device().getText("current_version"), own = MUpdate::ownVersion();
    // An entry without a package is served by the nearest lower one's. A version without an entry may have
    // been taken back: that package would leave files which only this one had.
    const auto leadsFrom = [&](const std::string& version) {
        return checkFile.has(version) && leadingInt(chooseEntry(checkFile, version)) <= leadingInt(version);
    };
    // A package that also serves the client's own files lacks what updates have changed and changed back.
    const bool servesBoth = leadsFrom(own) && chooseEntry(checkFile, here) == chooseEntry(checkFile, own);
    const bool canAdd =
        here != own && MUpdate::isUpdateExact() && leadsFrom(here) && (here == newest || !servesBoth);
    const bool servesAll = hasPackage(checkFile, newest) && chooseEntry(checkFile, newest) == newest;
    m_isAnew = !canAdd && (leadsFrom(own) || servesAll);
    if (canAdd) return here;
    if (m_isAnew) return own;

    // The nearest package was made for others, but lets the player in.
    MUpdate::noteUpdate(false);
    const std::string brought = MUpdate::broughtVersion();
    return !brought.empty() && leadingInt(brought) < leadingInt(own) ? brought : here;
}

std::string AssetsManager::chooseEntry(const JsonValue& checkFile, const std::string& version) {
    const auto isNamed = [&](const std::string& key) { return !checkFile[key]["w"].textView().empty(); };
    if (isNamed(version)) return version;
    std::set<int> others;
    for (const auto& [key, entry] : checkFile.members())
        if (const int number = leadingInt(key); isNamed(std::to_string(number))) others.insert(number);
    const auto next = others.lower_bound(leadingInt(version));
    if (next != others.begin()) return std::to_string(*std::prev(next));
    const std::string newest = MUpdate::greatestVersion(checkFile);
    return others.empty() || hasPackage(checkFile, newest) ? newest : std::to_string(*next);
}

std::string AssetsManager::packageUrl() const {
    const std::string url = replaced(m_checkFileUrl, CheckFile, m_packageName);
    if (contains(url, ".zip")) return url;
    return replaced(m_checkFileUrl, CheckFile, MUpdate::instance()->serverHotVersion() + "/download.zip");
}

void AssetsManager::download(bool isLastTry) {
    HttpRequest request{.url = packageUrl(),
                        .file = m_folder->aside(PackageFile),
                        .limit = LargestPackage,
                        .isDownload = true};
    if (m_wasSilent) request.timeout = 60;  // A virus scanner may hand it on only when it has all of it.
    if (m_connectionTimeout > 0) request.connectTimeout = m_connectionTimeout;
    if (m_wrongPackages > 0)  // Past the caches.
        request.url +=
            (contains(request.url, "?") ? "&time=" : "?time=") + std::to_string(std::time(nullptr));
    m_standstill = 0;
    request.progress = [this](std::int64_t received, std::int64_t all) { onReceived(received, all); };
    m_transfer = Http::send(std::move(request),
                            [this, isLastTry](const HttpAnswer& answer) { onDownloaded(answer, isLastTry); });
}

void AssetsManager::onReceived(std::int64_t received, std::int64_t all) {
    constexpr int LongStandstill = 5;
    // The list was wrong: the bar would stand full from the first moment.
    if (m_packageSize > 0 && received > m_packageSize) m_packageSize = std::max(received, all);
    m_standstill = received == std::exchange(m_received, received) ? m_standstill + 1 : 0;
    const double percent = m_packageSize > 0 ? 100. * static_cast<double>(received) / getFileLenth() : 0;
    if (!m_delegate) return;
    m_standstill < LongStandstill ? m_delegate->onProgress(percent)
                                  : m_delegate->onError(ErrorCode::Stalled, {});
}

void AssetsManager::onDownloaded(const HttpAnswer& answer, bool isLastTry) {
    if (answer.code != 0) {
        logError("error when download package: %s", answer.error.c_str());
        m_wasSilent = answer.wasSilent();
        if (m_wasSilent) return fail(ErrorCode::Network);
        if (answer.wasUnwritable()) return fail(ErrorCode::WriteFile);
        if (!isLastTry) return download(true);
        m_packageCode = answer.code;
        return fail(ErrorCode::Download);
    }
    if (!answer.ok()) {
        if (answer.status < 500) ++m_wrongPackages;  // Who has too much to do may hand it out later.
        return fail(ErrorCode::NoZip, startOf(answer.body));
    }
    logInfo("succeed downloading package %s", m_packageName.c_str());
    const Ref<AssetsManager> keep(this);
    if (m_delegate) m_delegate->onProgress(100);
    if (m_folder) install();
}

void AssetsManager::install() {
    m_job.start([this, installation = Installation{std::exchange(m_folder, nullptr), m_packageMD5,
                                                   m_checkFile, m_isAnew}](const Job::Worker& worker) {
        // The main thread takes one piece of news a frame: the end must not wait for hundreds of them.
        const auto onTheWay = std::make_shared<std::atomic<int>>(0);
        const auto tell = [&](int done, int all) {
            if (*onTheWay >= 4) return;
            ++*onTheWay;
            worker.post([this, done, all, onTheWay] {
                --*onTheWay;
                if (m_delegate) m_delegate->onProgress_uncompress(done, all);
            });
        };
        const Outcome outcome = installation.run(worker.isCancelled(), tell);
        worker.post([this, outcome] {
            const bool isWrong = outcome.error == ErrorCode::MD5 || outcome.error == ErrorCode::NoZip;
            m_wrongPackages = isWrong ? m_wrongPackages + 1 : 0;
            outcome.isDone ? finish() : fail(outcome.error, outcome.text);
        });
    });
}

void AssetsManager::finish() {
    if (m_isAnew)
        MUpdate::noteUpdate(true);
    else if (!MUpdate::isUpdateExact())  // What is still lost is given up: each login would ask for it again.
        ResConfig::sharedResConfig()->detectResource();
    Files::addSearchPathInFront(m_storagePath);
    // What was read from the old files is no longer true.
    Picture::dropAll();
    SceneFile::forgetAll();
    if (m_delegate) m_delegate->onSuccess();
}

void AssetsManager::fail(ErrorCode code, const std::string& text) {
    m_folder = nullptr;
    if (m_delegate) m_delegate->onError(code, text);
}
