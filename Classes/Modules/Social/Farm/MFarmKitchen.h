#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Items/Item/Element.h"

// The kitchen: the dishes, how well the player cooks each, and which one strengthens their heroes. What a
// dish does is the server's business; here are only its words.
class MFarmKitchen : public Module, public MUpdateDependency {
public:
    using Id = const std::string&;

    static MFarmKitchen* instance();

    bool isAvailable() override;
    void onUpdateFinished() override { m_food.load(); }
    void updateData(const JsonValue& data) override { mergeMember(m_dishes, data["player"], "food"); }
    void onLogout() override { m_dishes = {}; }
    void openPage(const JsonValue&, View*) override { show(); }
    static void show(const WayBack& back = {});  // Without one to the farm.

    // --- The table
    static std::string nameOfFood(Id id) { return row(id)["catfood_name"].asText(); }
    static std::string effectOfFood(Id id) { return row(id)["catfood_des_1"].asText(); }
    static std::string descOfFood(Id id, int grade);
    static std::string descOfCoditionOfFood(Id id);
    static std::string pictureOfFood(Id id);
    static int qualityOfFood(Id id);  // 1 to 5.
    static int limitOfLevel(Id id) { return row(id)["limit_lv"].asInt(); }
    static Amount farmpointOfFood(Id id) { return row(id)["formula"]["farmpoint"].asAmount(); }
    static std::vector<Element> formulaOfFood(Id id);
    static int fullExpOfFood(Id id) { return row(id).isNull() ? 1 : row(id)["need_exp"].asInt(); }

    // --- The player's
    static std::vector<std::string> myfood();  // Those of an event first, while it runs.
    static int expOfFood(Id id) { return instance()->m_dishes[id]["exp"].asInt(); }
    // The grade in effect, or 0.
    static int usageOfFood(Id id) { return instance()->m_dishes[id]["use"].asInt(); }
    static bool isActivity(Id id) { return instance()->m_dishes[id]["is_activity"].asInt() == 1; }
    static bool isFull(Id id) { return expOfFood(id) >= fullExpOfFood(id); }
    static bool isFoodAvailable(Id id);  // Never what only a newer table knows.
    static std::string usingFood();      // Empty: none.

    static void eat(Id id, ForView<bool> becameFull);

private:
    static const JsonValue& row(Id id) { return instance()->m_food[id]; }

    Table m_food{"json/food.json"};
    JsonValue m_dishes;
};
