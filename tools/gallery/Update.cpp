/*
 * Registers a gallery page that puts the update layer into states by hand. makePage builds the
 * layer and a row of buttons above it; a button first clears what the state before left behind,
 * then calls the layer's own callbacks with made-up values, so one layer serves for all the
 * states.
 */
#include "Classes/Modules/Entry/GameServer/VUpdateLayer.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/ViewBase/Dialogs/VWConfirm.h"
#include "libs/UI/UIMenu.h"
#include "platform/Device.h"
#include "tools/gallery/Gallery.h"

namespace {

using ErrorCode = AssetsManager::ErrorCode;

// The update as the player sees it. It asks first; a button for each state stands in for the answer, and for
// a server.
Ref<Node> makePage() {
    Device::pretend({.wiFiActive = false});
    GameTerms::loadHintJson();
    Ref<Node> page = make<Node>();
    const Ref<VUpdateLayer> update = VUpdateLayer::createFromCCB();
    update->addTo(page);

    struct State {
        const char* name;
        std::function<void(VUpdateLayer&)> show;
    };
    const State states[] = {
        {"download", [](VUpdateLayer& view) { view.onProgress(42); }},
        {"stalled", [](VUpdateLayer& view) { view.onError(ErrorCode::Stalled, ""); }},
        {"page",
         [](VUpdateLayer& view) {
             view.onError(ErrorCode::NoZip, "<html><head><title>502 Bad Gateway</title></head></html>");
         }},
        {"unpack", [](VUpdateLayer& view) { view.onProgress_uncompress(30, 61); }},
        {"tables", [](VUpdateLayer& view) { view.showLoading(12); }},
    };
    Ref<UIMenu> menu = UIMenu::create();
    menu->setPosition(0, 0);
    menu->setTouchPriority(-10001);  // Also before the question.
    menu->setSwallowsTouches(true);
    float x = 200;
    for (const State& state : states) {
        // The function is copied, since states ends with makePage. The layer is held by a bare
        // pointer, which doesn't keep it alive: the page does that, being the parent of both the
        // layer and the menu.
        const Ref<MenuItem> item =
            GalleryPage::makeButton(state.name, [show = state.show, view = update.get()] {
                VWidget::silence(*view);
                // The loop walks a copy of the child list, as removeFromParent changes the list
                // itself.
                for (const Ref<Node>& child : std::vector(view->children()))
                    if (dynamic_cast<VWConfirm*>(child.get())) child->removeFromParent();
                show(*view);
            });
        item->setPosition(x, 660);
        menu->addChild(item);
        x += 220;
    }
    page->addChild(menu, 200);
    return page;
}

const GalleryPage page("update", makePage);

}  // namespace
