#pragma once

#include <functional>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The publisher's account platform, where accounts serve several games. Its bridge fills this in; without one
// it can't be reached, and the player is told so.
class MCTovel : public Module {
public:
    struct Account {
        std::string name, password;
    };
    struct Platform {
        std::function<void(const Account& account, ForView<> done)> regist;
        std::function<void(const Account& guest, const Account& account, ForView<> done)> bind;
    };

    static MCTovel* instance();
    void setPlatform(Platform platform) { m_platform = std::move(platform); }
    bool isAvailable() override { return static_cast<bool>(m_platform.regist); }

    void regist(const Account& account, ForView<> done);
    // Turns the device's guest account into a named one.
    void bind(const Account& guest, const Account& account, ForView<> done);

private:
    Platform m_platform;
};
