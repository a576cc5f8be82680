/*
 * Opens the advice page inside the owner if there is one, otherwise by itself at z-order 101.
 */
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"
#include "Classes/Modules/Tasks/BeStrong/VBeStrong.h"

void MBeStrong::openPage(const JsonValue&, View* owner) {
    const Ref<VBeStrong> page = VBeStrong::createFromCCB();
    if (page) owner ? page->addTo(owner) : page->show({}, {.zOrder = 101});
}
