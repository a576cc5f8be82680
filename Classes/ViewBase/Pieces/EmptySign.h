#pragma once

class Node;

// What stands where a list will be: an `empty` of the scene file, with the words for a list without rows. It
// has its own for one that hasn't come.
//     awaitList(m_pNodeEmpty);                 // As the page asks for it,
//     showEmpty(m_pNodeEmpty, rows.empty());   // and once it is there.

// Nothing is seen while the answer is on its way. When all requests have ended and their prompts are closed,
// and it still hasn't come, the sign says so.
void awaitList(Node* sign);
void showEmpty(Node* sign, bool isEmpty);
