#pragma once

#include <optional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/Modules/Items/Item/Gem.h"

// Contracts, which raise a gem's value by a rate that the server draws. They cost energy, and that is charged
// from gem materials. Keeps the gem and the materials in hand while the player goes between the pages.
class MGem : public Module {
public:
    enum Filter { NotContracted, Contracted };

    static constexpr const char* Charm = "item_1086";  // Blesses a contract.
    static constexpr int MaterialSlots = 3;
    static constexpr int MostInSlot = 99;
    static constexpr int BestRate = 25;

    static MGem* instance();
    void onLogout() override { m_player = {}; }

    // --- The lists. Their "order" is a filter by stars, 0 for all; each lasts as long as the process.
    static int getGemFilter() { return instance()->m_gemFilter; }
    static void setGemFilter(int filter) { instance()->m_gemFilter = filter; }
    static int getGemOrder() { return instance()->m_gemStars; }
    static void setGemOrder(int stars) { instance()->m_gemStars = stars; }
    static int getMaterialOrder() { return instance()->m_materialStars; }
    static void setMaterialOrder(int stars) { instance()->m_materialStars = stars; }
    static std::string nameOfGemFilter(int filter);
    static Gems getShowGems();  // The inlaid ones first.
    static ItemStacks getShowMaterials();

    // --- What is in hand
    // Why this gem can't be contracted; null when it can.
    static const char* obstacleOf(const std::string& gemId);
    static const Gem& getSelGemData() { return instance()->m_player.gem; }
    static void setSelGemData(Gem gem) { instance()->m_player.gem = std::move(gem); }
    static const ItemStacks& getSelMaterials() { return instance()->m_player.materials; }
    static void setSelMaterials(ItemStacks materials);  // No more than a slot takes, or the bag holds.
    static void autoSelect();                           // The largest stacks.

    // --- Requests
    // Of the gem in hand, which is the contracted one when `done` runs.
    static void JewelContract(bool bless, ForView<> done);
    // They leave the slots once the server has taken them. `ended` runs however it went.
    static void ExplodeMaterial(const ItemStacks& materials, ForView<> ended);

    // --- Pages
    static void showGemBag();
    static void showGemSelect(const Gems& gems);  // Those of one piece of equipment.
    static void showGemDetail(const Gem& gem);
    static void showGemMaterialSelect();

private:
    struct Player {
        Gem gem;
        ItemStacks materials;
    };

    static void takeContracted(const JsonValue& gems, const JsonValue& before);
    static void takeFromSlots(const ItemStacks& used);

    Player m_player;
    int m_gemFilter = NotContracted;
    int m_gemStars = 0;
    int m_materialStars = 0;
};
