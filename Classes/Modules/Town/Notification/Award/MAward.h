#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Items/Item/Element.h"

// What waits in the mails of the inbox, a line for each award, to be taken singly or all at once.
class MAward : public Module, public MUpdateDependency {
public:
    struct Line {
        Element award;
        std::string mail;  // Its key.
        std::string from;
        std::string sent, expires;  // Dates.
        std::string words;          // The mail's own; it may have none.
    };

    static MAward* instance();
    void onUpdateFinished() override { m_senders.load(); }

    void setMails(const JsonValue& mails);
    static const std::vector<Line>& lines() { return instance()->m_lines; }
    static int count() { return static_cast<int>(lines().size()); }

    // Both tell what the server has given, as an award. A line is taken as it was read: others may have come
    // before it since.
    static void take(const Line& line, ForView<JsonValue> taken);
    static void takeAll(ForView<JsonValue> taken);

    void onLogout() override { m_lines.clear(); }

private:
    void addLines(std::string_view key, const JsonValue& mail);

    Table m_senders{"json/award_from.json"};
    std::vector<Line> m_lines;
};
