#pragma once

// What nearly every view needs: its table of bindings, buttons, tables, texts, pictures, nodes by their tags.

#include "Classes/ViewBase/View.h"
#include "engine/At.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/Timelines.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/scrolling/UITable.h"
