#pragma once

#include <functional>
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

    // `path` ends in a separator. Makes the folder, clears away what a process that was killed had half
    // written there, also by `recover`, and tries whether it then takes a file. Anything but Granted is
    // logged.
    [[nodiscard]] Claim claim(const std::string& path, const std::function<void()>& recover = {});

private:
    int m_lock = -1;
};
