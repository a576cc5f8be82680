#pragma once

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Adventure/Drift/Commission.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"

// What the dialogs of commissions share: each is about the "task" of its parameters, and ends with a choice.
class TaskDialog : public VWidget {
public:
    enum class Choice { Closed, Do, Abandon, Delivered, Rare };

    void whenLeft(ForView<Choice, std::string> tell);  // Also hears which commission it was about.
    void onEnter() override;

protected:
    TaskDialog();

    virtual void fill() = 0;
    void leaveWith(Choice choice);
    void deliver();
    // As cells in a row that scrolls when it is too long, in place of what the holder had.
    static void listIn(Node* holder, std::vector<Element> elements, bool showsOwned = false);

    Commission m_commission;

private:
    Choice m_choice = Choice::Closed;
};
