/*
 * Runs the topic list as a scene, or does nothing without one.
 */
#include "Classes/Modules/Town/Raiders/MRaiders.h"
#include "Classes/Modules/Town/Raiders/VRaiders.h"

void MRaiders::openPage(const JsonValue&, View*) {
    if (const auto page = VRaiders::createFromCCB()) page->runScene();
}
