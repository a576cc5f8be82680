#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Geometry.h"
#include "engine/scene/SceneKit.h"
#include "engine/time/Action.h"

class Node;

// A scene file as it was read; what SceneFile builds trees from. For this folder and tools/scene only.

// What stands behind "name=": a text, and its numbers when it has some.
struct SceneValue {
    std::string text;
    std::array<float, 4> numbers{};
    int count = 0;

    static SceneValue read(std::string text);

    Vec2 point() const { return {numbers[0], count > 1 ? numbers[1] : numbers[0]}; }
    Vec2 pair() const { return {numbers[0], numbers[1]}; }
    Size size() const { return {numbers[0], numbers[1]}; }
    bool isYes() const { return text != "no" && text != "0"; }
    Color color() const;  // "#rrggbb"
    Vec2 side() const;    // "top,left" is 0,1; what isn't named is the middle.
};

// One of the things that a line can say of its node.
struct ScenePropertyKind {
    const char* name;
    void (*apply)(Node& node, const SceneValue& value);
    bool glides = false;  // A timeline passes through the values between.

    // They lie in the order in which they take effect. Null: no such property.
    static const ScenePropertyKind* find(std::string_view name);
};

struct SceneProperty {
    const ScenePropertyKind* kind;
    SceneValue value;
};

// How a timeline has a node at a moment.
struct SceneKey {
    std::string timeline;
    float time = 0;
    Easing easing = nullptr;  // Of the way to the next key.
    float easingParameter = 0;
    std::vector<SceneProperty> properties;
};

struct SceneLine {
    std::string kind;
    std::string member;
    std::string handler;
    int number = 0;  // Of the line in its file, from 1.
    int tag = -1;
    int z = 0;
    std::map<std::string, SceneValue> making;  // What creating the node needs.
    std::vector<SceneProperty> properties;
    std::vector<SceneKey> keys;
    std::vector<SceneLine> children;
};

struct SceneTimeline {
    std::string name;
    std::string next;
    float length = 0;
    bool starts = false;
    std::vector<std::pair<float, std::string>> calls;
};

struct ParsedScene {
    std::string name;
    SceneLine root;
    std::vector<SceneTimeline> timelines;

    // Null when the file is missing or has no root; faulty lines are logged and left out.
    static std::shared_ptr<const ParsedScene> find(std::string_view file);
    static ParsedScene read(std::string name, std::string_view text, const SceneKit& kit = {});
    static void forgetAll();
};
