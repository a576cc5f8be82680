#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <string>
#include <string_view>

// A folder of its own for one test, gone with it. Reads and writes without the code under test.
class TempDir {
public:
    TempDir() {
        std::string name = (std::filesystem::temp_directory_path() / "client-test-XXXXXX").string();
        if (!mkdtemp(name.data())) std::abort();
        m_path = name + "/";
    }
    TempDir(const TempDir&) = delete;
    TempDir& operator=(const TempDir&) = delete;
    ~TempDir() {
        std::error_code ignored;
        std::filesystem::remove_all(m_path, ignored);
    }

    // Ends in a separator.
    const std::string& path() const { return m_path; }
    std::string operator/(std::string_view name) const { return m_path + std::string(name); }

    // Makes the folders on the way; gives the full path.
    std::string write(std::string_view name, std::string_view bytes) const {
        const std::string file = *this / name;
        std::filesystem::create_directories(std::filesystem::path(file).parent_path());
        std::ofstream(file, std::ios::binary) << bytes;
        return file;
    }
    // There, and opens, but reading it fails as on a worn disk.
    void writeUnreadable(std::string_view name) const {
        std::filesystem::remove(*this / name);
        std::filesystem::create_symlink("/proc/self/mem", *this / name);
    }
    std::string read(std::string_view name) const {
        std::ostringstream bytes;
        bytes << std::ifstream(*this / name, std::ios::binary).rdbuf();
        return bytes.str();
    }
    bool has(std::string_view name) const {
        return std::filesystem::exists(std::filesystem::symlink_status(*this / name));
    }
    // Files, folders and links below a folder of it.
    int count(std::string_view name = "") const {
        int entries = 0;
        for ([[maybe_unused]] const auto& entry : std::filesystem::recursive_directory_iterator(*this / name))
            ++entries;
        return entries;
    }

private:
    std::string m_path;
};
