/*
 * Feeds bytes to OpenSSL's MD5 through a small class that owns the context: a string goes in at
 * once, a file block by block, so that memory doesn't grow with its size.
 */
#include "libs/mymd5/CMD5Checksum.h"

#include <openssl/evp.h>

#include <fstream>
#include <memory>
#include <vector>

#include "engine/core/Log.h"

namespace {

class Digest {
public:
    Digest() { CHECK(EVP_DigestInit_ex(m_context.get(), EVP_md5(), nullptr) == 1); }
    void add(std::string_view bytes) { EVP_DigestUpdate(m_context.get(), bytes.data(), bytes.size()); }
    // Closes the context, so it may be called once, after the last add.
    std::string finish() {
        unsigned char digest[EVP_MAX_MD_SIZE];
        unsigned int length = 0;
        EVP_DigestFinal_ex(m_context.get(), digest, &length);
        std::string text;
        for (unsigned int i = 0; i < length; ++i) {
            text += "0123456789abcdef"[digest[i] >> 4];
            text += "0123456789abcdef"[digest[i] & 15];
        }
        return text;
    }

private:
    struct Release {
        void operator()(EVP_MD_CTX* context) const { EVP_MD_CTX_free(context); }
    };
    std::unique_ptr<EVP_MD_CTX, Release> m_context{EVP_MD_CTX_new()};
};

}  // namespace

std::string CMD5Checksum::GetMD5OfString(std::string_view text) {
    Digest digest;
    digest.add(text);
    return digest.finish();
}

std::string CMD5Checksum::GetMD5(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return {};
    Digest digest;
    std::vector<char> block(64 << 10);
    // The last block usually comes up short and counts as a failed read, so gcount() decides: 100
    // KiB gives 64 and then 36.
    while (file.read(block.data(), static_cast<std::streamsize>(block.size())) || file.gcount() > 0)
        digest.add({block.data(), static_cast<std::size_t>(file.gcount())});
    // After a read that broke off, the sum would be that of a part.
    return file.bad() ? std::string() : digest.finish();
}
