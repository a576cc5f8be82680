#include "Classes/Modules/Adventure/Chess/VChessStore.h"

#include "Classes/Modules/Adventure/Chess/MChess.h"
#include "Classes/ViewBase/Home.h"

const ViewBindings<VChessStore> VChessStore::bindings = {
    ExchangePage::bindings, {{"onMenuBack", &VChessStore::onMenuBack, PressSound{"higher.mp3"}}}};

void VChessStore::onEnter() {
    ExchangePage::onEnter();
    if (isFirstEntry()) open(Element::Light, MChess::timeOfStore());
}

std::vector<ExchangePage::Line> VChessStore::lines() const {
    std::vector<Line> lines;
    for (const MChess::Good& good : MChess::goods())
        lines.push_back({good.item, good.cost, good.remain,
                         [id = good.item.id](int count, ForView<> done) { MChess::buy(id, count, done); }});
    return lines;
}

void VChessStore::onMenuBack() {
    if (value()["from"].textView() == "entry" || !MChess::instance()->isAvailable()) return goHome("drift");
    const std::string board = value()["chess_id"].asText();
    board.empty() ? MChess::instance()->showView({}, nullptr) : MChess::showChess(board, false);
}
