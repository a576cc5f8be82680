/*
 * Logs a page that isn't built, goes to the city if asked to and not there already, and tells the
 * player by a toast unless the call comes from within goUnasked().
 */
#include "Classes/ViewBase/NotYet.h"

#include <utility>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Log.h"

namespace {

bool isWayUnasked = false;

}  // namespace

void notYet(const std::string& room, Instead instead) {
    logInfo("Not built yet: %s", room.c_str());
    if (instead == Instead::City && !isAtHome()) goHome();
    if (!isWayUnasked) toast(MLanguage::getString("%1%即将开放，敬请期待", {MLanguage::getString(room)}));
}

void goUnasked(const std::function<void()>& go) {
    // The former value is put back later, not false, so a nested call leaves the outer one silent.
    const bool before = std::exchange(isWayUnasked, true);
    go();
    isWayUnasked = before;
}
