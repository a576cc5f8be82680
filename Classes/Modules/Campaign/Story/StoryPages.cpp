/*
 * Opens the story album as a page, with no use for parameters or owner.
 */
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Campaign/Story/VStory.h"
#include "Classes/ViewBase/OpenView.h"

void MStory::openPage(const JsonValue&, View*) { runPage<VStory>(); }
