#pragma once

#include <string>

#include "Classes/Modules/Adventure/Chess/ChessEvent.h"
#include "Classes/ViewBase/LoadView.h"

class UIScroll;
class Walker;

// A board with its cells and robbers and the leader on it, in a window that follows the leader.
class BoardView : public Node {
public:
    // Fills `window`; `thumbnail` gets a small copy with a mark where the leader is.
    BoardView(const std::string& board, Size window, Node* thumbnail);
    ~BoardView() override;

    int cell() const { return m_cell; }
    int end() const { return static_cast<int>(m_path.size()) - 1; }
    void walk(int cells, std::function<void()> arrived);  // As far as robbers let it.
    double react();                                       // To the present cell; gives how long that takes.
    void stamp();                                         // The present cell is done with.

private:
    void addCell(int index);
    void addRobber(int index);
    void layThumbnail(Node* holder, Size whole);
    Vec2 footOf(int index) const;
    ChessEvent eventAt(int index) const;

    std::string m_board;
    std::vector<chess::Cell> m_path;
    Ref<UIScroll> m_scroll;
    Ref<Walker> m_walker;
    Ref<Sprite> m_marker;
    std::vector<Ref<Node>> m_cells, m_robbers;  // By index.
    int m_cell = 0;
};
