/*
 * Wraps the common dialogs in single calls and gives pages a few helpers for timing and touches.
 * The dialog helpers look their texts up in the player's language, build the dialog and show it if
 * it could be built. ifStillHere() rests on viewInFront(): it keeps looking until requests, page
 * changes and covering dialogs are over. The touch blockers lay an area over the page.
 */
#include "Classes/ViewBase/Toolbox.h"

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Dialogs/VWPopup.h"
#include "Classes/ViewBase/Dialogs/VWPrompt.h"
#include "Classes/ViewBase/Dialogs/VWSelector.h"
#include "Classes/ViewBase/VScene.h"
#include "engine/Director.h"
#include "engine/time/Actions.h"
#include "libs/UI/UITouchableItem.h"

void toast(const std::string& text, Color color) { VWPopup::showPopup(MLanguage::getString(text), color); }

void ask(const VWConfirm::Texts& texts, VWConfirm::Answer answer) {
    VWConfirm::Texts shown = texts;
    // Works on a copy, as the caller's texts are const. soundOK names a sound and isn't looked up.
    for (std::string* text : {&shown.body, &shown.cancel, &shown.ok}) *text = MLanguage::getString(*text);
    if (const auto dialog = VWConfirm::createFromCCB(std::move(answer), shown)) dialog->show();
}

void confirm(const std::string& body, std::function<void()> yes) {
    ask({.body = body}, [yes = std::move(yes)](bool agreed) {
        if (agreed) yes();
    });
}

void tell(const std::string& body, std::function<void()> done) {
    const auto prompt = VWPrompt::createFromCCB(std::move(done), {.body = MLanguage::getString(body)});
    if (prompt) prompt->show();
}

void select(std::vector<std::string> names, int current, std::function<void(int)> chosen, Node* page) {
    for (std::string& name : names) name = MLanguage::getString(name);
    // The count is taken here because `names` is moved away below. With three names and `current`
    // 1, rows 0 and 2 reach `chosen`, while 1 and 3 don't.
    const auto hear = [current, count = static_cast<int>(names.size()), chosen = std::move(chosen)](int row) {
        if (row != current && row < count) chosen(row);
    };
    const auto selector =
        VWSelector::createFromCCB({.names = std::move(names), .current = current, .chosen = hear});
    if (selector) selector->addTo(page ? page : Director::instance().runningScene());
}

Node* viewInFront() {
    // The first handler that fits wins, so the order of the list decides between several open
    // dialogs.
    for (const Ref<Node>& handler : Touches::handlers())
        if (dynamic_cast<VWidget*>(handler.get()) && handler->swallowsTouches() && handler->isVisibleInTree())
            return handler;
    return VScene::running();
}

void ifStillHere(Node& part, std::function<void()> then) {
    constexpr double BetweenLooks = 0.3;
    // Climbs from the part through its parents. It is in front if it is the front view or lies
    // inside it; without a front view the climb ends at null and the answer is no.
    const auto isInFront = [](const Node* node) {
        const Node* front = viewInFront();
        while (node && node != front) node = node->parent();
        return node != nullptr;
    };
    // All three conditions must be clear in the same look, else the next look follows 0.3 seconds
    // later. `then` is copied for that, as this function may still need its own. The first look
    // also waits, so `then` never runs inside the call.
    part.once(BetweenLooks, "still here", [=, &part, then = std::move(then)] {
        const bool isBusy = MNetwork::instance()->running() || VScene::isTransiting() || !isInFront(&part);
        isBusy ? ifStillHere(part, then) : then();
    });
}

void everySecond(Node& node, std::function<void()> show, std::source_location line) {
    show();
    // File and line make the timer's name, so calls from two different lines give the node two
    // timers. `show` is moved only here, after its first run above.
    node.every(1, line.file_name() + (':' + std::to_string(line.line())), std::move(show));
}

Node* blockTouches(Node& page, std::function<void()> tapped) {
    constexpr int BeforeButtons = -130;
    // `tapped` may be empty, as it is from blockTouchesFor(), and calling an empty std::function
    // throws.
    const auto tell = [tapped](UITouchableItem&) {
        if (tapped) tapped();
    };
    const auto cover = UITouchableItem::createArea(page.size(), {.tapped = tell});
    cover->setPosition(page.size().middle());
    cover->setTouchPriority(BeforeButtons);
    cover->setBlockTouching(true);
    page.addChild(cover, 200);
    Director::instance().touches().overtake();
    return cover;
}

void blockTouchesFor(Node& page, double seconds) {
    // The actions run on the cover itself, so the last one removes the cover and not the page.
    blockTouches(page)->run(act::sequence({act::wait(seconds), act::remove()}));
}
