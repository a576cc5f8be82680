#pragma once

#include <deque>
#include <functional>
#include <string>

#include "Classes/ModuleBase/Module.h"
#include "engine/work/Http.h"
#include "engine/work/Job.h"

// Fetches a list of files into a folder, one after the other, each whole or not at all. Zips are unpacked
// into the folder's "sound/" unless they are to be kept as they are. One list at a time.
class SoundDownload : public Module {
public:
    enum eDownloadCode {
        Progress = 6,  // "25%" of the present file.
        Failed = 7,
        Done = 8,  // After each zip; of kept files once, when all have come.
    };
    using Report = std::function<void(eDownloadCode code, const std::string& text)>;

    static SoundDownload* instance();
    ~SoundDownload() override { Http::cancel(m_transfer); }

    // False, and nothing happens, while another list is fetched. The last report may begin the next.
    bool begin(const JsonValue& urls, std::string folder, Report report, bool keepAsIs);

private:
    void fetchFirst();
    void unpack(const std::string& zip);
    void finishFirst(bool isGood, const char* news);
    void tell(eDownloadCode code, const std::string& text);

    std::deque<std::string> m_urls;  // The first is being fetched.
    std::string m_folder;
    Report m_report;
    bool m_keepAsIs = false;
    bool m_hasFailed = false;
    Http::Id m_transfer = 0;
    Job m_job;
};
