#pragma once

#include <string>

// Gathers new files beside a folder and brings them into it all at once: over old files of the same name,
// beside all others. After a full disk or the end of the process at any moment the folder holds none of
// them or all; finishInterrupted() sees to that at the next start. Any thread.
class SafeFolder {
public:
    explicit SafeFolder(std::string folder);
    SafeFolder(const SafeFolder&) = delete;
    SafeFolder& operator=(const SafeFolder&) = delete;
    ~SafeFolder();

    // Could the place for the new files be made?
    bool isReady() const { return !m_beside.empty(); }
    // Where the new files are written, laid out as in the folder. Each must be on the disk before finish().
    std::string incoming() const { return m_beside + "new/"; }
    // A place for what is only needed on the way.
    std::string aside(const std::string& name) const { return m_beside + name; }

    [[nodiscard]] bool finish();

    // At the start, before anybody reads the folder. Also clears away what was never finished.
    static bool finishInterrupted(const std::string& folder);

private:
    std::string m_folder;
    std::string m_beside;
};
