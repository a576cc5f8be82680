/*
 * Sets up two list choices, one for joining and one for the request, and ties each to a button
 * that asks again when pressed. The caption is also written while binding, so a choice made
 * afterwards by choose() would not show.
 */
#include "Classes/Modules/Guild/Shared/CharterChoices.h"

#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"

namespace {

// Needs at least one value, since the first is the initial choice: AnyJoin for a search, Direct
// for a guild.
ListChoice::Form joinFormOf(const std::vector<int>& joins) {
    return {.names = namesOf(joins, MGuild::nameOfJoin), .values = joins, .initial = joins[0]};
}

// The handlers keep a reference to the choice, which must outlive the button's presses.
void bindChoice(Node& dialog, At button, ListChoice& choice) {
    const auto show = [button, &choice] { button.child(0).text(choice.name()); };
    button.pressed("slide.mp3", [&dialog, &choice, show] { choice.ask(dialog, show); });
    show();
}

}  // namespace

CharterChoices::CharterChoices(Use use)
    : m_join(use == ForSearch ? joinFormOf({MGuild::AnyJoin, MGuild::Direct})
                              : joinFormOf({MGuild::Direct, MGuild::ByApproval})),
      m_request({.names = namesOf(MGuild::Senior + 1, MGuild::nameOfRequest)}) {}

void CharterChoices::bind(Node& dialog, At joinButton, At requestButton) {
    bindChoice(dialog, joinButton, m_join);
    bindChoice(dialog, requestButton, m_request);
}

void CharterChoices::choose(int join, int request) {
    m_join.chooseForNow(join);
    m_request.chooseForNow(request);
}
