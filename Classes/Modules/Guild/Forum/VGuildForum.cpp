/*
 * Fills one panel for each forum topic and opens that topic's post on a press. Everything is read
 * from MGuild once, in build.
 */
#include "Classes/Modules/Guild/Forum/VGuildForum.h"

#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildForum> VGuildForum::bindings = {
    {"m_pNodeBoards", &VGuildForum::m_pNodeBoards},
    {"onMenuBack", &VGuildForum::onMenuBack, PressSound{"higher.mp3"}},
};

void VGuildForum::build() {
    enum { Title = 10, Latest, Time };
    for (int topic = 0; topic < MGuild::TopicCount; ++topic) {
        const std::string post = MGuild::postAtIndex(topic);
        // The topic is both the panel's tag and the post's index. The handler keeps its own copy
        // of the id because it runs after the loop has ended.
        const At board = at(m_pNodeBoards, topic).pressed([post] { MGuild::showPost(post); });
        board.child(Title).text(MGuild::titleOfPost(post));
        board.child(Latest).text(MGuild::lastMessageOfPost(post));
        board.child(Time).text(ServerClock::formatYearMonthDateTime(MGuild::lastTimeOfPost(post)));
    }
}
