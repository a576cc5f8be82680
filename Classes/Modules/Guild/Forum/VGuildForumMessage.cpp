/*
 * Fills a table with the latest threads, each row naming its board, author and age and leading to
 * its post. The ids are held in m_messages, which both table callbacks read, so row count and row
 * content come from the same list.
 */
#include "Classes/Modules/Guild/Forum/VGuildForumMessage.h"

#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildForumMessage> VGuildForumMessage::bindings = {
    {"m_pNodeTable", &VGuildForumMessage::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildForumMessage::m_pNodeEmpty},
    {"onMenuBack", &VGuildForumMessage::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuForum", &VGuildForumMessage::onMenuForum},
};

void VGuildForumMessage::build() {
    // Has to come before the table is added, since its callbacks read this member.
    m_messages = MGuild::latestMessages();
    at(m_pNodeEmpty).visible(m_messages.empty());
    addGuildList(m_pNodeTable,
                 {"guild_forum_message_cell", 112, [this] { return std::ssize(m_messages); },
                  [this](At row, int i) {
                      enum { Board, Author, Age, Content, Open };
                      // Only thread is a reference into m_messages; post is a string of its own,
                      // which the press handler below copies.
                      const std::string &thread = m_messages[i], post = MGuild::postOfThread(thread);
                      row.child(Board).text(MGuild::titleOfPost(post));
                      row.child(Author).text(OtherPlayers::nameOfUID(MGuild::authorOfThread(thread)));
                      row.child(Age).text(textOfAge(MGuild::timeOfThread(thread)));
                      row.child(Content).text(MGuild::contentOfThread(thread));
                      row.child(Open).pressed([post] { MGuild::showPost(post); });
                  }});
}

void VGuildForumMessage::onMenuForum() { MGuild::showMessage(false); }
