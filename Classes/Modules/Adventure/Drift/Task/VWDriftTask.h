#pragma once

#include "Classes/Modules/Adventure/Drift/Task/TaskDialog.h"

// Leads through the dialogs of commissions, one at a time, and shows nothing itself. It begins with the card
// of one, or without an id with the list, to which it then returns. Its parent reads in its result
// "notification" when the inbox has opened there.
class VWDriftTask : public VWidget {
public:
    static Ref<VWDriftTask> create(const std::string& id) { return make<VWDriftTask>(id); }
    explicit VWDriftTask(const std::string& id) : m_id(id), m_hasList(id.empty()) {}

    void onEnter() override;

private:
    using Choice = TaskDialog::Choice;

    template <class Dialog>
    void open(const char* file, void (VWDriftTask::*then)(Choice));
    void showList();
    void showSummary();
    void afterList(Choice choice);
    void afterSummary(Choice choice);
    void afterDelivery(Choice choice);
    void afterShortfall(Choice) { showList(); }
    void askToAbandon();

    std::string m_id;
    bool m_hasList;
};
