/*
 * Keeps two kinds of randomness apart: a generator that can be seeded and repeated, and OpenSSL's
 * for secrets.
 */
#include "engine/core/Random.h"

#include <openssl/rand.h>

#include <random>

#include "engine/core/Log.h"

namespace {

std::mt19937_64& source() {
    static std::mt19937_64 source(std::random_device{}());
    return source;
}

}  // namespace

// The standard distributions differ between libraries, so the numbers are cut to size here.
int randomInt(int lowest, int highest) {
    if (highest <= lowest) return lowest;
    // Counted in 64 bits, as the full range of int has 2^32 values. For 1 to 6 a draw of 13 gives
    // 1 + 13 % 6 = 2.
    const auto count = static_cast<std::uint64_t>(std::int64_t{highest} - lowest + 1);
    return static_cast<int>(lowest + static_cast<std::int64_t>(source()() % count));
}

// Keeps 53 bits, which a double holds exactly, so nothing rounds up to 1.
double randomUnit() { return static_cast<double>(source()() >> 11) * 0x1p-53; }

void seedRandom(std::uint64_t seed) { source().seed(seed); }

std::optional<std::string> secureRandomBytes(int count) {
    std::string bytes(static_cast<std::size_t>(count), '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), count) == 1) return bytes;
    logError("no secure random numbers");
    return std::nullopt;
}
