/*
 * Lists the guilds of the last search, each with buttons to visit or join. The ids are taken once
 * in build(); later changes of the model refresh the rows but not which guilds are listed. When
 * the guild lesson is due, a guide points at the first join button, and join() passes the lesson
 * on to the application dialog or ends it.
 */
#include "Classes/Modules/Guild/Joining/VGuildSearchResult.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Guild/Joining/VWGuildSearch.h"
#include "Classes/Modules/Guild/Joining/VWGuildSearchApply.h"
#include "Classes/Modules/Guild/Shared/GuildPieces.h"
#include "Classes/Modules/Guild/Shared/GuildRow.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/scene/Bindings.h"

const ViewBindings<VGuildSearchResult> VGuildSearchResult::bindings = {
    {"m_pMenuItemSearch", &VGuildSearchResult::m_pMenuItemSearch},
    {"m_pNodeTable", &VGuildSearchResult::m_pNodeTable},
    {"m_pNodeEmpty", &VGuildSearchResult::m_pNodeEmpty},
    {"onMenuBack", &VGuildSearchResult::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuSearch", &VGuildSearchResult::onMenuSearch},
};

void VGuildSearchResult::build() {
    m_guilds = MGuild::foundGuilds();
    m_table =
        addGuildList(m_pNodeTable, {"guild_search_result_cell", 140, [this] { return std::ssize(m_guilds); },
                                    [this](At row, int i) { fill(row, i); }});
    at(m_pNodeEmpty).visible(m_guilds.empty());
    followModel([this] { m_table->refresh(); });
    // The try is taken only if the lesson is due, as the second test is skipped otherwise.
    if (!Lessons::Guild.isDue() || !Lessons::Guild.takeTry("guild list")) return;
    // Without a first row, or with a request already sent to that guild, there is nothing to
    // teach, so the lesson ends here. This also makes sure that row 0 exists for the guide below.
    if (m_guilds.empty() || MGuild::hasApply(m_guilds[0])) return MTutorial::finishTutorial("clan");
    // Touches are blocked for as long as the guide is delayed, so the player can't tap anything
    // before it appears.
    blockTouchesFor(*this, 0.6);
    once(0.6, "guide", [this] {
        m_guide.start({{.lit = m_table->contentAt(0).child(JoinTag).node(),
                        .clickable = true,
                        .pointer = GuideStep::Right,
                        .seat = 1,
                        .speech = guideSays("yd_gh_4", {.text = VWTutorialNPC::POS_TEXT_RIGHT})}});
    });
}

void VGuildSearchResult::fill(At row, int index) {
    // A copy, since the buttons' callbacks capture it and run long after this method has returned.
    const std::string guild = m_guilds[index];
    showGuildRow(row.child(GuildTag), guild);
    row.child(VisitTag).pressed([guild] { MGuild::visitGuild(guild); });
    row.child(TermsTag, 0).text(MGuild::nameOfJoin(MGuild::joinConditionOfGuild(guild)));
    row.child(TermsTag, 1).text(MLanguage::getString("对战 %1%", {MGuild::PKOfGuild(index)}));
    row.child(SignatureTag).text(wordsOfGuild(MGuild::signatureOfGuild(guild)));
    showJoinButton(row.child(JoinTag).pressed([=, this] { join(guild); }), guild, "加入");
}

void VGuildSearchResult::join(const std::string& guild) {
    // Read before the guide is stopped, which would lose the answer.
    const bool isGuided = m_guide.isRunning();
    m_guide.stop();
    // If no dialog opens, nothing else would end the lesson.
    if (!VWGuildSearchApply::offer(guild, *this, isGuided) && isGuided) MTutorial::finishTutorial("clan");
}

void VGuildSearchResult::onMenuSearch() { addDialog<VWGuildSearch>(*this); }

void VGuildSearchResult::onMenuBack() {
    MGuild::showGuild();
    orBackToHub();
}
