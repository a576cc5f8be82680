#pragma once

#include <functional>
#include <string>

#include "engine/Node.h"
#include "engine/draw/Canvas.h"

class CCHierarchiesSprite;

// A light, a burst, a glowing button: an animation that is put somewhere and plays by itself.
struct EffectAnimation {
    std::string folder;  // "download/animates/button/"
    std::string name;    // Of its files, without an ending.
    Vec2 place;
    std::string animation = "run";
    Blend blend;
    double speed = 1;
    double pause = 0;  // Seconds of rest after each round.
    bool loops = false;
    std::function<void()> then;  // Once it was played and has left.
    int z = 0;
    int tag = Node::NoTag;
};

// An effect that adds its light, by the path of its files: "download/animates/stren/role_g".
EffectAnimation lightAt(const std::string& path, Vec2 place, int z);

// playEffect(page, {.folder = "download/animates/drift/", .name = "sudu", .place = {640, 360}, .loops =
// true}); Without `loops` it leaves when it has played. What it gives belongs to the parent, and may be null;
// then `then` is called all the same.
CCHierarchiesSprite* playEffect(Node* parent, EffectAnimation effect);
