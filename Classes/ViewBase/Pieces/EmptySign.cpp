/*
 * Switches a sign between its words for an empty list and those for a list that hasn't come.
 */
#include "Classes/ViewBase/Pieces/EmptySign.h"

#include "Classes/ViewBase/Toolbox.h"
#include "engine/At.h"
#include "engine/Node.h"

namespace {

enum { PictureIfEmpty, WordsIfEmpty, WordsIfLate, PictureIfLate };

void show(Node* sign, bool isVisible, bool isLate) {
    at(sign).visible(isVisible);
    for (const int part : {PictureIfEmpty, WordsIfEmpty}) at(sign, part).visible(!isLate);
    for (const int part : {PictureIfLate, WordsIfLate}) at(sign, part).visible(isLate);
}

}  // namespace

void awaitList(Node* sign) {
    if (!sign) return;
    show(sign, false, true);
    // showEmpty() hides the late words, so their own visibility, set even while the sign is
    // hidden, tells here whether the list is still awaited.
    ifStillHere(*sign, [sign] {
        const Node* late = sign->child(WordsIfLate);
        if (late && late->isVisible()) sign->setVisible(true);
    });
}

void showEmpty(Node* sign, bool isEmpty) { show(sign, isEmpty, false); }
