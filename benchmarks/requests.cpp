/*
 * Times the packing and unpacking of network messages in two benchmarks. The first takes a command
 * of a megabyte through Envelope and HCCryptor and sets that against bare MD5, CRC, cipher and
 * zlib calls on the same data. The second puts small requests through MNetwork with a host that
 * answers inside send, and looks at the time and the growth of the heap. Both share the key and
 * the salt, and set the device's values before anything is packed.
 */
#include <malloc.h>
#include <zlib.h>

#include "Classes/ModuleBase/Requests/Envelope.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "benchmarks/Bench.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/BodyCipher.h"
#include "platform/Device.h"

namespace {

const std::string key = "0123456789abcdef";
const std::string salt = "saltysalt";
// The parentheses matter: in braces the 16 would be taken as a character, giving a string of two.
// The reply below starts with these 16 bytes, which substr(16) skips again.
const std::string vector(16, 'v');

// A megabyte of small records.
std::string records() {
    std::string text;
    // A record has about 29 characters, so the loop ends near i = 35,000 and i * 7919 stays below
    // 300 million, within an int.
    for (int i = 0; text.size() < 1'000'000; ++i)
        text += std::to_string(i * 7919 % 1000003) + ": card_" + std::to_string(1000 + i % 300) + ", level " +
                std::to_string(i % 80) + "; ";
    return text;
}

std::string zipped(const std::string& text) {
    uLongf size = compressBound(text.size());
    std::string out(size, '\0');
    // The size goes in as the room there is and comes out as the length written, to which resize
    // then cuts the buffer.
    compress(reinterpret_cast<Bytef*>(out.data()), &size, reinterpret_cast<const Bytef*>(text.data()),
             text.size());
    out.resize(size);
    return out;
}

unsigned long checksum(const std::string& text) {
    return crc32_z(0, reinterpret_cast<const Bytef*>(text.data()), text.size());
}

// Packing a command and unpacking a reply of a megabyte each, beside the work that nobody can save: cipher,
// checksums and inflating alone.
const Benchmark envelope("envelope", [] {
    Device::pretend({.appVersion = "1", .macAddress = "02"});
    const HCCryptor cryptor(key);
    const Envelope command{
        .uid = "1", .serial = 1, .command = JsonValue::list({"a.b", records()}), .time = 1.5};
    const std::string text = command.write(salt);
    const std::string data = JsonValue::parse(text)["data"].asText();

    const std::string payload = zipped(text);
    std::string frame = "ok,1," + std::to_string(payload.size()) + "," + std::to_string(checksum(text));
    // Blanks fill the header to 32 bytes. "ok,1," takes 5, the packed length at most 7, a comma 1
    // and the CRC at most 10, so 23 at most and resize cuts nothing off.
    frame.resize(32, ' ');
    const std::string reply = vector + *BodyCipher::encrypt(frame + payload, key, vector);
    const std::string_view enciphered = std::string_view(reply).substr(16);

    std::string inflated(text.size(), '\0');
    const double bare = shortestMs(20, [&] {
        CMD5Checksum::GetMD5OfString(data);
        checksum(text);
        BodyCipher::encrypt(text, key, vector);
        BodyCipher::decrypt(enciphered, key, vector);
        // uncompress overwrites this with the length it wrote, so each run states the full room
        // anew.
        uLongf size = inflated.size();
        uncompress(reinterpret_cast<Bytef*>(inflated.data()), &size,
                   reinterpret_cast<const Bytef*>(payload.data()), payload.size());
        checksum(inflated);
    });
    std::size_t read = 0;
    const double whole = shortestMs(20, [&] {
        cryptor.encryptStringData(command.write(salt));
        read = cryptor.decryptDataToString(reply).size();
    });
    return Figures{{"bytes", static_cast<double>(read)},
                   {"bare_ms", bare},
                   {"whole_ms", whole},
                   {"ratio", whole / bare}};
});

// Requests in a row, answered at once: what each takes, and what all of them leave in memory.
const Benchmark requests("requests", [] {
    constexpr int Count = 10'000;
    Device::pretend({.appVersion = "1", .macAddress = "02"});
    Session session;
    RequestHost host;
    const std::string reply =
        *HCCryptor(key).encryptStringData(R"({"err_id":0,"data":{"player":{"gold":5}}})");
    // The handler is called before send returns, so the time measured holds no waiting for a
    // network.
    host.send = [&](const HttpRequest&, const Http::Handler& answer) {
        answer({.status = 200, .body = reply});
    };
    MNetwork::instance()->setUp({.cipherKey = key, .signatureSalt = salt}, host);
    int answered = 0;
    const auto ask = [&] {
        for (int i = 0; i < Count; ++i)
            MNetwork::request({"Store.buy", i}, {.answered = [&](const JsonValue&) { ++answered; }});
    };
    ask();  // What is made once stays.
    const std::size_t before = mallinfo2().uordblks;
    const double ms = shortestMs(1, ask);
    // As doubles the two heap counts may differ by less than zero, where unsigned ones would wrap
    // around. For the time, 50 ms over 10,000 requests would be 5 microseconds each.
    return Figures{{"us_each", ms * 1000 / Count},
                   {"bytes_left", static_cast<double>(mallinfo2().uordblks) - static_cast<double>(before)},
                   {"still_running", static_cast<double>(MNetwork::instance()->running())}};
});

}  // namespace
