#pragma once

#include <functional>
#include <string>

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "engine/At.h"
#include "engine/Node.h"

// The right half of the stage list: a scene's landscape with a road through eight places, on which its stages
// stand. It shows what it is told, and leaves to the page what a tap on a stage does.
class StageMap {
public:
    struct Nodes {
        Ref<Node> landscape, places, slots;
    };
    struct Showing {
        std::string scene;
        bool isMarking = false;  // Somebody sent the player here: `marked` blinks in place of the new stages.
        std::string marked;
    };

    void setUp(Nodes nodes, std::function<void(const std::string& stage)> tapped);
    // Without stages while the player's level is too low for the scene.
    void showStages(const Showing& showing);
    void showLimitStages(const Showing& showing);
    void showEmpty(const std::string& scene);
    bool isEmpty() const;
    Node* buttonOf(const std::string& stage) const;  // Null when it isn't on the map.

    // Lights up one place of a map; the compass has a place of its own.
    static constexpr int CompassPlace = 100;
    static void decorate(Node* holder, int place);

private:
    // None for a position beyond the map's.
    At put(const MLevel::Stage& stage, const char* file);
    void reveal(int opacity);

    Nodes m_nodes;
    std::function<void(const std::string&)> m_tapped;
};
