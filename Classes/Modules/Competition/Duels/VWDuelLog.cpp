#include "Classes/Modules/Competition/Duels/VWDuelLog.h"

#include "Classes/Modules/Competition/Duels/RivalCards.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWDuelLog> VWDuelLog::bindings = {
    {"m_pNodeList", &VWDuelLog::m_pNodeList},
    {"m_pNodeEmpty", &VWDuelLog::m_pNodeEmpty},
    {"onMenuClose", &VWDuelLog::exit},
};

void VWDuelLog::showOn(Node* page, std::vector<std::string> sentences) {
    const auto board = loadView<VWDuelLog>("bettle_arena_note");
    if (!board) return;
    at(board->m_pNodeEmpty).visible(sentences.empty());
    listRows(board->m_pNodeList, {.cell = {860, 96},
                                  .count = [count = sentences.size()] { return count; },
                                  .file = "bettle_arena_noteCell",
                                  .fill =
                                      [sentences](At row, int index) {
                                          RichText::inPlaceOf(row.child(0).as<Label>(), sentences[index]);
                                      }});
    board->addTo(page, {}, {.zOrder = 101});
}
