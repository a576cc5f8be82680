#pragma once

#include "Classes/ViewBase/Guide.h"
#include "Classes/ViewBase/LoadView.h"

class DayStrip;
struct Task;

// The hub's page of the first week: for each day the award for logging in, which comes by mail, and a goal.
class VTodaysGoal : public View {
public:
    static Ref<VTodaysGoal> createFromCCB(int day);
    static const ViewBindings<VTodaysGoal> bindings;

    void onEnter() override;

private:
    void showDay();
    void showLoginAward(int day);
    void showGoal(int day, const Task& goal);
    void showDaysLeft(int day, const Task& goal);
    void onMenuGet();

    Ref<Node> m_pNodeDays, m_pNodeLogin, m_pNodeRewards, m_pNodeProgress, m_pNodeTaken, m_pNodeGlow;
    Ref<Sprite> m_pSpriteSeal;
    Ref<Label> m_pLabelLogin, m_pLabelCaption, m_pDesc, m_pLabelPeriod, m_pDayNum;
    Ref<UIMenuItemImage> m_pMenuItemGet;
    DayStrip* m_days = nullptr;  // Belongs to its holder.
    Guide m_guide;
};
