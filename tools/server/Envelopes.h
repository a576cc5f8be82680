#pragma once

#include <string>
#include <string_view>

#include "tools/server/World.h"

namespace standin {

// The server's side of what the game and its servers agreed on. Reads as strictly as any server might, by
// code of its own: a client that bends the rules is told so.
class Envelopes {
public:
    Envelopes(std::string cipherKey, std::string signatureSalt)
        : m_key(std::move(cipherKey)), m_salt(std::move(signatureSalt)) {}

    // What is wrong with the body; empty when all is well.
    std::string open(std::string_view body, bool toLoginServer, World::Call& call) const;
    // Long replies are compressed.
    std::string seal(std::string_view reply) const;

private:
    std::string m_key;
    std::string m_salt;
};

}  // namespace standin
