#include "Classes/Modules/Tasks/InviteCode/VInviteCode.h"

#include "Classes/ModuleBase/MDevice.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Tasks/InviteCode/MInviteCode.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Awards/ClaimList.h"
#include "engine/core/Text.h"

namespace {

constexpr int CodeLength = 6;

Claim claimForEnteredCode() {
    const bool hasEntered = MInviteCode::hasUseCode();
    return {.caption = "输入好友的邀请码",
            .note = hasEntered ? "1/1" : "0/1",
            .award = MInviteCode::getReward1ofInvite(),
            .state = Claim::stateOf(hasEntered, MPlayerData::getuser_code_reward() == 1),
            .claim = MInviteCode::getAwardByCode};
}

Claim claimForTier(const MInviteCode::Tier& tier) {
    const std::string friends = formatPrintf(MLanguage::getString("%s位好友"), {tier.needed});
    return {
        .caption = formatPrintf(MLanguage::getString("分享%s到达%s级"), {friends, tier.level}),
        .note = formatText("%1%/%2%", {tier.reached, tier.needed}),
        .award = tier.reward,
        .state = Claim::stateOf(tier.reached >= tier.needed, tier.isClaimed),
        .claim = [level = tier.level](ForView<> claimed) { MInviteCode::getAwardByLevel(level, claimed); }};
}

}  // namespace

const ViewBindings<VInviteCode> VInviteCode::bindings = {
    {"m_pNodeUsed", &VInviteCode::m_pNodeUsed},
    {"m_pNodeNoUsed", &VInviteCode::m_pNodeNoUsed},
    {"m_pNodeTable", &VInviteCode::m_pNodeTable},
    {"m_pLabelInviteCode", &VInviteCode::m_pLabelInviteCode},
    {"m_pLableInviteNum", &VInviteCode::m_pLableInviteNum},
    {"m_pLabelUsedCode", &VInviteCode::m_pLabelUsedCode},
    {"m_pEditCode", &VInviteCode::m_pEditCode},
    {"onMenuCopy", &VInviteCode::onMenuCopy},
    {"onMenuGetRewardByCode", &VInviteCode::onMenuGetRewardByCode},
    {"onMenuBack", &VInviteCode::onMenuBack},
};

void VInviteCode::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;
    at(m_pLabelInviteCode).text(MPlayerData::getCode());
    at(m_pLableInviteNum).text(MGameServer::get_use_num());
    m_pEditCode->setPlaceholder(MLanguage::getString("请输入邀请码"), {140, 116, 92});
    m_pEditCode->setLongest(CodeLength);
    // From a stranger's profile in the chat, of any length.
    m_pEditCode->setText(firstCharacters(value()["invite_code"].toText(), CodeLength));
    m_list = ClaimList::on(*m_pNodeTable);
    showAwards();
    followModel([this] { showAwards(); });
}

void VInviteCode::showAwards() {
    at(m_pNodeUsed).visible(MInviteCode::hasUseCode());
    at(m_pNodeNoUsed).visible(!MInviteCode::hasUseCode());
    at(m_pLabelUsedCode).text(MPlayerData::getUseCode());
    std::vector<Claim> claims{claimForEnteredCode()};
    for (const MInviteCode::Tier& tier : MInviteCode::getInviteArray()) claims.push_back(claimForTier(tier));
    m_list->show(std::move(claims));
}

void VInviteCode::onMenuCopy() {
    MDevice::pasteboard_copy(MPlayerData::getCode());
    toast("邀请码已复制");
}

void VInviteCode::onMenuGetRewardByCode() {
    m_pEditCode->text().empty() ? toast("邀请码不能为空") : MInviteCode::useCode(m_pEditCode->text());
}

void VInviteCode::onMenuBack() { goHome(); }
