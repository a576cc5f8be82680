#include "Classes/ViewBase/Toolbox.h"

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
