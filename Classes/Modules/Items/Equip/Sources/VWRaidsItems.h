#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/WayBack.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// Where an item can be had.
struct ItemSources {
    std::vector<std::string> stages;  // The open ones, then the first that is not.
    std::string text;                 // Of an item that no stage drops.

    static ItemSources of(const std::string& itemId);
};

// Lists the sources of {"itemId"}. What made way for it comes back when it closes, or the stage's dialog or
// the sweep that follow it.
class VWRaidsItems : public VWidget {
public:
    // On `page`, or else over the running one.
    static void showFor(const std::string& itemId, const WayBack& back = {}, Node* page = nullptr);

    void onEnter() override;

    explicit VWRaidsItems(WayBack back = {}) : VWidget(modalDialog()), m_back(std::move(back)) {}
    static const ViewBindings<VWRaidsItems> bindings;

private:
    void fill(At row, const std::string& stage);
    void gotoDrop(const std::string& stage);
    void onMenuClose();

    WayBack m_back;
    Ref<Sprite> m_pNodeSprite;
    Ref<Label> m_pLableName, m_pLabelNums, m_pLabelDesc;
    Ref<Node> m_pNodeTable;
};

// What {"stageId"} drops, with the way there and its sweeps.
class VWRaidsItemsDrop : public VWidget {
public:
    static Ref<VWRaidsItemsDrop> createFromCCB(const WayBack& back = {}) {
        return loadView<VWRaidsItemsDrop>("equipment_hq_tc2", back);
    }

    void onEnter() override;

    explicit VWRaidsItemsDrop(WayBack back = {}) : VWidget(modalDialog()), m_back(std::move(back)) {}
    static const ViewBindings<VWRaidsItemsDrop> bindings;

private:
    std::string stage() const { return value()["stageId"].asText(); }
    void showDrops();
    void sweep(int times);
    void onMenuGoto();
    void onMenuSDOne() { sweep(1); }
    void onMenuSDTen() { sweep(10); }
    void onMenuClose();

    WayBack m_back;
    Ref<Label> m_pLabelName;
    Ref<Node> m_pNodeTable;
    Ref<UIMenuItemImage> m_pMenuItemSDOne, m_pMenuItemSDTen;
};
