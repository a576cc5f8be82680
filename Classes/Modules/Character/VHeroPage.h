#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class CCHierarchiesSprite;

// A page about one hero. All have the same music.
class VHeroPage : public VScene {
public:
    void onEnterFinished() override;
};

// A light of download/animates/, such as "stren/role_g", that plays once.
CCHierarchiesSprite* playHeroEffect(Node* parent, const std::string& path, Vec2 place = {});
// The breathing light around a page's main button.
void addButtonGlow(Node* button, const std::string& front, const std::string& back);
