// The ways into the pages of spirits.
#include "Classes/Modules/Heroes/Goblin/Exchange/VGoblinExchange.h"
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinBag.h"
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinSelection.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Raise/VGoblin.h"
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinBaptize.h"
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinFeed.h"
#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinMutate.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/OpenView.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Says why not.
bool areSpiritsOpen() {
    // Every way into a page or dialog below asks this first, so a closed gate answers with its
    // prompt and nothing is loaded.
    const bool isOpen = MGoblin::instance()->isAvailable();
    if (!isOpen) MGoblin::showLevelLimit();
    return isOpen;
}

// Hangs the dialog on the given page, or shows it by itself when the page is null. A dialog that
// failed to load is passed over.
void showGoblinDialog(VWidget* dialog, View* page) {
    if (dialog) page ? dialog->addTo(page) : dialog->show();
}

// The key is set before the dialog is shown, so the dialog knows its spirit from the start.
void showRerollDialog(const Ref<RerollDialog>& dialog, MGoblin::Key key, View* page) {
    if (dialog) dialog->setKey(std::string(key));
    showGoblinDialog(dialog, page);
}

}  // namespace

void MGoblin::showLevelLimit() { toast(Gates::Spirits.prompt()); }

// An empty key names no spirit in particular and is refused only when the player has none. A key
// that is given isn't compared with the roster here.
void MGoblin::showGoblin(Key key) {
    if (!areSpiritsOpen()) return;
    if (key.empty() && !hasGoblin()) return toast("当前没有获得妖器");
    runPage<VGoblin>({}, std::string(key));
}

// Pushes the page instead of running it, so the one beneath stays and can be returned to. Empty
// keys aren't sorted out here; the caller does that, as VGoblinSelection::held() does.
void MGoblin::pushGoblin(Key key) {
    if (!areSpiritsOpen()) return;
    pushPage<VGoblin>({}, true, std::string(key));
}

void MGoblin::showGoblinBag() {
    if (!areSpiritsOpen()) return;
    if (!hasGoblin()) return confirm("当前没有获得妖器,是否去炼成?", std::function(showGoblinExchange));
    runPage<VGoblinBag>();
}

void MGoblin::showGoblinExchange() {
    if (!areSpiritsOpen()) return;
    runPage<VGoblinExchange>();
}

// The hero's key travels in the value of the page, where VGoblinSelection::hero() reads it under
// the same name. heroPage is the way by which the page leaves after a choice.
void MGoblin::showGoblinSelection(std::string_view heroKey, const WayBack& heroPage) {
    if (!areSpiritsOpen()) return;
    runPage<VGoblinSelection>(JsonValue::object({{"hero", heroKey}}), heroPage);
}

void MGoblin::showGoblinFeed(Key key, View* page) {
    if (areSpiritsOpen()) showGoblinDialog(VWGoblinFeed::createFromCCB(std::string(key)), page);
}

void MGoblin::showGoblinBaptize(Key key, View* page) {
    if (areSpiritsOpen()) showRerollDialog(loadView<VWGoblinBaptize>("goblin_baptize"), key, page);
}

void MGoblin::showGoblinMutate(Key key, View* page) {
    if (areSpiritsOpen()) showRerollDialog(loadView<VWGoblinMutate>("goblin_mutate"), key, page);
}
