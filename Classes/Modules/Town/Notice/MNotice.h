#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"

class VNotice;

// Decides which short notices pass over the top of the stage: those of the table, each in its hours, and
// those of the server's latest reply. Each comes only so many times, with a rest between them.
class MNotice : public Module, public MUpdateDependency {
public:
    static MNotice* instance();

    // From now until the logout, once a minute.
    static void startUpdateNotice();
    // Their texts; they count as shown.
    std::vector<std::string> takeDueNotices();

    void onUpdateFinished() override { m_fixed.load(); }
    void updateData(const JsonValue& data) override { m_fromServer = data["notice"]; }
    void onLogout() override { m_fromServer = nullptr; }

private:
    struct Showings {
        int count = 0;
        long last = 0;
    };

    bool takeTurn(const JsonValue& notice);

    Table m_fixed{"json/announcement.json"};
    JsonValue m_fromServer;
    std::map<std::string, Showings> m_showings;  // By id; they count for the device, whoever plays.
    Weak<VNotice> m_bar;
};
