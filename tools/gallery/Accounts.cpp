/*
 * Makes three account forms and the error view reachable from scripts: the forms by buttons on a
 * gallery page, the error view by an opener that hands its parameters to MError.
 */
#include "Classes/Modules/Entry/Error/MError.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginAccountRegister.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginPasswordModify.h"
#include "Classes/Modules/Entry/LoginServer/Login/VLoginRegisterTovel.h"
#include "engine/Director.h"
#include "tools/driver/PageSteps.h"
#include "tools/gallery/Gallery.h"

namespace {

// The form goes onto the running scene, not into the page, and finds its variant under "type",
// which is empty for the password form.
void show(const Ref<VWidget>& form, const char* type = "") {
    form->addTo(Director::instance().runningScene(), JsonValue::object({{"type", type}}));
}

// The forms that no page opens by itself.
const GalleryPage page("accounts", [] {
    return GalleryPage::makeOpeners({
        {"password", [] { show(VLoginPasswordModify::create("liubei")); }},
        {"platform", [] { show(VLoginRegisterTovel::create(), "register"); }},
        {"binding", [] { show(VLoginAccountRegister::create(), "binding"); }},
    });
});

const PageOpener errorPage("VError", [](const JsonValue& text) { MError::instance()->showView(text); });

}  // namespace
