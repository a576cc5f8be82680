/*
 * Shows an order as a modal sheet with two buttons and passes on the choice. A button only notes
 * the choice and starts the exit; the answer is given once the sheet has left, from what was
 * noted.
 */
#include "tools/workbench/StoreSheet.h"

#include "Classes/Modules/Shop/PayMentVip/TopUpOffer.h"
#include "engine/At.h"
#include "engine/Director.h"
#include "engine/scene/SceneFile.h"

namespace {
constexpr int AboveTheGame = 20000;
// These have to match the tags of the nodes in the scene "test_store".
enum SheetTag { SheetProduct = 1, SheetPrice, SheetButtons, SheetPicture };
}  // namespace

StoreSheet::StoreSheet() : VWidget(modalDialog(-AboveTheGame)) {}

void StoreSheet::show(const JsonValue& order, std::function<void(bool pays)> answer) {
    const Ref<Node> content = SceneFile::load("test_store");
    // Without the scene nobody can be asked, so the purchase counts as declined and the caller
    // still gets its answer.
    if (!content) return answer(false);
    const Ref<StoreSheet> sheet = make<StoreSheet>();
    // The handlers take a plain pointer, since they belong to the sheet and its children: a Ref in
    // them would keep the sheet alive.
    StoreSheet* const self = sheet.get();
    const At frame = at(content, 0);
    frame.child(SheetProduct).text(order[order.has("prodName") ? "prodName" : "prodId"].asText());
    frame.child(SheetPrice).text("¥ " + order["rmb"].asText());
    for (const TopUpOffer& offer : TopUpOffer::onOffer())
        if (offer.id == order["prodId"].textView()) frame.child(SheetPicture).picture(offer.picture);
    // Button 1 pays, button 0 declines.
    for (const int button : {0, 1})
        frame.child(SheetButtons, button).pressed([=] { self->choose(button == 1); });
    sheet->addChild(content);
    // m_pays starts as false, so a sheet that leaves without a choice declines.
    sheet->tellWhenLeft([self, answer] { answer(self->m_pays); });
    sheet->addTo(Director::instance().overlay(), JSON_NULL, {.zOrder = AboveTheGame});
}

void StoreSheet::choose(bool pays) {
    // While the sheet is leaving, further presses are ignored and the first choice stands.
    if (isLeaving()) return;
    m_pays = pays;
    exit();
}
