// How scripts open the pages of spirits that need a key.
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "tools/driver/PageSteps.h"

namespace {

const PageOpener spiritPage("VGoblin",
                            [](const JsonValue& to) { MGoblin::showGoblin(to["key"].textView()); });

}  // namespace
