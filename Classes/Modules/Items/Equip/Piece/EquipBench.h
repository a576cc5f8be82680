#pragma once

#include <string>

#include "Classes/ViewBase/VScene.h"

// A page on which one piece is worked on. It leads back to a chooser or a hero's page, if it was given that
// way, or else to the piece's details. A chooser that is opened from here is handed the way, and hands it
// back.
class EquipBench : public VScene {
public:
    std::string music() const override { return Music::City; }

protected:
    void leaveFor(const std::string& key);
};
