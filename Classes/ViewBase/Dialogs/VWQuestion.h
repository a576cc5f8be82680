#pragma once

#include "Classes/ViewBase/VWidget.h"

// A dialog with a button for yes and one for no. The answer comes once, when the dialog has gone; one that
// goes because its page did has not been agreed to.
class VWQuestion : public VWidget {
public:
    using Answer = std::function<void(bool agreed)>;

protected:
    using VWidget::VWidget;

    void setAnswer(Answer answer) {
        tellWhenLeft([this, answer = std::move(answer)] {
            if (answer) answer(m_agreed);
        });
    }
    void onMenuYes() { leave(true); }
    void onMenuNo() { leave(false); }

private:
    void leave(bool agreed) {
        if (isLeaving()) return;
        m_agreed = agreed;
        exit();
    }

    bool m_agreed = false;
};
