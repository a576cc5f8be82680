#pragma once

#include <string>

#include "Classes/ModuleBase/Module.h"

// The kitchen: which dish strengthens the player's heroes. Its page isn't built yet.
class MFarmKitchen : public Module {
public:
    static MFarmKitchen* instance();

    bool isAvailable() override;
    static std::string usingFood();  // Empty: none.
    void updateData(const JsonValue& data) override { mergeMember(m_dishes, data["player"], "food"); }
    void onLogout() override { m_dishes = {}; }

    void showView(const JsonValue& parameters, View* owner) override;

private:
    JsonValue m_dishes;
};
