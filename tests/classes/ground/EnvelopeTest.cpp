/*
 * Pins the text of a request, its encrypted frame and the reading of replies. A frame is a vector
 * of 16 bytes followed by the encrypted rest: a header filled up to 32 bytes, then the payload.
 * The header holds a mark, the kind of payload, its length and a checksum, parted by commas. The
 * helpers build such frames with a fixed key and vector, so that a case can get a single field
 * wrong and show that decryptDataToString then hands back its input unchanged.
 */
#include "Classes/ModuleBase/Requests/Envelope.h"

#include <gtest/gtest.h>
#include <zlib.h>

#include "Classes/ModuleBase/Requests/HCCryptor.h"
#include "platform/BodyCipher.h"
#include "platform/Device.h"

namespace {

const std::string key = "0123456789abcdef";
const std::string iv = "fedcba9876543210";

// The payload has to begin at byte 32 whatever the header's length, hence the spaces. The vector
// goes in front unencrypted, since the reader needs it before it can decrypt.
std::string body(std::string header, const std::string& payload) {
    header.resize(32, ' ');
    return iv + *BodyCipher::encrypt(header + payload, key, iv);
}

// With windowBits of 15 zlib writes its own wrapper; 16 more, that is 31, make it gzip.
std::string compressed(const std::string& text, int windowBits) {
    z_stream stream{};
    deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, windowBits, 8, Z_DEFAULT_STRATEGY);
    // A single call of deflate has to finish the stream, so there must be room even for text that
    // doesn't shrink. The unused rest is cut off by total_out afterwards.
    std::string out(text.size() + 100, '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = reinterpret_cast<Bytef*>(out.data());
    stream.avail_out = static_cast<uInt>(out.size());
    deflate(&stream, Z_FINISH);
    out.resize(stream.total_out);
    deflateEnd(&stream);
    return out;
}

// What any server must be able to read: the order of members, both times, and the signature over the very
// text of "data".
TEST(Envelope, isWrittenAsTheServersReadIt) {
    Device::pretend({.appVersion = "1.0.2", .macAddress = "02:00:00:00:00:00"});
    const Envelope envelope{.sessionId = "s1",
                            .uid = "7",
                            .hotVersion = "12",
                            .serial = 3,
                            .command = JsonValue::list({"Store.buy", "字/\"", 2}),
                            .time = 1700000000.000042};
    // The 42 millionths of a second come without leading zeros, before the seconds in one member
    // and after the point in the next. Since "data" is JSON text inside a JSON string, the quote
    // in the command is escaped twice, while the slash and 字 stay as they are.
    EXPECT_EQ(envelope.write("saltysalt"),
              R"({"client_platform":"android",)"
              R"("data":"[[\"7\",\"421700000000\",\"1700000000.42\",3],[\"Store.buy\",\"字/\\\"\",2]]",)"
              R"("hotver":"12","idfa":"","mac_address":"02:00:00:00:00:00","pack_num":40,"sid":"s1",)"
              R"("sig":"2f61b2de8ea2b8ac6dfc789e2476174c","subver":"1.0.2","ver":"1.0.2"})");
    Device::pretend({});
}

TEST(HCCryptor, framesARequest) {
    const HCCryptor cryptor(key);
    const std::string text(1234, 'x');
    const auto first = cryptor.encryptStringData(text), second = cryptor.encryptStringData(text);
    ASSERT_TRUE(first && second);
    // Each call takes a new vector, so equal texts don't give equal bytes. Decrypting therefore
    // has to start from the vector in the frame itself.
    EXPECT_NE(first->substr(0, 16), second->substr(0, 16));
    std::string expected = "ok,0,1234,1677654610";
    expected.resize(32, ' ');
    EXPECT_EQ(BodyCipher::decrypt(first->substr(16), key, first->substr(0, 16)), expected + text);
    EXPECT_FALSE(HCCryptor("short").encryptStringData(text));
}

TEST(HCCryptor, readsARightReplyAndLeavesAllElseAsItCame) {
    // It shrinks to a tiny part of its 200,003 bytes, so the reader can't tell the size of the
    // result from that of the body. The checksum is taken over this text, but the length in the
    // header counts the compressed bytes.
    const std::string text = std::string(200'000, 'a') + "字";
    const std::string sum =
        std::to_string(crc32(0, reinterpret_cast<const Bytef*>(text.data()), static_cast<uInt>(text.size())));
    const std::string zlib = compressed(text, 15), gzip = compressed(text, 31);
    const std::string length = std::to_string(zlib.size());
    // Marks the cases whose result must be the very body that went in. No case reads as a dash, so
    // the two can't be confused.
    const std::string untouched = "-";
    const struct {
        const char* what;
        std::string body;
        std::string read;
    } cases[] = {
        {"plain, whatever its checksum", body("ok,0,5,0", "hello"), "hello"},
        {"zlib", body("ok,1," + length + "," + sum, zlib), text},
        {"zlib, followed by more", body("ok,1," + length + "," + sum, zlib + "more"), text},
        {"gzip", body("ok,2," + std::to_string(gzip.size()) + "," + sum, gzip), text},
        {"wrong checksum", body("ok,1," + length + ",1", zlib), untouched},
        {"length beyond the end", body("ok,1,9999," + sum, zlib), untouched},
        {"cut off", body("ok,1,20," + sum, zlib.substr(0, 20)), untouched},
        {"one byte", body("ok,1,1," + sum, "x"), untouched},
        {"no length", body("ok,1,0," + sum, zlib), untouched},
        {"three fields", body("ok,0,5", "hello"), untouched},
        {"another mark", body("no,0,5,0", "hello"), untouched},
        {"no payload", body("ok,0,0,0", ""), untouched},
        {"a vector alone", iv, untouched},
        {"another key", HCCryptor("another key 1234").encryptStringData("hello").value(), untouched},
        {"no cipher", R"({"err_id":0,"data":{"gold":1}})", untouched},
        {"nothing", "", untouched},
    };
    const HCCryptor cryptor(key);
    for (const auto& c : cases)
        EXPECT_TRUE(cryptor.decryptDataToString(c.body) == (c.read == untouched ? c.body : c.read)) << c.what;
}

}  // namespace
