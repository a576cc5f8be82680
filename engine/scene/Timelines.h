#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"

class Node;
struct ParsedScene;
struct SceneKey;
struct SceneLine;
struct ScenePropertyKind;
struct SceneTimeline;

// Plays a scene file's timelines on the tree that was built from it. One runs at a time.
class Timelines : public Object {
public:
    using Calls = std::map<std::string, std::function<void(Node&)>>;
    struct Actor {
        Weak<Node> node;
        const SceneLine* line;
    };

    Timelines(std::shared_ptr<const ParsedScene> scene, Node& root, std::vector<Actor> actors, Calls calls);

    bool has(std::string_view name) const { return find(name); }
    // False when there is no such timeline. `finished` runs once when it, and none after it, has ended.
    bool run(std::string_view name, std::function<void()> finished = nullptr);
    void stop();

private:
    // One property of one node, with the moments that name it.
    struct Channel {
        Weak<Node> node;
        const ScenePropertyKind* kind;
        std::vector<const SceneKey*> keys;
        int reached = -1;
    };

    const SceneTimeline* find(std::string_view name) const;
    void show(float time);

    std::shared_ptr<const ParsedScene> m_scene;
    Weak<Node> m_root;
    std::vector<Actor> m_actors;
    Calls m_calls;
    std::vector<Channel> m_channels;
    std::function<void()> m_finished;
    float m_time = 0;
};
