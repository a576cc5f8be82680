#pragma once

#include <string>

// A folder that only one process at a time works on. It is free again when this object goes, or when its
// process ends in whatever way.
class OwnFolder {
public:
    enum class Claim { Granted, Taken, Unwritable };

    OwnFolder() = default;
    OwnFolder(const OwnFolder&) = delete;
    OwnFolder& operator=(const OwnFolder&) = delete;
    ~OwnFolder();

    // `path` ends in a separator. Makes the folder, tries whether it takes a file, and clears away what a
    // process that was killed had half written there. Anything but Granted is logged.
    [[nodiscard]] Claim claim(const std::string& path);

private:
    int m_lock = -1;
};
