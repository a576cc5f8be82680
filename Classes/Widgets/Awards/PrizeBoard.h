#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/ViewBase/LoadView.h"

struct Prize {
    Element element;
    std::string note;        // Follows its name.
    bool isDoubled = false;  // Wears the badge for it.
    std::string way;         // On the button to where it is used; there is none without a text.
    std::function<void()> go;
};

// The moment of a reward: up to four prizes stand large in the light, the rarest first, each coming in on its
// own; more of them make a list. Title and buttons are the dialog's.
class PrizeBoard : public Node {
public:
    static Ref<PrizeBoard> create() { return loadView<PrizeBoard>("prizes.ccbi"); }
    static const ViewBindings<PrizeBoard> bindings;

    void show(std::vector<Prize> prizes);
    Vec2 placeOfTitle() const;
    bool covers(Vec2 worldPlace) const;  // So that a tap beside it can close the dialog.

private:
    static constexpr int MostOnStage = 4;

    bool isStaged() const { return m_prizes.size() <= MostOnStage; }
    void standOnStage();
    void list();

    Ref<Node> m_pNodeStage, m_pNodePrizes, m_pNodeList, m_pNodeTable;
    Ref<Sprite> m_pSpriteRays;
    std::vector<Prize> m_prizes;
};
