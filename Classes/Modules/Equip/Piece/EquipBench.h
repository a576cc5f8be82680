#pragma once

#include <string>

#include "Classes/ViewBase/VScene.h"

// A page on which one piece is worked on. Its parameters name the piece, "equip", and where the player came
// from: a chooser of the feature page ("from"), a hero ("sceneType": "quick", "hero"), or else the piece's
// details.
class EquipBench : public VScene {
public:
    void onEnterFinished() override;

protected:
    // What a chooser is given, so that the way back leads through it again.
    JsonValue chooserParameters() const;
    void leaveFor(const std::string& key);
};
