/*
 * Reads the player's own guild out of GuildState, looks up levels and badges, decides who may do
 * what to whom, and sends the requests that change a guild. The getters go through field(), which
 * reads the record of the guild the player is in now and finds nothing once that has changed. A
 * request doesn't alter the record by itself: its answer is merged first, and then the caller's
 * `done` runs.
 */
#include "Classes/Modules/Guild/Model/GuildMembership.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "engine/Sprite.h"

namespace {

std::string wordAt(int index, std::initializer_list<const char*> words) {
    // The words are keys for MLanguage, and an index out of range gets the word for unknown
    // instead of reading past the list.
    return MLanguage::getString(index >= 0 && index < std::ssize(words) ? words.begin()[index] : "未知");
}

// At once where the answer says that the guild has gone: the page would find out, and say so. Else the server
// is asked.
void backToEntry(const JsonValue&) { MGuild::showGuild({.refresh = MGuild::hasGuild()}); }

}  // namespace

const JsonValue& GuildMembership::field(const char* name) { return GuildState::own()[name]; }

std::string GuildMembership::nameOfJoin(int join) {
    // AnyJoin is -1, so the list is shifted by one: Direct, 0, finds the second word.
    return wordAt(join + 1, {"全部", "直接加入", "需要验证"});
}

std::string GuildMembership::nameOfRequest(int request) {
    return wordAt(request, {"任何人", "新手", "初级玩家", "高级玩家"});
}

std::string GuildMembership::nameOfRole(int role) { return wordAt(role, {"个人", "会长", "副会长", "会员"}); }

int GuildMembership::countOfLevel() { return GuildState::get().levels.rows().size(); }

Amount GuildMembership::expOfLevel(int level) {
    const JsonValue& row = GuildState::get().levels[level];
    return row.isNull() ? -1 : row["guild_point"].asAmount();
}

Element GuildMembership::awardOfLevel(int level) {
    // The award stands in the row of the level that is reached, so level 3 reads row 4.
    return Element::elementOfData(GuildState::get().levels[level + 1]["award"]);
}

std::vector<GuildMembership::Badge> GuildMembership::getBadge() {
    std::vector<Badge> badges;
    for (const auto& [key, row] : GuildState::get().badges.rows().members())
        if (!key.empty())
            badges.push_back({row["id"].asText(), row["badge_name"].asText(), row["badge_desc"].asText(),
                              row["lv"].toInt()});
    std::ranges::stable_sort(badges, {}, &Badge::level);  // By their ids the tenth would be the second.
    return badges;
}

// The name comes from the server, and may not lead out of its folder.
std::string GuildMembership::imageOfBadge(Id badge) {
    // The badge "badge_3" gives badge_3.png, while an empty name or one with a slash, backslash or
    // dot gets badge_1.png.
    const bool isPlain = !badge.empty() && badge.find_first_of("/\\.") == std::string::npos;
    return "download/images/badge/" + (isPlain ? badge : "badge_1") + ".png";
}

std::string GuildMembership::guildId() { return MPlayerData::myGuildId(); }

Ref<Sprite> GuildMembership::imageOfManager() {
    // Until a hero has been chosen for the guild, the player's own leader stands in.
    return HeroTypes::imageOfId(manager().empty() ? MPlayerData::leader_card() : manager());
}

Amount GuildMembership::expOfUpgrade() {
    // The table holds totals: 500 for this level and 900 for the next make 400 to earn. At the top
    // the next level reads as -1, and max() turns the negative difference into 0.
    return std::max<Amount>(expOfLevel(level() + 1) - expOfLevel(level()), 0);
}

int GuildMembership::timesOfGuildLevel() {
    return GuildState::get().levels[level()]["guild_challenge"].asInt();
}

int GuildMembership::role() { return roleOfMember(MPlayerData::UID()); }

bool GuildMembership::isNewMember(Id uid) {
    return ServerClock::durationAfter(timeOfJoin(uid)) < 6 * durations::hour;
}

bool GuildMembership::mayDo(Action action) {
    return action == Action::Transfer ? role() == Chairman : action != Action::None && isOfficer();
}

bool GuildMembership::mayDo(Action action, Id toUid, int theirRole) {
    if (!mayDo(action) || toUid == MPlayerData::UID()) return false;
    // A higher number is a lower rank, so a Vice, 2, may expel a Member, 3, but not another Vice.
    // Appoint works on plain members alone, even for the chairman, and someone without a role, 0,
    // never passes.
    return theirRole > (action == Action::Appoint ? Vice : role());
}

GuildMembership::Ids GuildMembership::applicants() {
    return GuildState::sorted(GuildState::idsOf(field("request")), [](Id uid) { return -timeOfApply(uid); });
}

void GuildMembership::build(Id name, const Charter& charter, ForView<> done) {
    GuildState::askFor(done, {"Clan.build_clan", name, charter.signature, charter.join, charter.request});
}

void GuildMembership::apply(Id guild, ForView<> done) {
    GuildState::askFor(done, {"Clan.request_join", guild});
}

void GuildMembership::updateGuild(const JsonValue& changes, ForView<> done) {
    GuildState::askFor(done, {"Clan.update_clan", changes});
}

void GuildMembership::setCharter(const Charter& charter, ForView<> done) {
    // The keys are those that joinCondition(), request() and signature() read back.
    updateGuild(JsonValue::object(
                    {{"join_cdt", charter.join}, {"user_cdt", charter.request}, {"sign", charter.signature}}),
                done);
}

void GuildMembership::accept(Id uid, ForView<> done) { GuildState::askFor(done, {"Clan.accept_join", uid}); }

void GuildMembership::refuse(Id uid, ForView<> done) { GuildState::askFor(done, {"Clan.refuse_join", uid}); }

void GuildMembership::appoint(Id uid, Role role, ForView<> done) {
    GuildState::askFor(done, {"Clan.appoint", uid, role});
}

void GuildMembership::expel(Id uid, ForView<> done) { GuildState::askFor(done, {"Clan.expel", uid}); }

void GuildMembership::getBPPool(ForView<> taken) { GuildState::askFor(taken, {"Clan.get_clan_bp"}); }

void GuildMembership::leave() { GuildState::ask({"Clan.leave_clan"}, backToEntry); }

void GuildMembership::dissolve() { GuildState::ask({"Clan.dissolve"}, backToEntry); }
