#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ViewBase/LoadView.h"

// An award that is earned and then claimed.
struct Claim {
    enum State { NotYet, Due, Claimed, Over, None };  // Over: its time has passed. None: only to look at.
    static State stateOf(bool isReached, bool isClaimed) {
        return isClaimed ? Claimed : isReached ? Due : NotYet;
    }

    std::string caption;  // "累计充值 500"
    std::string note;     // Below it: "120/500"
    JsonValue award;      // As Element::elementsOfData() reads it.
    State state = NotYet;
    // Sends the claim. `claimed` is for the manager: it shows the award as it stood here at the press.
    std::function<void(ForView<> claimed)> claim;
    std::function<void()> go;       // If given, "前往" stands there until it is due;
    std::string notYet = "未达成";  // else these words.
};

// For the answer to a claim: shows this award over the page that runs now, whatever has become of the asker.
ForView<> gainOf(const JsonValue& award);

// A row of a list of such awards, as many cells as its width holds:
//     .cell = {900, ClaimRow::Height}, .make = [] { return ClaimRow::create(900); },
//     .fill = [this](At cell, int row) { showClaim(cell, claimAt(row)); }
class ClaimRow : public Node {
public:
    static constexpr float Height = 130;
    static Ref<ClaimRow> create(float width);
    static const ViewBindings<ClaimRow> bindings;

    void show(Claim claim);

private:
    void showAwards();
    void onMenuClaim();
    void onMenuGo();

    Ref<Node> m_pPlate, m_pNodeAwards, m_pNodeRight, m_pSeal;
    Ref<Label> m_pLabelCaption, m_pLabelNote, m_pLabelState;
    Ref<UIMenuItemImage> m_pMenuItemClaim, m_pMenuItemGo;
    Claim m_claim;
};

inline void showClaim(At row, Claim claim) {
    if (auto* shown = row.as<ClaimRow>()) shown->show(std::move(claim));
}
