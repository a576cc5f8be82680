#pragma once

#include <cstdint>

// What stood there to be read before the latest presses: a price that is charged must have been among it.
namespace figures {

void noteBeforePress();
bool wasShown(std::int64_t amount);

}  // namespace figures
