#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/At.h"
#include "libs/UI/scrolling/UIChat.h"

// The messages of one board, or the log, the newest on top. Pulled beyond an end it asks for more; what has
// come joins at the ends, and the rows between are left alone.
class ThreadList : public UIChat {
public:
    using Fill = std::function<void(At row, const std::string& thread)>;
    // As large as its holder.
    static Ref<ThreadList> addTo(Node* holder, std::string rowFile, Fill fill);
    ThreadList(Size size, std::string rowFile, Fill fill);

    void showPost(std::string post);  // Anew, from the top.
    void catchUp();
    void refill(const std::string& thread);
    const std::string& post() const { return m_post; }

private:
    bool pull(bool isTop);
    Ref<Node> rowOf(const std::string& thread);

    std::string m_rowFile, m_post;
    Fill m_fill;
    std::map<std::string, Weak<Node>> m_rows;
};
