/*
 * Keeps named secrets as one JSON object in an enciphered file, with the key in a second file
 * beside it. Opening reads both and settles the state: open, damaged or locked. A change is made
 * on a copy, enciphered and written whole, and only then replaces the secrets in memory, so a
 * failed write leaves the old ones in force. Setting a secret first passes through makeWritable(),
 * which tries a locked store again and moves a damaged one aside.
 */
#include "engine/core/SecretStore.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <memory>
#include <optional>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace {

constexpr int ownerOnly = 0600;
constexpr std::size_t keySize = 32;
// GCM's default length, so run() needn't tell the cipher another one.
constexpr std::size_t nonceSize = 12;
constexpr std::size_t sealSize = 16;
// Names the form of the file. Sealed with it, so that no later form can be passed off as this one.
constexpr std::string_view mark = "SECRETS1";

// A text that is wiped when it goes.
struct Wiped {
    std::string text;
    // A plain memset just before the memory is freed could be optimized away; this call is not.
    ~Wiped() { OPENSSL_cleanse(text.data(), text.size()); }
};

struct FreeCipher {
    void operator()(EVP_CIPHER_CTX* cipher) const { EVP_CIPHER_CTX_free(cipher); }
};
using Cipher = std::unique_ptr<EVP_CIPHER_CTX, FreeCipher>;

unsigned char* bytesOf(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytesOf(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

// Enciphers or deciphers `input` into `output`, of the same size, and covers the mark.
bool run(EVP_CIPHER_CTX* cipher, bool encipher, const Wiped& key, std::string_view nonce,
         std::string_view input, std::string& output) {
    int length = 0;
    output.resize(input.size());
    // The order is GCM's: key and nonce, then the mark, which a null output makes authenticated
    // only, then the content. The final call is left to the callers, since the seal is fetched
    // after it when enciphering but must be set before it when deciphering.
    return EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, bytesOf(std::string_view(key.text)),
                             bytesOf(nonce), encipher) == 1 &&
           EVP_CipherUpdate(cipher, nullptr, &length, bytesOf(mark), static_cast<int>(mark.size())) == 1 &&
           EVP_CipherUpdate(cipher, bytesOf(output), &length, bytesOf(input),
                            static_cast<int>(input.size())) == 1;
}

// mark, nonce, content, seal
std::optional<std::string> encipher(const Wiped& key, std::string_view plain) {
    const Cipher cipher(EVP_CIPHER_CTX_new());
    // The key stays the same from one save to the next, so each file needs a fresh nonce: GCM
    // breaks down when one is used twice with the same key.
    const auto nonce = secureRandomBytes(nonceSize);
    std::string content, seal(sealSize, '\0');
    int length = 0;
    if (!cipher || !nonce || !run(cipher.get(), true, key, *nonce, plain, content) ||
        EVP_CipherFinal_ex(cipher.get(), bytesOf(seal), &length) != 1 ||
        EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, sealSize, seal.data()) != 1)
        return std::nullopt;
    return std::string(mark) + *nonce + content + seal;
}

bool decipher(const Wiped& key, std::string_view file, Wiped& plain) {
    // 8 + 12 + 16 = 36 bytes is the least, with empty content. Without this check the subtractions
    // below could wrap around.
    if (!file.starts_with(mark) || file.size() < mark.size() + nonceSize + sealSize) return false;
    file.remove_prefix(mark.size());
    std::string seal(file.substr(file.size() - sealSize));
    const std::string_view content = file.substr(nonceSize, file.size() - nonceSize - sealSize);
    const Cipher cipher(EVP_CIPHER_CTX_new());
    unsigned char nothing[sealSize];
    int length = 0;
    // The text is filled in before the seal is checked, so it counts only when this returns true.
    return cipher && run(cipher.get(), false, key, file.substr(0, nonceSize), content, plain.text) &&
           EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, sealSize, seal.data()) == 1 &&
           EVP_CipherFinal_ex(cipher.get(), nothing, &length) == 1;
}

std::string keyPathOf(const std::string& path) { return path + ".key"; }

bool readKey(const std::string& path, Wiped& key) {
    if (auto bytes = Files::read(keyPathOf(path))) key.text = std::move(*bytes);
    return key.text.size() == keySize;
}

// The key must be on the disk before anything is enciphered with it; otherwise a file could remain
// that no key opens.
bool makeKey(const std::string& path, Wiped& key) {
    auto bytes = secureRandomBytes(keySize);
    if (!bytes) return false;
    key.text = std::move(*bytes);
    return Files::writeSafely(keyPathOf(path), key.text, ownerOnly);
}

}  // namespace

SecretStore& SecretStore::device() {
    static SecretStore store(Files::writableDir() + "secrets");
    return store;
}

void SecretStore::open(std::string path) {
    m_path = std::move(path);
    m_secrets = nullptr;
    // Asked before reading, so that a file that is there but can't be read isn't taken for an
    // absent one and written over.
    m_state = Files::isLocked(m_path) || Files::isLocked(keyPathOf(m_path)) ? State::Locked : State::Open;
    if (m_state == State::Locked) return logError("protected store %s can't be opened", m_path.c_str());
    const auto file = Files::read(m_path);
    if (!file) return;
    Wiped key, plain;
    if (readKey(m_path, key) && decipher(key, *file, plain)) m_secrets = JsonValue::parse(plain.text);
    // A missing key, a wrong seal and content that is no object all fall through to here.
    if (m_secrets.isObject()) return;
    m_secrets = nullptr;
    m_state = State::Damaged;
    logError("protected store %s is damaged or foreign; starts empty", m_path.c_str());
}

bool SecretStore::makeWritable() {
    if (m_state == State::Locked) open(m_path);  // Perhaps by now.
    if (m_state == State::Open) return true;
    if (m_state == State::Locked) {
        if (Files::tellUnkept) Files::tellUnkept();
        return false;
    }
    // The key goes too, or save() would find it and go on using it.
    for (const std::string& file : {m_path, keyPathOf(m_path)})
        if (Files::exists(file) && Files::setAside(file).empty()) return false;
    m_state = State::Open;
    return true;
}

bool SecretStore::set(std::string_view name, std::string_view secret) {
    if (!makeWritable()) return false;
    // Copied only after makeWritable(), which may have read the file anew.
    JsonValue secrets = m_secrets;
    secrets.set(name, secret);
    return save(secrets);
}

bool SecretStore::remove(std::string_view name) {
    if (!m_secrets.has(name)) return true;
    JsonValue secrets = m_secrets;
    secrets.remove(name);
    return save(secrets);
}

bool SecretStore::save(const JsonValue& secrets) {
    Wiped key;
    const Wiped plain{secrets.write()};
    if (!readKey(m_path, key) && !makeKey(m_path, key)) return false;
    const auto file = encipher(key, plain.text);
    if (!file || !Files::keepForPlayer(m_path, *file, ownerOnly)) {
        logError("protected store %s was not written", m_path.c_str());
        return false;
    }
    m_secrets = secrets;
    return true;
}
