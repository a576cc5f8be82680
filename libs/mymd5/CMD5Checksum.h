#pragma once

#include <string>
#include <string_view>

// MD5 as 32 lower-case hexadecimal digits: checks transfers and signs requests as the servers expect.
// No protection against those who mean harm. Any thread.
class CMD5Checksum {
public:
    static std::string GetMD5OfString(std::string_view text);
    // Of a file's content; empty when it can't be read.
    static std::string GetMD5(const std::string& path);
};
