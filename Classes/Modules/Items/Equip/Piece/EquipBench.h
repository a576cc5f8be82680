#pragma once

#include <string>

#include "Classes/ViewBase/VScene.h"

// A page on which one piece is worked on. Its parameters name the piece, "equip", and where the player came
// from: a chooser of the feature page ("from"), a hero ("sceneType": "quick", "hero"), or else the piece's
// details. A chooser that is opened from here is given them and hands them back.
class EquipBench : public VScene {
public:
    std::string music() const override { return Music::City; }

protected:
    void leaveFor(const std::string& key);
};
