#pragma once

#include "Classes/Modules/Guild/Model/GuildMembership.h"
#include "engine/core/Text.h"

// The part of MGuild that knows any guild by its id: from searches, rankings and wars. Beside them, the
// store.
class GuildDirectory : public GuildMembership {
public:
    enum Order { ByRole, ByStrength, ByPoints, ByActivity, ORDER_COUNT };
    enum Rank { Day, Week, Season };
    enum class Stretch { Top, AroundUs };
    struct Ranking {
        Ids guilds;
        int begin = 0;  // The place of the first, from 0.
    };
    struct Exchange {
        std::string id;
        Element goods;
        Amount price = 0;  // In the guild's coin.
    };

    static bool isGuildExist(Id guild) { return !record(guild).isNull(); }
    static std::string nameOfGuild(Id guild) {
        return isGuildExist(guild) ? onOneLine(record(guild)["name"].textView()) : "???";
    }
    static std::string serverIdOfGuild(Id guild) { return record(guild)["server_id"].toText(); }
    static std::string signatureOfGuild(Id guild) { return onOneLine(record(guild)["sign"].textView()); }
    static std::string badgeOfGuild(Id guild) { return record(guild)["badge"].asText(); }
    static std::string chairmanNameOfGuild(Id guild) {
        return onOneLine(record(guild)["chairman_name"].textView());
    }
    static std::string chairmanOfGuild(Id guild);
    static std::string managerOfGuild(Id guild);  // Its portrait, else its chairman's leader, else anybody.
    static int levelOfGuild(Id guild) { return record(guild)["level"].asInt(); }
    static int numOfGuild(Id guild) { return record(guild)["used_user"].asInt(); }
    static int maxNumOfGuild(Id guild) { return record(guild)["max_user"].asInt(); }
    static int joinConditionOfGuild(Id guild) { return record(guild)["join_cdt"].asInt(); }
    static int rankOfGuild(Id guild);  // Of the week, from 0; -1: none.
    static Amount GPOfGuild(Id guild, Rank period) { return record(guild)[typeOfRank(period)].asAmount(); }
    // The server has no such figure: a search's row shows 100, everything else 0.
    static int PKOfGuild(Id) { return 0; }
    static int PKOfGuild(int /*row*/) { return 100; }
    static bool hasApply(Id guild);
    static const Ids& foundGuilds();

    // --- Their members
    static int roleOfMemberOfGuild(Id guild, Id uid) { return record(guild)["user"][uid]["job"].asInt(); }
    static long timeOfJoinOfGuild(Id guild, Id uid) {
        return record(guild)["user"][uid]["add_time"].asTime();
    }
    static Amount GPOfMemberOfGuild(Id guild, Id uid) { return record(guild)["user"][uid]["gp"].asAmount(); }
    static int strengthOfMember(Id uid);
    static long lastVisitOfMember(Id uid);
    static Ids membersOfGuild(Id guild, int order);
    static std::string nameOfOrder(int order);

    // --- Rankings
    static std::string typeOfRank(Rank period);
    static Ranking ranking(Rank period, Stretch stretch);
    static int rank(Rank period = Week);  // The own guild's, from 0; -1: none.
    static void getRank(Rank period, Stretch stretch, ForView<> done);

    // --- The store
    static std::vector<Exchange> exchanges();
    static void requestStoreInfo(ForView<> done);
    static void startChange(Id exchange, int count, ForView<> done);

protected:
    static Ids inOrder(const Ids& uids, Id guild, int order);

private:
    static const JsonValue& record(Id guild);
};
