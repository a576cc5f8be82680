/*
 * Opens the game's requests and seals the replies to them. A request is checked from the outside
 * in: cipher, header, envelope, signature, and last the stamp and command inside the data. The
 * first thing wrong ends the reading, and the call is filled in only after the last check, so a
 * refused body leaves it as it was. A reply takes the opposite way, from text to header to cipher,
 * with the same key and the same form of header.
 */
#include "tools/server/Envelopes.h"

#include <zlib.h>

#include <cstdio>
#include <cstdlib>

#include "engine/core/Random.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/BodyCipher.h"

namespace standin {

namespace {

constexpr std::size_t CompressedFrom = 1000;
constexpr const char* Members[] = {"client_platform", "data", "hotver", "idfa",   "mac_address",
                                   "pack_num",        "sid",  "sig",    "subver", "ver"};

unsigned long checksum(std::string_view text) {
    return crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size()));
}

// Blanks fill the header up to 32 characters, so that the text behind it starts at a fixed place.
// The length is that of the payload as sent, but the sum is that of the uncompressed text.
std::string header(int compression, std::size_t length, unsigned long sum) {
    char text[64];
    std::snprintf(text, sizeof text, "ok,%d,%zu,%lu", compression, length, sum);
    std::string padded = text;
    padded.resize(32, ' ');
    return padded;
}

// The time is sent twice: microseconds before seconds, and seconds, a point, microseconds.
bool agree(const std::string& joined, const std::string& pointed) {
    // "1700000000.25" agrees with "251700000000".
    const std::size_t point = pointed.find('.');
    return point != std::string::npos && pointed.size() > point + 1 &&
           joined == pointed.substr(point + 1) + pointed.substr(0, point);
}

// The microseconds come without leading zeros.
double secondsOf(const std::string& pointed) {
    // "1700000000.25" means 25 microseconds, so 1700000000.000025 and not a quarter of a second.
    // Needs a point in the text, which agree has made sure of.
    const std::size_t point = pointed.find('.');
    return std::atof(pointed.substr(0, point).c_str()) + std::atof(pointed.substr(point + 1).c_str()) / 1e6;
}

}  // namespace

std::string Envelopes::open(std::string_view body, bool toLoginServer, World::Call& call) const {
    if (body.size() <= 16) return "too short for a vector and a frame";
    const auto frame = BodyCipher::decrypt(body.substr(16), m_key, body.substr(0, 16));
    if (!frame) return "enciphered with another key";
    // The minimum keeps substr from throwing on a frame shorter than a header; such a frame then
    // fails the comparison below. The 0 there means that a request must come uncompressed.
    const std::string_view text = std::string_view(*frame).substr(std::min<std::size_t>(32, frame->size()));
    if (!frame->starts_with(header(0, text.size(), checksum(text)))) return "header and text don't match";

    const JsonValue envelope = JsonValue::parse(text);
    // Writing the parsed value again gives the one accepted form, so blanks or another order of
    // members show as a difference.
    if (!envelope.isObject() || envelope.write() != text) return "no compact object with sorted members";
    // The right count together with the presence of each name below leaves no room for a member
    // that isn't listed.
    if (envelope.size() != std::ssize(Members)) return "too many or too few members";
    for (const char* name : Members) {
        if (!envelope.has(name)) return std::string("no ") + name;
        if (!(std::string_view(name) == "pack_num" ? envelope[name].isInt() : envelope[name].isText()))
            return std::string(name) + " is of the wrong kind";
    }
    const std::string data = envelope["data"].asText();
    // The signature covers the data as text, behind the salt, which is why the data is a string in
    // the envelope and is parsed only afterwards.
    if (CMD5Checksum::GetMD5OfString(m_salt + data) != envelope["sig"].asText()) return "wrong signature";

    const JsonValue parts = JsonValue::parse(data);
    const JsonValue& stamp = parts[0];
    // The data is a list of two: the stamp, with a text, the two forms of the time and a serial,
    // and then the command with its arguments.
    if (parts.size() != 2 || stamp.size() != 4 || !stamp[0].isText()) return "data of another shape";
    if (!agree(stamp[1].asText(), stamp[2].asText())) return "the two times differ";
    if (toLoginServer ? stamp[3] != JsonValue("") : stamp[3].asInt() < 1) return "wrong serial";
    if (!parts[1][0].isText()) return "no command";
    call = {parts[1], stamp[0].asText(), envelope["sid"].asText(), stamp[3].asInt(),
            secondsOf(stamp[2].asText())};
    return "";
}

std::string Envelopes::seal(std::string_view reply) const {
    std::string payload(reply);
    const bool isLong = reply.size() >= CompressedFrom;
    if (isLong) {
        // compressBound gives the most room that zlib may need; compress puts the true size in its
        // place, and the second resize cuts the rest off. A reply of 999 bytes goes out plain, one
        // of 1000 compressed.
        uLongf size = compressBound(reply.size());
        payload.resize(size);
        compress(reinterpret_cast<Bytef*>(payload.data()), &size,
                 reinterpret_cast<const Bytef*>(reply.data()), reply.size());
        payload.resize(size);
    }
    const std::string vector = secureRandomBytes(16).value_or(std::string(16, '0'));
    return vector +
           BodyCipher::encrypt(header(isLong, payload.size(), checksum(reply)) + payload, m_key, vector)
               .value_or("");
}

}  // namespace standin
