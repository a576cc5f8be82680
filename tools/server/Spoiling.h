#pragma once

#include <cstdint>

#include "engine/core/JsonValue.h"

namespace standin {

// The data of a reply with one to three of its values, at any depth, as a faulty or hostile server might send
// them: of a wrong kind, null, an extreme number, an unknown id, a long text, markup. The seed decides.
JsonValue spoilt(JsonValue data, std::uint32_t seed);

}  // namespace standin
