#pragma once

#include <span>

#include "Classes/Modules/Items/Item/Element.h"

// What a manager says of the things of its kind, by their ids.
struct Catalogue {
    using Id = const std::string&;

    std::string (*name)(Id);
    std::string (*desc)(Id);
    Ref<Sprite> (*icon)(Id);
    int (*rank)(Id);  // The higher stands first.
    int (*owned)(Id);
    std::string (*tagPicture)(Id);
    Color (*color)(Id) = nullptr;
};

// All there is to say of one kind of goods. A currency is such a row, and stands in no other list.
struct ElementKind {
    // Of each kind one, in Wiring/Goods.cpp.
    static std::span<const ElementKind> all();

    Element::Type type = Element::None;
    const char* key = "";         // In award objects.
    const char* words = nullptr;  // The server's texts name and describe it under its key, or under this;
    const char* name = nullptr;   // or else it has these.
    const char* desc = "";
    const char* picture = "";
    const char* smallPicture = nullptr;
    bool isCurrency = false;
    Amount (*owned)() = [] { return Amount{-1}; };
    const Catalogue* things = nullptr;  // Of the kinds that have ids.
};
