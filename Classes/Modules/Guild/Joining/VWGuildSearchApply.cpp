/*
 * Shows a guild's card and sends the player's request to join it. Callers go through offer(),
 * which turns down hopeless cases and passes the guild's id and the guided flag to the dialog as
 * its value; build() reads them back. In a guided run the tutorial is finished first and the
 * request follows from its callback.
 */
#include "Classes/Modules/Guild/Joining/VWGuildSearchApply.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VWGuildSearchApply> VWGuildSearchApply::bindings = {
    {"m_pGuild", &VWGuildSearchApply::m_pGuild},
    {"m_pLabelPK", &VWGuildSearchApply::m_pLabelPK},
    {"m_pLabelSignature", &VWGuildSearchApply::m_pLabelSignature},
    {"m_pLabelName", &VWGuildSearchApply::m_pLabelName},
    {"m_pMenuItemApply", &VWGuildSearchApply::m_pMenuItemApply},
    {"onMenuClose", &VWGuildSearchApply::exit},
    {"onMenuApply", &VWGuildSearchApply::onMenuApply},
};

// The first reason that holds is shown: having a guild comes before the other one being full, as
// with 30 of 30 members. Returns whether the dialog was opened, which a guided caller needs to
// know to end its lesson.
bool VWGuildSearchApply::offer(const std::string& guild, View& page, bool isGuided) {
    const char* refusal = MGuild::hasGuild() ? "你已经在公会中了"
                          : MGuild::numOfGuild(guild) >= MGuild::maxNumOfGuild(guild) ? "公会成员已满"
                                                                                      : nullptr;
    if (refusal) return toast(refusal), false;
    addDialog<VWGuildSearchApply>(page, JsonValue::object({{"guild_id", guild}, {"guided", isGuided}}));
    return true;
}

void VWGuildSearchApply::build() {
    m_guild = value()["guild_id"].asText();
    showGuildRow(at(m_pGuild), m_guild);
    at(m_pLabelPK).text(MLanguage::getString("对战 %1%", {MGuild::PKOfGuild(m_guild)}));
    at(m_pLabelSignature).text(wordsOfGuild(MGuild::signatureOfGuild(m_guild)));
    at(m_pLabelName).text(MLanguage::getString("是否申请加入【%1%】", {MGuild::nameOfGuild(m_guild)}));
    if (value()["guided"].asBool())
        m_guide.start({{.lit = m_pMenuItemApply, .clickable = true, .pointer = GuideStep::Right, .seat = 1}});
}

void VWGuildSearchApply::onMenuApply() {
    if (!m_guide.isRunning()) return apply();
    m_guide.stop();
    // The request waits for the tutorial's end to be answered, and is dropped if the dialog is
    // gone by then.
    MTutorial::finishTutorial("clan", {this, [](VWGuildSearchApply& dialog) { dialog.apply(); }});
}

void VWGuildSearchApply::apply() {
    // Tested again, because the player may have been accepted elsewhere since the dialog opened.
    if (MGuild::hasGuild()) return toast("你已经在公会中了");
    MGuild::apply(m_guild, {this, [](VWGuildSearchApply& dialog) {
                                // Having a guild after the reply means the player was let in at
                                // once; otherwise the request awaits an answer.
                                toast(MGuild::hasGuild() ? "加入成功" : "请求已发送");
                                dialog.exit();
                            }});
}
