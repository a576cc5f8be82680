#pragma once

#include "Classes/Modules/Adventure/Drift/Task/TaskDialog.h"

// The commissions that the player holds; choosing one is its "Do".
class VWDriftTaskList : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskList> bindings;

private:
    void fill() override;

    Ref<Node> m_pNodeList;
};

// Hands in things. Rare ones are not sent from here: the flow asks first.
class VWDriftTaskItem : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskItem> bindings;

private:
    void fill() override;
    void onMenuDeliver() { m_commission.asksForRarity() ? leaveWith(Choice::Rare) : deliver(); }

    Ref<Node> m_pNodeTable;
};

// Hands in one currency, and shows what will be left.
class VWDriftTaskCurrency : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskCurrency> bindings;

private:
    void fill() override;
    void onMenuDeliver() { deliver(); }

    Ref<Sprite> m_pSpriteIcon;
    Ref<Label> m_pLabelValue, m_pLabelFrom, m_pLabelTo;
};

// Says what is missing, and leads to where things come from.
class VWDriftTaskUnsatisfied : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskUnsatisfied> bindings;

private:
    void fill() override;
    void onMenuLevel();
    void onMenuSummon();
    void onMenuFarm();

    Ref<Node> m_pNodeRequest, m_pNodeDefinite, m_pNodeRandom;
};

// An offer in words. No flow opens it: a commission is held without being accepted.
class VWDriftTaskAccept : public TaskDialog {
public:
    static const ViewBindings<VWDriftTaskAccept> bindings;

private:
    void fill() override;
    void onMenuContinue() { leaveWith(Choice::Do); }

    Ref<Label> m_pLabelNpc, m_pLabelDesc;
};
