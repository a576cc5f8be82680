/*
 * Shows a text on a scene of its own: the page loads "error" and writes the text into its first
 * child. The owner isn't used.
 */
#include "Classes/Modules/Entry/Error/MError.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/At.h"

namespace {

class VError : public VScene {
public:
    explicit VError(std::string_view text) {
        const Ref<Node> page = SceneFile::load("error");
        at(page, 0).text(text);
        addChild(page);
    }
};

}  // namespace

MError* MError::instance() { return Session::manager<MError>(); }

void MError::openPage(const JsonValue& text, View*) { make<VError>(text.textView())->runScene(text); }
