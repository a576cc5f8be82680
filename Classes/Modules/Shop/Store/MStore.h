#pragma once

#include "Classes/ModuleBase/Module.h"

// The shop. Its page isn't built yet.
class MStore : public Module {
public:
    static MStore* instance();

    static void showStore();
    static void pushStore();  // Over the running page.
};
