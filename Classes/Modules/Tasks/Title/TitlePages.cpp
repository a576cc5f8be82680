/*
 * Opens the titles' page, after clearing the flag that tells of new ones.
 */
#include "Classes/Modules/Tasks/Title/MTitle.h"
#include "Classes/Modules/Tasks/Title/VTitle.h"

void MTitle::openPage(const JsonValue&, View*) {
    setHasNewTitle(false);
    if (const Ref<VTitle> page = VTitle::createFromCCB()) page->show({}, {.zOrder = 101});
}
