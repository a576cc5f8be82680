/*
 * Draws one award with its words and whatever its state calls for: a claim button, a way onward, a
 * seal or a short text. show() keeps a copy of the claim, which the two button handlers use later.
 * A press on claim passes along a callback from gainOf(), which can show the award when the answer
 * comes, without needing the row.
 */
#include "Classes/Widgets/Awards/ClaimRow.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "Classes/Widgets/Awards/VWGain.h"
#include "engine/Director.h"

// The award is copied into the callback, since the row may show another one by the time of the
// answer.
ForView<> gainOf(const JsonValue& award) {
    return {Director::instance().runningScene(), [award](Node& page) {
                if (const Ref<VWGain> gain = VWGain::createFromCCB(VWGain::Award)) gain->addTo(&page, award);
            }};
}

const ViewBindings<ClaimRow> ClaimRow::bindings = {
    {"m_pPlate", &ClaimRow::m_pPlate},
    {"m_pNodeAwards", &ClaimRow::m_pNodeAwards},
    {"m_pNodeRight", &ClaimRow::m_pNodeRight},
    {"m_pSeal", &ClaimRow::m_pSeal},
    {"m_pLabelCaption", &ClaimRow::m_pLabelCaption},
    {"m_pLabelNote", &ClaimRow::m_pLabelNote},
    {"m_pLabelState", &ClaimRow::m_pLabelState},
    {"m_pMenuItemClaim", &ClaimRow::m_pMenuItemClaim},
    {"m_pMenuItemGo", &ClaimRow::m_pMenuItemGo},
    {"onMenuClaim", &ClaimRow::onMenuClaim},
    {"onMenuGo", &ClaimRow::onMenuGo},
};

Ref<ClaimRow> ClaimRow::create(float width) {
    const Ref<ClaimRow> row = loadView<ClaimRow>("claim_row");
    // Gives null if the file fails to load, and the row in its own size if it has no plate to
    // stretch.
    if (!row || !row->m_pPlate) return row;
    row->setSize({width, Height});
    row->m_pPlate->setSize({width, row->m_pPlate->size().height});
    // What hangs on this node is placed from the right edge, so moving it fits the row to any
    // width.
    at(row->m_pNodeRight).place({width, 0});
    return row;
}

// Rows are filled again with other claims, so each part is set to shown or hidden every time.
void ClaimRow::show(Claim claim) {
    m_claim = std::move(claim);
    const Claim::State state = m_claim.state;
    // An unreached claim shows the button onward if it has somewhere to go, and otherwise its
    // `notYet` words.
    const bool leadsOn = state == Claim::NotYet && m_claim.go;
    at(m_pLabelCaption).visible(!m_claim.caption.empty()).text(MLanguage::getString(m_claim.caption));
    at(m_pLabelNote).visible(!m_claim.note.empty()).text(MLanguage::getString(m_claim.note));
    at(m_pMenuItemClaim).visible(state == Claim::Due);
    at(m_pMenuItemGo).visible(leadsOn);
    at(m_pSeal).visible(state == Claim::Claimed);
    at(m_pLabelState)
        .visible(state == Claim::Over || (state == Claim::NotYet && !leadsOn))
        .text(MLanguage::getString(state == Claim::Over ? "已结束" : m_claim.notYet));
    showAwards();
}

void ClaimRow::showAwards() {
    constexpr float Scale = 0.84f, Step = 140 * Scale, ButtonRoom = 180;
    constexpr Vec2 First{-73 * (1 - Scale), -70};  // It begins where the node does, on its height.
    if (!m_pNodeAwards) return;
    // Only a claim without a state to show needs no place for a button or seal, and its awards may
    // run on to 12 from the edge.
    const float right = size().width - (m_claim.state == Claim::None ? 12 : ButtonRoom);
    const std::vector<Element> awards = Element::elementsOfData(m_claim.award);
    // One award takes 140 × 0.84 = 117.6. In a room of 700, five need 588 and start at the node;
    // six need 705.6 and start 10 further right.
    const float room = right - m_pNodeAwards->position().x;
    // The counts of small ones reach out towards the words.
    const float gap = Step * static_cast<float>(awards.size()) > room ? 10 : 0;
    // Clears the cells of the claim shown before, which would otherwise stay beneath the new ones.
    m_pNodeAwards->removeAllChildren();
    m_pNodeAwards->setSize({room, 0});
    addCells(m_pNodeAwards, awards, {.first = First + Vec2{gap, 0}, .step = Step, .scale = Scale});
}

void ClaimRow::onMenuClaim() {
    const Claim claim = m_claim;  // It may fill this row anew, and the row may be gone by the answer.
    // gainOf() runs at the press, so the award will appear over the page that was running then.
    if (claim.claim) claim.claim(gainOf(claim.award));
}

void ClaimRow::onMenuGo() {
    // Called through a copy, as going elsewhere may replace m_claim while the function is still
    // running.
    if (const auto go = m_claim.go) go();
}
