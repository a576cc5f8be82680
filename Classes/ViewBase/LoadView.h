#pragma once

#include "Classes/ViewBase/View.h"
#include "engine/At.h"
#include "engine/scene/Bindings.h"
#include "engine/scene/Timelines.h"
#include "libs/UI/UIMenu.h"
#include "libs/UI/UITable.h"

// Brings along what nearly every view holds: buttons, tables, texts, pictures.

// Makes a view and fills it from its scene file by the class's table of bindings; docs/views.md shows one.
// What follows once all members are bound stands in the view's onLoaded(). Null when there is no such file.
template <class T, class... Arguments>
Ref<T> loadView(std::string_view file, Arguments&&... arguments) {
    Ref<T> view = make<T>(std::forward<Arguments>(arguments)...);
    Ref<Timelines> timelines;
    if (!bindView(*view, file, T::bindings.rows(), &timelines)) return nullptr;
    // Buttons grow a little under the finger.
    pressButtons(*view);
    if constexpr (requires { view->setTimelines(timelines); }) view->setTimelines(timelines);
    if constexpr (requires { view->onLoaded(); }) view->onLoaded();
    return view;
}

// Gives every picture button below, that has no pressed picture of its own, a larger one.
void pressButtons(Node& node);
