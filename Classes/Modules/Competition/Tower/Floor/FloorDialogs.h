#pragma once

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// A dialog about one floor of the tower, over the running page.
class FloorDialog : public VWidget {
protected:
    FloorDialog() : VWidget(modalDialog()) {}

    template <class Dialog>
    static void open(const char* file, int floor) {
        const Ref<Dialog> dialog = loadView<Dialog>(file);
        if (!dialog) return;
        dialog->m_floor = floor;
        dialog->show();
    }
    void showTowerLineup();

    int m_floor = 0;
};

// The guardian who bars a floor: what is known of it, and what beating it yields.
class VWTowerChallengeBoss : public FloorDialog {
public:
    static void showFor(int floor) { open<VWTowerChallengeBoss>("tower_boss", floor); }
    static const ViewBindings<VWTowerChallengeBoss> bindings;

    void onEnter() override;

private:
    void onMenuStart();
    void onMenuFormation();

    Ref<Node> m_pNodeProperties, m_pNodeAwards, m_pMenuItemStart;
    Ref<Sprite> m_pSpriteBoss;
    Ref<Label> m_pLabelFloor, m_pLabelName;
};

// The rule of a floor's lord, before a challenge or a robbery.
class VWTowerChallengebox : public FloorDialog {
public:
    static void showFor(int floor) { open<VWTowerChallengebox>("tower_challengebox", floor); }
    static const ViewBindings<VWTowerChallengebox> bindings;

    void onEnter() override;

private:
    void onMenuChallenge();

    Ref<Node> m_pNodeRule, m_pNodeLord;
};

// What has piled up on a floor tonight.
class VWTowerLayerReward : public FloorDialog {
public:
    static void showFor(int floor) { open<VWTowerLayerReward>("tower_award", floor); }
    static const ViewBindings<VWTowerLayerReward> bindings;

    void onEnter() override;

private:
    void onMenuChallenge();

    Ref<Node> m_pNodeAward;
};
