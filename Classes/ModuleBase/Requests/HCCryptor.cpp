/*
 * Wraps and unwraps the bodies exchanged with the servers. A frame is a vector of 16 bytes in the
 * clear, followed by an enciphered header of 32 bytes and the text. Nothing but the key is kept
 * between calls, and both directions leave it unchanged.
 */
#include "Classes/ModuleBase/Requests/HCCryptor.h"

#include <zlib.h>

#include <algorithm>
#include <cstdlib>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/core/Unzip.h"
#include "platform/BodyCipher.h"

namespace {

constexpr std::size_t VectorSize = 16;
constexpr std::size_t HeaderSize = 32;
constexpr std::size_t LargestText = 8 << 20;  // A few kilobytes may unfold to any size.

unsigned long checksum(std::string_view text) {
    return crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
}

struct Header {
    bool isCompressed;
    std::size_t length;  // Of what follows, as it follows.
    // Of the text once it is unpacked, not of the compressed bytes.
    unsigned long checksum;
};

std::optional<Header> readHeader(std::string_view frame) {
    if (frame.size() <= HeaderSize) return std::nullopt;
    std::vector<std::string> parts = split(frame.substr(0, HeaderSize), ",");
    // Cuts off the spaces that fill the header up; without any, find() gives npos and the field
    // stays whole.
    for (std::string& field : parts) field.resize(std::min(field.size(), field.find(' ')));
    if (parts.size() != 4 || parts[0] != "ok") return std::nullopt;
    const auto number = [&](int field) { return std::strtoul(parts[field].c_str(), nullptr, 10); };
    return Header{number(1) != 0, number(2), number(3)};
}

}  // namespace

std::optional<std::string> HCCryptor::encryptStringData(std::string_view text) const {
    auto body = secureRandomBytes(VectorSize);
    if (!body) {
        logError("No random numbers for the cipher");
        return std::nullopt;
    }
    // "hello" gives "ok,0,5,907060870" and 16 spaces. The checksum has at most ten digits, which
    // leaves ample room for the length.
    std::string header = "ok,0," + std::to_string(text.size()) + "," + std::to_string(checksum(text));
    header.resize(HeaderSize, ' ');
    // A copy, because the body that begins with these bytes is itself written to.
    const std::string vector = *body;
    if (!BodyCipher::encryptInto(*body, header, text, m_key, vector)) return std::nullopt;
    return body;
}

std::string HCCryptor::decryptDataToString(std::string body) const {
    if (body.size() <= VectorSize) return body;
    const std::string_view bytes = body;
    auto frame = BodyCipher::decrypt(bytes.substr(VectorSize), m_key, bytes.substr(0, VectorSize));
    const auto header = frame ? readHeader(*frame) : std::nullopt;
    // The body goes back unchanged, and MNetwork::readReply() compares it with what came to tell
    // that it wasn't enciphered.
    if (!header) return body;
    if (!header->isCompressed) return frame->erase(0, HeaderSize);
    // The subtraction can't wrap: readHeader() has refused frames that aren't longer than the
    // header.
    if (header->length > frame->size() - HeaderSize) return body;
    auto text = uncompressZippedData(std::string_view(*frame).substr(HeaderSize, header->length));
    return text && checksum(*text) == header->checksum ? std::move(*text) : body;
}

std::optional<std::string> HCCryptor::uncompressZippedData(std::string_view data) {
    return unpacked(data, LargestText);
}
