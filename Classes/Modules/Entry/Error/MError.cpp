#include "Classes/Modules/Entry/Error/MError.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/text/Label.h"

namespace {

class VError : public VScene {
public:
    explicit VError(std::string_view text) {
        const Ref<Label> label = make<Label>(text, Label::Style{.font = "Helvetica-Bold", .size = 24});
        label->setPosition(SCREEN_CENTER());
        addChild(label);
    }
};

}  // namespace

MError* MError::instance() { return Session::manager<MError>(); }

void MError::showView(const JsonValue& text, View*) { make<VError>(text.textView())->runScene(text); }
