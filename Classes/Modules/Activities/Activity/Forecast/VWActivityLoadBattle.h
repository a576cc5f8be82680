#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "libs/download/CCHttpDownload.h"

// Fetches the forecast's pictures, after a question where there is no Wi-Fi. It takes no touches: the hall
// can be used meanwhile. `ended` runs once however that went.
class VWActivityLoadBattle : public VWidget {
public:
    static Ref<VWActivityLoadBattle> createLoad(std::vector<std::string> names, ForView<> ended);
    bool touchBegan(Touch&) override { return false; }
    static const ViewBindings<VWActivityLoadBattle> bindings;

    void onEnter() override;

private:
    void download();

    Ref<Node> m_load_label;
    Ref<Label> m_percent_label;
    std::vector<std::string> m_names;
    CCHttpDownload::Awaited m_awaited;
};
