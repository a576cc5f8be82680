#pragma once

#include <cstdint>
#include <optional>
#include <string>

// Random numbers for looks: sparks, shakes, which greeting. Never for a battle, whose numbers come with
// the server's reply, nor for keys. Main thread.
int randomInt(int lowest, int highest);  // Both ends may come.
double randomUnit();                     // From 0 up to, not including, 1.
// Tests and scripted runs: the same seed gives the same numbers on every machine.
void seedRandom(std::uint64_t seed);

// For keys. None when the system has no safe randomness to give. Any thread.
std::optional<std::string> secureRandomBytes(int count);
