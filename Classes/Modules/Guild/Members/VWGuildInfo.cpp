/*
 * Shows the own guild's joining terms and signature, as controls for an officer and as plain
 * labels for anyone else. build() fills both sets and lets the role decide which one is visible.
 * onMenuOK() passes the edited values to MGuild together and closes the dialog from the callback.
 */
#include "Classes/Modules/Guild/Members/VWGuildInfo.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/MGuild.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/ViewBase/Toolbox.h"

const ViewBindings<VWGuildInfo> VWGuildInfo::bindings = {
    {"m_pLabelTitle", &VWGuildInfo::m_pLabelTitle},
    {"m_pMenuItemJoin", &VWGuildInfo::m_pMenuItemJoin},
    {"m_pLabelJoin", &VWGuildInfo::m_pLabelJoin},
    {"m_pMenuItemRequest", &VWGuildInfo::m_pMenuItemRequest},
    {"m_pLabelRequest", &VWGuildInfo::m_pLabelRequest},
    {"m_pEditBoxSignature", &VWGuildInfo::m_pEditBoxSignature},
    {"m_pLabelSignature", &VWGuildInfo::m_pLabelSignature},
    {"m_pMenuItemOK", &VWGuildInfo::m_pMenuItemOK},
    {"onMenuClose", &VWGuildInfo::exit},
    {"onMenuOK", &VWGuildInfo::onMenuOK},
};

void VWGuildInfo::build() {
    const bool edits = MGuild::isOfficer();
    at(m_pLabelTitle).text(MLanguage::getString(edits ? "修改信息" : "公会信息"));
    at(m_pMenuItemOK, 0).text(MLanguage::getString(edits ? "保存" : "确定"));
    // The choices start from the guild's present terms, so saving with only the signature changed
    // passes the same terms back.
    m_choices.choose(MGuild::joinCondition(), MGuild::request());
    m_choices.bind(*this, at(m_pMenuItemJoin).visible(edits), at(m_pMenuItemRequest).visible(edits));
    m_pEditBoxSignature->setText(MGuild::signature());
    m_pEditBoxSignature->setVisible(edits);
    at(m_pLabelJoin).visible(!edits).text(MGuild::nameOfJoin(MGuild::joinCondition()));
    at(m_pLabelRequest).visible(!edits).text(MGuild::nameOfRequest(MGuild::request()));
    at(m_pLabelSignature).visible(!edits).text(wordsOfGuild(MGuild::signature()));
}

void VWGuildInfo::onMenuOK() {
    // The role is read anew at the press. A player who lost their office while the dialog was open
    // just closes it and changes nothing.
    if (!MGuild::isOfficer()) return exit();
    MGuild::setCharter({m_pEditBoxSignature->text(), m_choices.join(), m_choices.request()},
                       {this, [](VWGuildInfo& dialog) {
                            // Set before exit(), so that the message is already waiting when the
                            // dialog leaves.
                            dialog.tellWhenLeft([] { tell("信息修改成功！"); });
                            dialog.exit();
                        }});
}
