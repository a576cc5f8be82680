#pragma once

#include "Classes/Modules/Items/Equip/MEquip.h"
#include "Classes/Modules/Items/Equip/Model/Inlay.h"
#include "Classes/Modules/Items/Equip/Piece/EquipBench.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Prices/PriceTag.h"

// Sets gems into the holes of a piece and takes them out. The piece and the gems that were picked but not yet
// sent are Inlay's, since this page makes way for the chooser of each.
class VEquipMosaic : public EquipBench {
public:
    static Ref<VEquipMosaic> createFromCCB() { return loadView<VEquipMosaic>("equipment_bsxq"); }

    void onEnter() override;

    static const ViewBindings<VEquipMosaic> bindings;

private:
    using Picked = std::array<Gem, MEquip::HoleCount>;

    void loadGemData();
    void showHole(int number);
    void askToRemove(int hole, Inlay::Removal removal);
    void remove(int hole, Inlay::Removal removal);
    void mosaicEff(const Picked& picked);
    void unloadEff(bool isWhole);

    void onMenuBack();
    void onMenuSelEquip();
    void onMenuSelGem(Node& sender);
    void onMenuStartMosaic();

    Ref<Node> m_Equip_Pic, m_Equip_HeroBack, m_Gem_Back, m_Gem_PropBack;
    Ref<Label> m_Equip_prop, m_pLabelHint;
    Ref<UIMenuItemImage> m_pMenuItemMosaic;
    Weak<Node> m_sheen;
};

// Asks how a gem is to come out of its hole.
class GemUnload : public VWidget {
public:
    static Ref<GemUnload> createFromCCB(Amount fee, ForView<Inlay::Removal> chosen);

    GemUnload() : VWidget(modalDialog()) {}
    static const ViewBindings<GemUnload> bindings;

private:
    void choose(Inlay::Removal removal);
    void onMenuNorUnload() { choose(Inlay::Risky); }
    void onMenuSpeUnload() { choose(Inlay::Paid); }

    Ref<PriceTag> m_pPrice;
    ForView<Inlay::Removal> m_chosen;
};
