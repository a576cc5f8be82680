#pragma once

#include <utility>

#include "Classes/ViewBase/VScene.h"
#include "Classes/ViewBase/VWidget.h"

// Pages and dialogs by their class: runPage<VStore>(parameters), showDialog<VWBuy>(). What stands behind the
// parameters goes to the class's createFromCCB(). Nothing opens when the scene file can't be read.

template <class Page, class... Arguments>
void runPage(const JsonValue& parameters = {}, Arguments&&... arguments) {
    if (const Ref<Page> page = Page::createFromCCB(std::forward<Arguments>(arguments)...))
        page->runScene(parameters);
}

// The same, for a page that isn't left by its usual way.
template <class Page, class... Arguments>
void runPage(const JsonValue& parameters, const WayBack& back, Arguments&&... arguments) {
    if (const Ref<Page> page = Page::createFromCCB(std::forward<Arguments>(arguments)...)) {
        page->setWayBack(back);
        page->runScene(parameters);
    }
}

template <class Page, class... Arguments>
void pushPage(const JsonValue& parameters = {}, bool fade = false, Arguments&&... arguments) {
    if (const Ref<Page> page = Page::createFromCCB(std::forward<Arguments>(arguments)...))
        page->pushScene(parameters, fade);
}

// Over the running page.
template <class Dialog, class... Arguments>
void showDialog(const JsonValue& parameters = {}, Arguments&&... arguments) {
    if (const Ref<Dialog> dialog = Dialog::createFromCCB(std::forward<Arguments>(arguments)...))
        dialog->show(parameters);
}

// On a page that hears of its end.
template <class Dialog, class... Arguments>
void addDialog(Node& page, const JsonValue& parameters = {}, Arguments&&... arguments) {
    if (const Ref<Dialog> dialog = Dialog::createFromCCB(std::forward<Arguments>(arguments)...))
        dialog->addTo(&page, parameters);
}
