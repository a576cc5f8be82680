/*
 * Keeps the dialog for feeding one spirit, named by m_key, with its choice of materials held in
 * the slot cells and no list beside them that could differ.
 */
#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Heroes/Goblin/Raise/VWGoblinFeedCell.h"
#include "Classes/ViewBase/VWidget.h"

// Feeds a spirit with what lies in two slots, and tells beforehand what it will gain.
class VWGoblinFeed : public VWidget {
public:
    static Ref<VWGoblinFeed> createFromCCB(const std::string& key);
    VWGoblinFeed() : VWidget(heard(modalDialog())) {}

    void onEnter() override;

    static const ViewBindings<VWGoblinFeed> bindings;

private:
    GoblinMaterials materials() const;
    void fillSlots(GoblinMaterials materials);
    void choose(const GoblinMaterials& materials);
    void selectMaterials();
    void followBag();
    void updateAdd();
    void feed();
    void showMeal();
    void onMenuAuto();
    void onMenuFeed();

    Ref<Sprite> m_pNodeGoblin;
    Ref<Label> m_pLabelLevelFrom, m_pLabelLevelTo, m_pLabelExpAdd, m_pLabelSkillAdd, m_pLabelSkillMax;
    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemAuto;

    std::string m_key;
    // Rebuilt as a whole by fillSlots(), with cells for empty slots too, so its size does not tell
    // how many materials were chosen.
    std::vector<Ref<VWGoblinFeedCell>> m_slots;
};
