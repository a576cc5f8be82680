#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/Modules/Items/Item/Element.h"
#include "engine/core/JsonValue.h"

// The part of MGuild that knows the player's own guild, and joins, runs and leaves it. Without a guild all
// reads as 0 or empty.
class GuildMembership {
public:
    using Id = const std::string&;
    using Ids = std::vector<std::string>;
    enum Join { AnyJoin = -1, Direct, ByApproval };
    enum Request { Anyone, Novice, Junior, Senior };
    enum Role { NoRole, Chairman, Vice, Member };
    enum class Action { None, Transfer, Appoint, Expel };
    // On what terms a guild takes members, and what it tells them.
    struct Charter {
        std::string signature;
        int join = Direct, request = Anyone;
    };
    struct Badge {
        std::string id, name, desc;
        int level = 0;
    };

    static std::string nameOfJoin(int join);
    static std::string nameOfRequest(int request);
    static std::string nameOfRole(int role);

    // --- Tables
    static int countOfLevel();
    static Amount expOfLevel(int level);     // -1 for one that isn't there.
    static Element awardOfLevel(int level);  // For reaching the next.
    static std::vector<Badge> getBadge();
    static std::string imageOfBadge(Id badge);

    // --- The guild
    static std::string guildId();
    static bool hasGuild() { return !guildId().empty(); }
    static std::string name() { return field("name").asText(); }
    static std::string signature() { return field("sign").asText(); }
    static std::string manager() { return field("icon").asText(); }  // The hero who stands for it.
    static Ref<Sprite> imageOfManager();
    static std::string badge() { return hasGuild() ? field("badge").asText() : "badge_1"; }
    static int level() { return field("level").asInt(); }
    static Amount expInTotal() { return field("exp").asAmount(); }
    static Amount exp() { return expInTotal() - expOfLevel(level()); }
    static Amount expOfUpgrade();  // 0 at the top.
    static Amount GP() { return field("gp_total").asAmount(); }
    static int BPPool() { return field("bp_pool").asInt(); }
    static int BPPoolMax() { return 3000; }
    static int num() { return field("used_user").asInt(); }
    static int maxNum() { return field("max_user").asInt(); }
    static int joinCondition() { return field("join_cdt").asInt(); }
    static int request() { return field("user_cdt").asInt(); }
    static int timesOfGuildLevel();  // A day's tries in the dungeon.

    // --- Its members
    static int role();
    static bool isOfficer() { return role() == Chairman || role() == Vice; }
    static int roleOfMember(Id uid) { return field("user")[uid]["job"].asInt(); }
    static bool isGuildMember(Id uid) { return roleOfMember(uid) != NoRole; }
    static long timeOfJoin(Id uid) { return field("user")[uid]["add_time"].asTime(); }
    static bool isNewMember(Id uid);  // For six hours, in which they fight nowhere.
    static bool mayDo(Action action);
    // By the role that the list on show gives them: it may be younger than the guild's record.
    static bool mayDo(Action action, Id toUid, int theirRole);
    static Ids applicants();  // The latest first.
    static int countOfApply() { return static_cast<int>(applicants().size()); }
    static long timeOfApply(Id uid) { return field("request")[uid].asTime(); }

    // --- Requests
    static void build(Id name, const Charter& charter, ForView<> done);
    static void apply(Id guild, ForView<> done);
    static void updateGuild(const JsonValue& changes, ForView<> done);
    static void setCharter(const Charter& charter, ForView<> done);
    static void setBadge(Id badge, ForView<> done = {}) {
        updateGuild(JsonValue::object({{"badge", badge}}), done);
    }
    static void setManager(Id hero, ForView<> done) {
        updateGuild(JsonValue::object({{"icon", hero}}), done);
    }
    static void accept(Id uid, ForView<> done = {});
    static void refuse(Id uid, ForView<> done = {});
    static void appoint(Id uid, Role role, ForView<> done);
    static void expel(Id uid, ForView<> done);
    static void getBPPool(ForView<> taken = {});
    // The hub follows both.
    static void leave();
    static void dissolve();

private:
    static const JsonValue& field(const char* name);
};
