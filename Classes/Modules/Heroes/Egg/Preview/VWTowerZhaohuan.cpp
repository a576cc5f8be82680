/*
 * Takes over the base page's bindings and adds none of its own.
 */
#include "Classes/Modules/Heroes/Egg/Preview/VWTowerZhaohuan.h"

const ViewBindings<VWTowerZhaohuan> VWTowerZhaohuan::bindings = {VPreviewDetail::bindings, {}};
