#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "Classes/Modules/Items/Item/EquipGem.h"

// The table of all items: what each is called, looks like, costs and does. An id that it lacks reads as empty
// or 0. How many the player holds is the bag's business.
class MItem : public Module, public MUpdateDependency {
public:
    enum Type {
        All,  // Of a filter only.
        Consumable,
        Prop,
        Scroll,
        GemMaterial,
        Seed,
        EquipMaterial,
        GemStone,
        Pack,
        RandomPack,
        SpiritMaterial = 11,
        PlayerRenameCard = 13,
        GuildRenameCard
    };
    // What using it does. The pools are stamina (AP), guild battle points (BP), drift energy (DP) and super
    // boss energy (SP).
    enum Usage {
        Unusable,
        Plain,
        Summons,
        RestoresAP,
        RestoresBP,
        RestoresDP,
        RaisesAP,
        RaisesBP,
        RaisesDP,
        RestoresSP
    };
    using Id = const std::string&;
    using Ids = std::vector<std::string>;

    static MItem* instance();
    void onUpdateFinished() override;

    static std::string nameOfId(Id id) { return row(id)["item_name"].asText(); }
    static std::string descOfId(Id id) {
        return row(id)[typeOfId(id) == GemStone ? "plain_desc" : "item_desc"].asText();
    }
    // The description of a gem has a place for its value, which a contract raises.
    static std::string descOfGem(Id id, int value);
    static std::string skill_descOfId(Id id) { return row(id)["skill_desc"].asText(); }
    static std::string bzDescOfId(Id id) { return row(id)["bz_desc"].asText(); }
    static std::string inlayPosOfId(Id id) { return row(id)["inlay_position"].asText(); }
    static int typeOfId(Id id) { return row(id)["type"].asInt(); }
    static int usageOfId(Id id) { return row(id)["use"].asInt(); }
    static int qualityOfId(Id id) { return row(id)["quality"].asInt(); }
    static Amount priceOfId(Id id) { return row(id)["sell"].asAmount(); }
    static int overlayOfId(Id id);  // How many make a stack; at least 1.
    static Ids obtainOfId(Id id);   // Stages, and keys of the server's texts.
    static int jewelEnergyOfId(Id id) { return row(id)["contract"]["jewel_energy"].asInt(); }
    static bool isPack(Id id) { return typeOfId(id) == Pack || typeOfId(id) == RandomPack; }

    static int APOfId(Id id) { return detail(id, "energy"); }
    static int BPOfId(Id id) { return detail(id, "bp"); }
    static int DPOfId(Id id) { return detail(id, "piaoliu_energy"); }
    static int SPOfId(Id id) { return detail(id, "sp_energy"); }
    static int APMaxOfId(Id id) { return detail(id, "energy_max"); }
    static int BPMaxOfId(Id id) { return detail(id, "bp_max"); }
    static int DPMaxOfId(Id id) { return detail(id, "piaoliu_energy_max"); }
    static int cycleOfSeed(Id id) { return typeOfId(id) == Seed ? detail(id, "time") : 0; }
    static Element outputOfSeed(Id id);
    static GemOutput outputOfGem(Id id);

    static std::string pictureOfId(Id id);  // 119 points each way.
    static Ref<Sprite> imageOfId(Id id);
    static std::string tagPictureOfId(Id id);  // Says what kind of thing it is.
    static std::string backPicOfId(Id id);     // Behind its name; empty when it has no quality.
    static Color fontColorOfId(Id id);
    static std::string nameByRichTextOfId(Id id);
    static std::string typeByString(int type);

    static Ids itemsOfUsage(int usage);
    // The drugs that the player holds, the most plentiful first; of SP drugs also those not held.
    static Ids drugs(int usage);
    static Ids APDrugs() { return drugs(RestoresAP); }
    static Ids BPDrugs() { return drugs(RestoresBP); }
    static Ids DPDrugs() { return drugs(RestoresDP); }
    static Ids SPDrugs() { return drugs(RestoresSP); }
    static Ids APMaxDrugs() { return drugs(RaisesAP); }
    static Ids BPMaxDrugs() { return drugs(RaisesBP); }
    static Ids DPMaxDrugs() { return drugs(RaisesDP); }

private:
    static const JsonValue& row(Id id) { return instance()->m_items[id]; }
    static int detail(Id id, std::string_view name) { return row(id)["item_detail"][name].asInt(); }

    Table m_items{"json/item.json"};
};
