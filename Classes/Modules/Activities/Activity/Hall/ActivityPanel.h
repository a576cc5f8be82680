#pragma once

#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/View.h"
#include "Classes/Widgets/Awards/ClaimRow.h"

// The right side of the hall, below its heading: 900 × 430. One is made for each activity that is picked, and
// is shown it anew whenever it may have changed.
class ActivityPanel : public View {
public:
    enum Form { Rows, Single, Bands, RechargeDays, Summons, Offers, Ranking };

    static Form formOf(const Activity& activity);
    static Ref<ActivityPanel> create(Form form);
    static std::string emblemOf(const Activity& activity, bool isLarge = false);

    void show(const Activity& activity);

protected:
    virtual void refresh() = 0;
    const Activity& activity() const { return m_activity; }
    // Asks first where points would be wasted.
    void claim(int step = MActivity::NoStep);
    // The cells of the first step's award, in a row.
    void showAward(Node* row) const;

private:
    Activity m_activity;
};
