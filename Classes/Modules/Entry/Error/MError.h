#pragma once

#include "Classes/ModuleBase/Module.h"

// The last word: a page with one text and no way on. No page leads here.
class MError : public Module {
public:
    static MError* instance();
    void openPage(const JsonValue& text, View* owner) override;
};
