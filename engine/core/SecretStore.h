#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "engine/core/JsonValue.h"

// Texts that nobody else on this device may read: passwords, session keys. Enciphered (AES-256-GCM) with
// a key made on this device; both files belong to their owner only. A store that was changed, or came
// from another device, reads as empty, and is set aside with its key before a new one is written. One that
// can't be opened for the moment is left alone. Nothing of its content is ever logged. Main thread.
class SecretStore {
public:
    // "secrets" in the writable directory, read at the first use.
    static SecretStore& device();

    // The key stands beside the file, with ".key" added to its name.
    explicit SecretStore(std::string path) { open(std::move(path)); }
    // Goes over to another file.
    void open(std::string path);

    std::string get(std::string_view name) const { return m_secrets[name].asText(); }
    // Written at once. After a failure, which is logged, the old value still holds.
    bool set(std::string_view name, std::string_view secret);
    bool remove(std::string_view name);

private:
    enum class State { Open, Damaged, Locked };

    bool makeWritable();
    bool save(const JsonValue& secrets);

    std::string m_path;
    JsonValue m_secrets;
    State m_state = State::Open;
};
