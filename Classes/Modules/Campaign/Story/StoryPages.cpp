#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Campaign/Story/VStory.h"

void MStory::showView(const JsonValue&, View*) { VStory::createFromCCB()->runScene(); }
