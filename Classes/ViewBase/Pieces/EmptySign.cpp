#include "Classes/ViewBase/Pieces/EmptySign.h"

#include "Classes/ViewBase/Toolbox.h"
#include "engine/At.h"
#include "engine/Node.h"

namespace {

enum { Picture, WordsIfEmpty, WordsIfLate };

void show(Node* sign, bool isVisible, int words) {
    at(sign).visible(isVisible);
    at(sign, WordsIfEmpty).visible(words == WordsIfEmpty);
    at(sign, WordsIfLate).visible(words == WordsIfLate);
}

}  // namespace

void awaitList(Node* sign) {
    if (!sign) return;
    show(sign, false, WordsIfLate);
    ifStillHere(*sign, [sign] {
        const Node* late = sign->child(WordsIfLate);
        if (late && late->isVisible()) sign->setVisible(true);
    });
}

void showEmpty(Node* sign, bool isEmpty) { show(sign, isEmpty, WordsIfEmpty); }
