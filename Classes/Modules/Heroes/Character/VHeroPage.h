#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class CCHierarchiesSprite;
class VWMenu;

// A page about one hero. All have the same music.
class VHeroPage : public VScene {
public:
    std::string music() const override { return Music::City; }

protected:
    void leaveHeroPage();  // When its hero has gone.
};

// A light of download/animates/, such as "stren/role_g", that plays once.
CCHierarchiesSprite* playHeroEffect(Node* parent, const std::string& path, Vec2 place = {});
// A tap on the hero leads to the choice of another, and a hint says so; or neither is there.
void offerHeroChange(Node* button, Node* hint, bool isOffered);
// The last step of the lessons that are given on these pages.
GuideStep stepBackToCity(const VWMenu& menu, Ref<Node> speech, double delay);
