#pragma once

#include "Classes/Modules/Activities/Activity/MAnnounce.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// The board: a list of announcements, which gives way to the text of the one that is tapped.
class VWAnnounce : public VWidget {
public:
    // `opensFirst`: on the text of the first.
    static Ref<VWAnnounce> createFromCCB(bool opensFirst = false);
    VWAnnounce() : VWidget(modalDialog()) {}
    static const ViewBindings<VWAnnounce> bindings;

    void onEnter() override;

private:
    void showList(const std::vector<MAnnounce::Announcement>& board);
    void gotoDesc(const MAnnounce::Announcement& announcement);
    void onMenuLast();

    Ref<Node> m_pNodeTable, m_pNodeClip, m_pNodeHeading, m_pNodeText, m_pNodeEmpty;
    bool m_opensFirst = false;
};
