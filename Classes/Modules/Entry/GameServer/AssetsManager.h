#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/JsonValue.h"
#include "engine/core/Ref.h"
#include "engine/work/Http.h"
#include "engine/work/Job.h"

class AssetsManagerDelegateProtocol;
class SafeFolder;

// Brings the downloadable resources up to the server's version: fetches the check file, which lists a
// package for each version that a client may have, then fetches, checks and unpacks the package for this
// client. Its files come into place all at once or not at all: beside what updates have brought if it is for
// that version, in place of it if it is for the client's own. Main thread, which never waits.
class AssetsManager : public Object {
public:
    enum class ErrorCode {
        CreateFile = 0,
        Network = 1,  // No address, or nobody answers any more.
        CheckFile = 3,
        EmptyCheckFile = 4,
        Download = 6,
        MD5 = 7,
        NoZip = 8,  // With the start of what came instead.
        ZipList = 9,
        ZipEntry = 10,
        CreateFolder = 11,
        OpenEntry = 12,
        WriteFile = 13,  // Also when the disk is full.
        Unpack = 14,
        Stalled = 16,  // For the moment: the download goes on.
    };

    // The files go into `storagePath`. The packages lie beside the check file.
    AssetsManager(std::string checkFileUrl, std::string storagePath);
    ~AssetsManager() override;

    // Held weakly.
    void setDelegate(AssetsManagerDelegateProtocol* delegate) { m_delegate = delegate; }
    void setConnectionTimeout(double seconds) { m_connectionTimeout = seconds; }

    // Starts from the check file; ends what was under way.
    void update();

    double getFileLenth() const { return static_cast<double>(m_packageSize); }  // Bytes.
    const std::string& getReplaceUrl() const { return m_packageName; }
    // The transfer library's numbers of what went wrong.
    int getCurlCode() const { return m_packageCode; }
    int getCurlCode_CheckFile() const { return m_checkFileCode; }

    // Which entry of the check file updates a client of this version: its own, else the nearest lower one
    // with a package, else the greatest, else the lowest.
    static std::string chooseEntry(const JsonValue& checkFile, const std::string& version);

private:
    void cancel();
    void readCheckFile(const HttpAnswer& answer);
    // The version from which the player goes on: what updates have brought, or the client's own, anew.
    std::string chooseStart(const JsonValue& checkFile, const std::string& newest);
    std::string packageUrl() const;
    void download(bool isLastTry);
    void onDownloaded(const HttpAnswer& answer, bool isLastTry);
    void onReceived(std::int64_t received, std::int64_t all);
    void install();
    void finish();
    void fail(ErrorCode code, const std::string& text = {});

    const std::string m_checkFileUrl;
    const std::string m_storagePath;
    double m_connectionTimeout = 0;
    Weak<AssetsManagerDelegateProtocol> m_delegate;

    std::string m_checkFile;
    std::string m_packageName;
    std::string m_packageMD5;
    std::int64_t m_packageSize = 0;
    int m_packageCode = 0;
    int m_checkFileCode = 0;
    bool m_isAnew = false;     // Does the package replace what updates have brought?
    int m_wrongPackages = 0;   // So many came in a row, perhaps from a cache.
    bool m_wasSilent = false;  // The server, the last time.

    std::shared_ptr<SafeFolder> m_folder;  // Until the job has it.
    Http::Id m_transfer = 0;
    std::int64_t m_received = 0;
    int m_standstill = 0;  // Reports that brought nothing new; there is one every second.
    Job m_job;
};

class AssetsManagerDelegateProtocol {
public:
    virtual ~AssetsManagerDelegateProtocol() = default;
    virtual void onError(AssetsManager::ErrorCode /*code*/, const std::string& /*text*/) {}
    virtual void onProgress(double /*percent*/) {}
    virtual void onProgress_uncompress(int /*entriesDone*/, int /*entriesAll*/) {}
    virtual void onSuccess() {}
};
