/*
 * Keeps a scrolling list of rows in step with the sorted thread ids that MGuild holds for one
 * post. Pulling either end asks for a further page, and catchUp() then adds only what lies outside
 * the ids already shown, which m_rows remembers with their nodes.
 */
#include "Classes/Modules/Guild/Shared/ThreadList.h"

#include <set>

#include "Classes/Modules/Guild/MGuild.h"
#include "engine/Sprite.h"
#include "engine/scene/SceneFile.h"

Ref<ThreadList> ThreadList::addTo(Node* holder, std::string rowFile, Fill fill) {
    const auto list = make<ThreadList>(holder ? holder->size() : Size{}, std::move(rowFile), std::move(fill));
    list->setScrollBar(NineSlice::create("ui/common/tdt.png"), 0);
    list->UIChat::addTo(holder);
    return list;
}

ThreadList::ThreadList(Size size, std::string rowFile, Fill fill)
    : UIChat(size, {.top = [this] { return pull(true); }, .bottom = [this] { return pull(false); }}),
      m_rowFile(std::move(rowFile)),
      m_fill(std::move(fill)) {}

void ThreadList::showPost(std::string post) {
    m_post = std::move(post);
    m_rows.clear();
    // The rows and their record go together; with m_rows empty, catchUp() starts from nothing.
    clean();
    catchUp();
}

void ThreadList::catchUp() {
    const std::set<std::string>& threads = MGuild::threadsOfPost(m_post);
    // Both bounds are taken before rowOf() adds to m_rows. With 5 and 6 shown out of 3 to 7, 4 and
    // 3 go to the back and 7 to the front. With nothing shown, all count as older and are added
    // from the highest id down.
    const auto shown = m_rows.empty() ? threads.end() : threads.lower_bound(m_rows.begin()->first);
    const auto newer = m_rows.empty() ? threads.end() : threads.upper_bound(m_rows.rbegin()->first);
    for (auto older = std::make_reverse_iterator(shown); older != threads.rend(); ++older)
        push_back(rowOf(*older));
    for (auto thread = newer; thread != threads.end(); ++thread) push_front(rowOf(*thread));
}

void ThreadList::refill(const std::string& thread) {
    if (const auto row = m_rows.find(thread); row != m_rows.end() && row->second)
        m_fill(at(row->second), thread);
}

bool ThreadList::pull(bool isTop) {
    MGuild::getThread(m_post, isTop ? MGuild::Page::Newer : MGuild::Page::Older,
                      {this, [](ThreadList& list) {
                           // Both ends are released, whichever was pulled.
                           list.catchUp();
                           list.finishRefreshingTop();
                           list.finishRefreshingBottom();
                       }});
    return true;
}

Ref<Node> ThreadList::rowOf(const std::string& thread) {
    // A row file that fails to load still gives an empty node to fill and add.
    const Ref<Node> loaded = SceneFile::load(m_rowFile), row = loaded ? loaded : make<Node>();
    m_rows[thread] = row.get();
    m_fill(at(row), thread);
    return row;
}
