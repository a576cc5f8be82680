/*
 * Holds the guild's state for the session and feeds it: tables are loaded after an update, replies
 * are merged, and a logout clears it. The renew methods ask the server anew. The check methods
 * guard an action: they answer at once, and on a no they tell the player why or, for battle
 * points, offer ways to get more.
 */
#include "Classes/Modules/Guild/MGuild.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Guild/Model/GuildState.h"
#include "Classes/Modules/Heroes/Formation/MFormation.h"
#include "Classes/Modules/Items/Bag/MBag.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/PlayerData/PlayerPoints.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/ViewBase/VScene.h"

namespace {

// Where the drift is still locked the player is told so.
void goDrifting() {
    const std::string area = PlayerSettings::getStringForKey("drift");
    if (!area.empty() && MDrift::isAvailable(area) && MDrift::isOpen(area))
        MDrift::showMap(area, "", false);
    else
        MDrift::instance()->showView(nullptr, nullptr);
}

void offerItemsOrDrift(const BPOffer& offer) {
    if (MBag::hasBPDrug()) {
        // Bound to the running scene, so the callback is tied to that scene's life.
        const auto used = [offer](VScene&, const auto&...) { offer.gained(); };
        return MBag::offerMore(Pool::BP, {.used = {VScene::running(), used}, .canceled = offer.declined});
    }
    ask({.body = offer.advice, .ok = "前往漂流"}, [offer](bool goes) {
        // If the view that waited for points is gone, neither answer does anything.
        if (!offer.gained.isGone()) goes ? goDrifting() : offer.declined();
    });
}

}  // namespace

GuildState& GuildState::get() { return *MGuild::instance()->m_state; }

MGuild* MGuild::instance() { return Session::manager<MGuild>(); }

MGuild::MGuild() : m_state(std::make_unique<GuildState>()) {}

// Defined here, where GuildState is complete, as the unique_ptr needs that to delete it.
MGuild::~MGuild() = default;

bool MGuild::isAvailable() { return Gates::Guild.isOpen(); }

void MGuild::onUpdateFinished() {
    for (Table* table :
         {&m_state->levels, &m_state->guards, &m_state->badges, &m_state->warTerms, &m_state->warScores})
        table->load();
}

void MGuild::updateData(const JsonValue& data) { m_state->merge(data); }

void MGuild::onLogout() { m_state->forget(); }

void MGuild::renew() { GuildState::ask({"Clan.get_clan_data"}); }

void MGuild::renewApplicants() { GuildState::ask({"clan.show_clan_request", guildId()}); }

void MGuild::renewMembers(Id guild) { GuildState::ask({"Clan.show_clan_user", guild}); }

bool MGuild::isAwaited() { return hasGuild() && GuildState::own().isNull(); }

// While the record is awaited the time of asking itself is returned, so the data counts as out of
// date at once.
long MGuild::nextChange(long asked) { return isAwaited() ? asked : nextPhaseOfVersus(asked); }

bool MGuild::hasVersusLineup() {
    // One hero in any main slot of the guild team is enough.
    for (int slot = 0; slot < MFormation::MainSlotCount; ++slot)
        if (!MFormation::heroInFormation(MFormation::GuildTeam, slot).empty()) return true;
    return false;
}

bool MGuild::checkGuild() {
    if (!hasGuild()) toast("您尚未加入公会");
    return hasGuild();
}

bool MGuild::checkSeasoned() {
    const bool isNew = isNewMember(MPlayerData::UID());
    if (isNew) toast("进入公会不满6小时无法进行公会战");
    return !isNew;
}

// A no is final for this call, even if the player then gets points: the caller goes on through
// offer.gained and must check again. With a cost of 10, 4 points and 6 in the pool, the pool is
// offered; with 5 in it, or if it is declined, items or the drift follow.
bool MGuild::checkBP(int cost, const BPOffer& offer) {
    if (PlayerPoints::BP() >= cost) return true;
    if (offer.includesPool && long{PlayerPoints::BP()} + BPPool() >= cost) {
        const auto answer = [offer](VScene&, bool takes) {
            takes ? getBPPool(offer.gained) : offerItemsOrDrift(offer);
        };
        ask({.body = "当前战力不足，是否领取公共战力？"}, ForView<bool>(VScene::running(), answer));
    } else {
        offerItemsOrDrift(offer);
    }
    return false;
}
