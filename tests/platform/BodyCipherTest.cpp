/*
 * Encrypts texts and decrypts them again, checks what is refused, and compares one block with
 * known bytes. Key and iv have 16 characters each; a shorter one yields no result.
 */
#include "platform/BodyCipher.h"

#include <gtest/gtest.h>

namespace {

const std::string key = "0123456789abcdef";
const std::string iv = "fedcba9876543210";

TEST(BodyCipher, givesBackWhatItTookAndRefusesTheRest) {
    // The sizes lie around the edge of a 16-byte block, where padding goes wrong first.
    for (const std::size_t size : {0, 1, 15, 16, 17, 100'000}) {
        const std::string text(size, 'x');
        const auto body = BodyCipher::encrypt(text, key, iv);
        ASSERT_TRUE(body);
        // Padding adds at least one byte, so 15 becomes 16 but 16 becomes 32.
        EXPECT_EQ(body->size(), size / 16 * 16 + 16);
        EXPECT_EQ(BodyCipher::decrypt(*body, key, iv), text);
        // One byte less leaves a length that is no multiple of 16.
        EXPECT_FALSE(BodyCipher::decrypt(body->substr(1), key, iv));
    }
    EXPECT_FALSE(BodyCipher::decrypt("", key, iv));
    EXPECT_FALSE(BodyCipher::encrypt("text", "short", iv));
    EXPECT_FALSE(BodyCipher::encrypt("text", key, ""));
}

// The servers must read the same: the first block of the published AES-128-CBC example.
TEST(BodyCipher, isTheCipherOfTheServers) {
    const auto bytes = [](std::initializer_list<int> values) {
        return std::string(values.begin(), values.end());
    };
    const std::string exampleKey = bytes(
        {0x2b, 0x7e, 0x15, 0x16, 0x28, 0xae, 0xd2, 0xa6, 0xab, 0xf7, 0x15, 0x88, 0x09, 0xcf, 0x4f, 0x3c});
    const std::string exampleIv = bytes({0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});
    const std::string text = bytes(
        {0x6b, 0xc1, 0xbe, 0xe2, 0x2e, 0x40, 0x9f, 0x96, 0xe9, 0x3d, 0x7e, 0x11, 0x73, 0x93, 0x17, 0x2a});
    const std::string body = bytes(
        {0x76, 0x49, 0xab, 0xac, 0x81, 0x19, 0xb2, 0x46, 0xce, 0xe9, 0x8e, 0x9b, 0x12, 0xe9, 0x19, 0x7d});
    // The text fills its block, so a block of padding follows it, which the example lacks.
    EXPECT_EQ(BodyCipher::encrypt(text, exampleKey, exampleIv)->substr(0, 16), body);
}

}  // namespace
