#include "Classes/Battle/Scene/Loading/SoundDownload.h"

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Unzip.h"

SoundDownload* SoundDownload::instance() { return Session::manager<SoundDownload>(); }

bool SoundDownload::begin(const JsonValue& urls, std::string folder, Report report, bool keepAsIs) {
    if (!m_urls.empty()) return false;
    for (const JsonValue& url : urls.items()) m_urls.push_back(url.asText());
    m_folder = std::move(folder);
    m_report = std::move(report);
    m_keepAsIs = keepAsIs;
    m_hasFailed = false;
    if (!m_urls.empty())
        fetchFirst();
    else if (keepAsIs)
        tell(Done, "下载成功");
    return true;
}

void SoundDownload::fetchFirst() {
    const std::string& url = m_urls.front();
    const auto file = Files::safePath(m_folder, url.substr(url.rfind('/') + 1));
    if (!file || !Files::makeFolders(m_folder)) {
        logWarning("can not create a file for %s", url.c_str());
        return finishFirst(false, m_keepAsIs ? nullptr : "解压失败");
    }
    const auto progress = [this](std::int64_t received, std::int64_t total) {
        if (total > 0) tell(Progress, std::to_string(received * 100 / total) + "%");
    };
    m_transfer = Http::send({.url = url, .file = *file, .timeout = 300, .progress = progress},
                            [this, file = *file](const HttpAnswer& answer) {
                                const bool isPacked = !m_keepAsIs && file.ends_with(".zip");
                                if (answer.ok() && isPacked) return unpack(file);
                                if (!answer.ok())
                                    logWarning("%s did not come: status %d", file.c_str(), answer.status);
                                finishFirst(answer.ok(), isPacked ? "解压失败" : nullptr);
                            });
}

void SoundDownload::unpack(const std::string& zip) {
    m_job.start([this, zip, folder = m_folder + "sound/"](const Job::Worker& worker) {
        const bool isGood = unzip(zip, folder, {.cancel = &worker.isCancelled()}) == UnzipResult::Done;
        Files::removeTree(zip);
        worker.post([this, isGood] { finishFirst(isGood, isGood ? "解压成功" : "解压失败"); });
    });
}

void SoundDownload::finishFirst(bool isGood, const char* news) {
    m_urls.pop_front();
    m_hasFailed |= !isGood;
    const bool isLast = m_urls.empty();
    if (isLast && m_keepAsIs) return m_hasFailed ? tell(Failed, "下载失败") : tell(Done, "下载成功");
    if (news) tell(isGood ? Done : Failed, news);
    if (!isLast) fetchFirst();
}

void SoundDownload::tell(eDownloadCode code, const std::string& text) {
    // A copy: whoever listens may name another.
    if (const Report report = m_report) report(code, text);
}
