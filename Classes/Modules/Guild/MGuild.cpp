#include "Classes/Modules/Guild/MGuild.h"

#include <algorithm>

#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Player/Config/MConfig.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/Sprite.h"

namespace {

bool isActivityOn(std::string_view name) { return ServerClock::isAvailable(MConfig::activity(name)); }

}  // namespace

MGuild* MGuild::instance() { return Session::manager<MGuild>(); }

bool MGuild::isAvailable() { return Gates::Guild.isOpen(); }

std::string MGuild::guildId() { return MPlayerData::myGuildId(); }

int MGuild::role() { return own()["user"][MPlayerData::UID()]["job"].asInt(); }

std::string MGuild::nameOfGuild(Id guild) {
    const JsonValue& known = instance()->m_player.guilds[guild];
    return known.isNull() ? "???" : known["name"].asText();
}

JsonValue MGuild::timeStatusOfGuard() { return ServerClock::getTimeStatus(guardCalendar()); }

long MGuild::nextGuard() {
    const JsonValue present = timeStatusOfGuard();
    const long from =
        ServerClock::nowTime() + (present["status"].asInt() == 1 ? present["end"].asInt64() : 0);
    const JsonValue next = ServerClock::getTimeStatus(guardCalendar(), from);
    return next["status"] == JsonValue(0) ? from + next["begin"].asInt64() : -1;
}

MGuild::GuardTime MGuild::guardTime() {
    const int today = ServerClock::nowWeek();
    const JsonValue &days = guardCalendar()["cycle_week"], &hours = guardCalendar()["hours"];
    const auto isGuardDay = [&](int weekday) {
        return days.empty() ||
               std::ranges::any_of(days.items(), [=](auto& day) { return day.toInt() == weekday; });
    };
    const long now = ServerClock::nowClock();
    const auto clock = [&](int window, int end) { return MTool::timeToSecond(hours[window][end].asText()); };
    int next = -1;
    for (int window = 0; isGuardDay(today) && window < hours.size(); ++window) {
        if (now >= clock(window, 0) && now < clock(window, 1)) return {today, window};
        if (now < clock(window, 0) && (next < 0 || clock(window, 0) < clock(next, 0))) next = window;
    }
    if (next >= 0) return {today, next};
    int weekday = today % 7 + 1;
    while (weekday != today && !isGuardDay(weekday)) weekday = weekday % 7 + 1;
    return {weekday, 0};
}

std::string MGuild::bossOfGuard() {
    const auto [weekday, window] = guardTime();
    const JsonValue& group = instance()->m_guards[weekday][window == 0 ? "monster_am" : "monster_pm"];
    return MMonster::bossOfGuardInGroup(group.asText());
}

int MGuild::divisorOfGuard() {
    const JsonValue& day = instance()->m_guards[guardTime().weekday];
    return std::max(1, boundedProduct(day["combo_divisor"].asInt(), day["combo_plus"].asInt()));
}

bool MGuild::canChangeFormation() {
    const JsonValue status = timeStatusOfGuard();
    const long opening = status["now"].asInt64() - status["begin"].asInt64();
    return status["status"].asInt() != 1 || opening > MPlayerData::timeOfGuard();
}

long MGuild::guardNoticedAt() { return PlayerSettings::getIntegerForKey("guard_notify"); }

void MGuild::markGuardNoticed() {
    PlayerSettings::setIntegerForKey("guard_notify", static_cast<int>(ServerClock::nowTime()));
}

bool MGuild::isInVersus() { return isActivityOn("guild_pk"); }

bool MGuild::isVersusShown() {
    return isActivityOn("guild_enroll") || isActivityOn("guild_enroll2") || isInVersus() ||
           isActivityOn("guild_pk_show");
}

JsonValue MGuild::timeStatusOfVersus() { return ServerClock::getTimeStatus(MConfig::activity("guild_pk")); }

std::string MGuild::guildOfVersus() {
    for (const auto& [guild, record] : instance()->m_player.war.members())
        if (guild != guildId()) return std::string(guild);
    return {};
}

Ref<Sprite> MGuild::iconOfVersusBuff() {
    return Sprite::create("ui/guild/" + instance()->m_warScores["skill_on"]["picture"].asText() + ".png");
}

void MGuild::onUpdateFinished() {
    m_guards.load();
    m_warScores.load();
}

void MGuild::updateData(const JsonValue& data) {
    // A list of members comes whole.
    const auto merge = [](JsonValue& guild, const JsonValue& news) {
        if (news.has("user")) guild.set("user", nullptr);
        Module::updateData(guild, news);
    };
    for (const auto& [id, news] : data["clanlist"].members()) merge(m_player.guilds.edit(id), news);
    if (data.has("clan")) {
        merge(m_player.guild, data["clan"]);
        merge(m_player.guilds.edit(guildId()), data["clan"]);
    }
    mergeMember(m_player.war, data, "clan_battle_data");
}

void MGuild::getBPPool(ForView<> taken) {
    MNetwork::request({"Clan.get_clan_bp"}, {.answered = [taken](const JsonValue& reply) {
                          instance()->updateData(reply["data"]);
                          taken();
                      }});
}

void MGuild::showGuild(bool, const JsonValue&) {
    if (!instance()->isAvailable()) return toast(Gates::Guild.prompt());
    notYet("公会", Instead::City);
}

void MGuild::showGuard(bool) {
    if (!instance()->isAvailable()) return toast(Gates::Guild.prompt());
    markGuardNoticed();
    notYet("公会守卫战", Instead::City);
}

void MGuild::showGuardStart() {
    toast("公会守城战已经开始");
    goUnasked([] { notYet("公会守卫战"); });
}

void MGuild::showVersus() {
    bool hasHero = false;
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        hasHero |= !MFormation::heroInFormation(MFormation::GuildTeam, slot).empty();
    if (!hasHero) return toast("阵容没有武将，本次霸业战无法参战。");
    notYet("霸业战", Instead::City);
}

void MGuild::showVersusSchedule(const JsonValue&) { notYet("霸业战", Instead::City); }

void MGuild::showMessage(bool) {
    if (!hasGuild()) return toast("您尚未加入公会");
    notYet("公会留言");
}

void MGuild::showStore() { notYet("公会商店"); }
