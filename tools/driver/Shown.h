#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Node.h"

// What a player sees of the stage, for scripts that look for something on it.

struct ShownNode {
    Node* node;
    Rect seen;  // The part in the window that no clip cuts away.
};

// From back to front.
std::vector<ShownNode> shownNodes();

// By member name, class, scene file, or a text in quotes: `m_pMenuItemLogin`, `"Buy"`. "#3" takes the third
// one from the top left, "/0/5" goes down from there by tags. Of several the one in front counts, or the one
// nearest to `by`.
std::optional<ShownNode> findShown(std::string_view name, std::string_view by = {});

// "640,360"
std::optional<Vec2> readPlace(std::string_view text);

// Every node on the stage, a line each: kind, class, member, tag, text, box.
std::string describeStage();
std::string describe(const Node& node);
// "store.ccbi/m_pNodeList/2/0": from the outermost scene file down, by members, or else by tags.
std::string pathOf(const Node& node);
// The same from the nearest scene file, with its text: for a person who has to find it.
std::string whereabouts(const Node& node);
