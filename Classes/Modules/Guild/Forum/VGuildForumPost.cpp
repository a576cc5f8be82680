/*
 * Runs one board's page: its threads, the tabs to other boards, and writing, marking and deleting
 * messages. build sets up the tabs, the edit box and the list, then calls initPost, as each change
 * of tab does later. The list itself remembers which post is shown, so publishing, deleting and
 * the empty sign ask m_list for it. Answers from MGuild come back to the list or the page, which
 * then catches up, refills one row or shows the post again.
 */
#include "Classes/Modules/Guild/Forum/VGuildForumPost.h"

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Age.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Player/PlayerData/OtherPlayers.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Tabs.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Players/PlayerRow.h"
#include "engine/scene/Bindings.h"

namespace {

constexpr int LongestGuildMessage = 50;
// Indexed by MGuild::topicOfPost, so a new topic needs its picture here, at the same position.
constexpr const char* PicturesOfTopics[] = {"ui/guild/board_natter.png", "ui/guild/board_fight.png",
                                            "ui/guild/board_sign.png"};

}  // namespace

const ViewBindings<VGuildForumPost> VGuildForumPost::bindings = {
    {"m_pLabelTitle", &VGuildForumPost::m_pLabelTitle},
    {"m_pNodeTabs", &VGuildForumPost::m_pNodeTabs},
    {"m_pSpriteTopic", &VGuildForumPost::m_pSpriteTopic},
    {"m_pLabelDesc", &VGuildForumPost::m_pLabelDesc},
    {"m_pEditBox", &VGuildForumPost::m_pEditBox},
    {"m_pLabelCount", &VGuildForumPost::m_pLabelCount},
    {"m_pNodeTable", &VGuildForumPost::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildForumPost::m_pNodeEmpty},
    {"onMenuBack", &VGuildForumPost::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuPublish", &VGuildForumPost::onMenuPublish},
};

void VGuildForumPost::build() {
    const std::string post = value()["post"].asText();
    // A tab's index is the index of its topic, which is why the names below are added in the order
    // of postAtIndex. The chosen callback ends in initPost, which uses m_list, so the list must
    // exist before a tab is pressed.
    Tabs::Form tabs{.step = {0, -78}, .current = MGuild::topicOfPost(post), .chosen = [this](int tab) {
                        initPost(MGuild::postAtIndex(tab));
                    }};
    for (int topic = 0; topic < MGuild::TopicCount; ++topic)
        tabs.names.push_back(MGuild::titleOfPost(MGuild::postAtIndex(topic)));
    m_pNodeTabs->addChild(Tabs::create(std::move(tabs)));
    m_pEditBox->setEvents({.changed = [this] { showRoomLeft(); }});
    m_list = ThreadList::addTo(m_pNodeTable, "guild_forum_post_cell",
                               [this](At row, const std::string& thread) { fill(row, thread); });
    initPost(post);
    // initPost hides the empty sign while nothing is known yet; this decides about it again
    // whenever the model changes, for the post the list shows at that moment.
    followModel([this] { showEmpty(m_pNodeEmpty, MGuild::threadsOfPost(m_list->post()).empty()); });
}

void VGuildForumPost::initPost(const std::string& post) {
    at(m_pLabelTitle).text(MGuild::titleOfPost(post));
    at(m_pLabelDesc).text(MGuild::descOfPost(post));
    at(m_pSpriteTopic).picture(PicturesOfTopics[MGuild::topicOfPost(post)]);
    m_list->showPost(post);
    showEmpty(m_pNodeEmpty, false);
    // Threads that are already there are shown at once and no request is made. Only an empty list
    // puts up the waiting sign and asks.
    if (m_list->size() > 0) return;
    awaitList(m_pNodeEmpty);
    // The id is copied into the callback, because the caller's reference may be gone when it runs.
    askUntilAnswered(*this, [this, post] {
        MGuild::getThread(post, MGuild::Page::Latest,
                          {m_list.get(), [](ThreadList& list) { list.catchUp(); }});
    });
}

void VGuildForumPost::showRoomLeft() {
    // Counts down from the limit: with 12 characters typed the label shows 38.
    at(m_pLabelCount).text(LongestGuildMessage - MTool::calcCharCount(m_pEditBox->text()));
}

void VGuildForumPost::fill(At row, const std::string& thread) {
    // Tags of the cell's children; the gaps are deliberate, giving Buttons 4 after Content 3. The
    // next two enums number the children inside Heading and inside Buttons.
    enum { Heading = 1, Content = 3, Buttons, Head = 6 };
    enum { Author, Age, Essence };
    enum { Mark, Delete };
    const std::string uid = MGuild::authorOfThread(thread);
    const bool isEssence = MGuild::essenceOfThread(thread);
    showPlayer(row.child(Head), {.uid = uid,
                                 .leader = OtherPlayers::leaderOfUID(uid),
                                 .leaderLevel = OtherPlayers::leaderLvOfUID(uid)});
    row.child(Heading, Author).text(OtherPlayers::nameOfUID(uid));
    row.child(Heading, Age).text(textOfAge(MGuild::timeOfThread(thread)));
    row.child(Heading, Essence).visible(isEssence);
    row.child(Content).text(MGuild::contentOfThread(thread));
    row.child(Buttons, Mark, 0).text(MLanguage::getString(isEssence ? "取消" : "加精"));
    // The handler sets the opposite of the state the row had when it was filled. Refilling the row
    // on the answer renews both the caption and that remembered state, so the next press turns it
    // back.
    row.child(Buttons, Mark).visible(MGuild::isOfficer()).pressed([=, this] {
        MGuild::setEssence(thread, !isEssence,
                           {m_list.get(), [thread](ThreadList& list) { list.refill(thread); }});
    });
    row.child(Buttons, Delete).visible(MGuild::mayDeleteThread(thread)).pressed([=, this] {
        // The post is asked of the list when the answer arrives, so a change of board in the
        // meantime isn't undone by the redraw.
        const ForView<> deleted{m_list.get(), [](ThreadList& list) { list.showPost(list.post()); }};
        confirm("是否删除这条留言？", [=] { MGuild::deleteThread(thread, deleted); });
    });
}

void VGuildForumPost::onMenuPublish() {
    if (m_pEditBox->text().empty()) return toast("内容不能为空");
    // The text is cleared only in the answer, so it stays in the box until then. The counter is
    // then brought up to date, and the list fetches the new message and scrolls up to it.
    MGuild::newThread(m_list->post(), m_pEditBox->text(), {this, [](VGuildForumPost& page) {
                                                               page.m_pEditBox->setText("");
                                                               page.showRoomLeft();
                                                               page.m_list->catchUp();
                                                               page.m_list->scrollToTop(true);
                                                           }});
}

void VGuildForumPost::onMenuBack() { MGuild::showMessage(false); }
