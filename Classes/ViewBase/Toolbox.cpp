#include "Classes/ViewBase/Toolbox.h"

#include "Classes/ViewBase/VWSelector.h"
#include "engine/Director.h"

void ask(const VWConfirm::Texts& texts, VWConfirm::Answer answer) {
    if (const auto dialog = VWConfirm::createFromCCB(std::move(answer), texts))
        dialog->addTo(Director::instance().runningScene());
}

void confirm(const std::string& body, std::function<void()> yes) {
    ask({.body = body}, [yes = std::move(yes)](bool confirmed) {
        if (confirmed) yes();
    });
}

void tell(const std::string& body, std::function<void()> done) {
    if (const auto prompt = VWPrompt::createFromCCB(std::move(done), {.body = body}))
        prompt->addTo(Director::instance().runningScene());
}

void select(const std::vector<std::string>& names, int current, std::function<void(int)> chosen, Node* page) {
    const auto tell = [current, count = static_cast<int>(names.size()), chosen = std::move(chosen)](int row) {
        if (row != current && row < count) chosen(row);
    };
    if (const auto selector = VWSelector::createFromCCB({.names = names, .current = current, .chosen = tell}))
        selector->addTo(page ? page : Director::instance().runningScene());
}

void everySecond(Node& node, std::function<void()> show) {
    show();
    node.every(1, "every second", std::move(show));
}
