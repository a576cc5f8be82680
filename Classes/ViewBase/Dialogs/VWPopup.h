#pragma once

#include <string>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

class RichText;

// A short message in the middle of the stage, above every page. Takes no touches, stays a moment and makes
// way for the next one.
class VWPopup : public VWidget {
public:
    static void showPopup(const std::string& text, Color color = {}, double stay = 1, double delay = 0);
    static Ref<VWPopup> createFromCCB(const std::string& text, Color color, double stay, double delay);

    void onEnter() override;

    static const ViewBindings<VWPopup> bindings;

private:
    void popup();

    Ref<NineSlice> m_pSpriteBg;
    Ref<Label> m_pLabelText;
    Ref<RichText> m_body;
    double m_stay = 1;
    double m_delay = 0;
};
