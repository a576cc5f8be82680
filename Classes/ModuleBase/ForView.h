#pragma once

#include <functional>
#include <utility>

#include "engine/Node.h"

// What a page wants done when an answer has come. The page is held weakly: once it has gone, that is,
// was replaced, popped or removed, nothing is done. A manager takes one beside its arguments:
//     void MStore::buy(const std::string& id, int count, ForView<> done);
// and the page writes
//     MStore::instance()->buy(id, 1, {this, [](VStore& page) { page.refresh(); }});
// With ForView<int> the manager has a number to tell. Also serves wherever a plain function is wanted.
template <class... Arguments>
class ForView {
public:
    ForView() = default;
    template <class Page, class Function>
    ForView(Page* page, Function function)
        : m_view(page),
          m_function([function = std::move(function)](Node& view, const Arguments&... arguments) {
              function(static_cast<Page&>(view), arguments...);
          }) {}

    // No view was given: nobody waits. Not the same as one that has gone.
    bool isEmpty() const { return !m_function; }
    bool isGone() const { return !isEmpty() && (!m_view || m_view->isGone()); }

    void operator()(const Arguments&... arguments) const {
        if (isEmpty() || isGone()) return;
        const Ref<Node> keep(m_view);
        m_function(*keep, arguments...);
    }

private:
    Weak<Node> m_view;
    std::function<void(Node&, const Arguments&...)> m_function;
};
