#pragma once

#include "Classes/Modules/Heroes/Goblin/Model/GoblinMaterial.h"
#include "Classes/Modules/Heroes/Goblin/Model/GoblinRoster.h"

// The third part of MGoblin: what spirits eat, and what they gain by it.
class GoblinFeeding : public GoblinRoster {
public:
    enum MaterialFilter { AllMaterials, Items, Equipment, Spirits, SameSpirits, MaterialFilterCount };
    enum MaterialOrder { CheapFirst, DearFirst, MaterialOrderCount };

    // Items come one each, and what is worn comes too. `id` is the kind that SameSpirits means.
    static GoblinMaterials materials(int order, int filter, Id id);
    // So many, of the least value; empty ones where there are too few.
    static GoblinMaterials materialsAuto(int count);
    static std::string nameOfMaterialOrder(int order);
    static std::string nameOfMaterialFilter(int filter);
    static int expOfMaterial(const GoblinMaterial& material);
    static int skillOfMaterialOfKey(Key key, const GoblinMaterial& material);
    struct Feeding {
        int exp = 0;
        int level = 0;  // Afterwards.
        int skillLevels = 0;
    };
    static Feeding feedingOf(Key key, const GoblinMaterials& materials);

protected:
    void loadFoods() { m_foods.load(); }

private:
    static const GoblinFeeding& kitchen();

    Table m_foods{"json/spirit_material.json"};
};
