/*
 * Turns one talk of the guide's JSON into story lines and wraps them in a panel whose callbacks
 * drive the battlefield. createPannel() has linesOf() build the lines through guideLine(), which
 * asks the running battle for cards and names, so the fighters that a talk mentions must be in
 * place by then. While the panel plays, each spoken line relights the field for its speaker. When
 * it ends, the light is reset and carryOut() posts the event that takes the battle further.
 */
#include "Classes/Battle/Story/BattleGuide.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/Modules/Campaign/Monster/MMonster.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Widgets/Story/StoryPannel.h"
#include "engine/core/Text.h"

namespace {

constexpr std::pair<std::string_view, BattleEvent::Pointer> guidePointers[] = {
    {"occupation", BattleEvent::Pointer::Career},
    {"wuxing", BattleEvent::Pointer::Nature},
    {"beskill", BattleEvent::Pointer::Ultimate}};

// "hero21" is whoever stands at place 1 of team 2.
bool namesPlace(std::string_view key) { return contains(key, "hero") && key.size() >= 6; }
// Ask namesPlace() first: its minimum length of 6 is what makes indexes 4 and 5 exist. Team and
// place are one digit each.
int teamOf(std::string_view key) { return key[4] - '0'; }
int placeOf(std::string_view key) { return key[5] - '0'; }

// The cases are tried in this order, and a speaker that fits none is returned unchanged, so a talk
// can name a card directly.
std::string characterOf(std::string_view speaker) {
    if (speaker == "player") return MPlayerData::leader_card();
    if (contains(speaker, "monster")) return MMonster::modelOfId(speaker);
    if (namesPlace(speaker)) return theBattle().getCardId(teamOf(speaker), placeOf(speaker));
    return std::string(speaker);
}

// Leader type 1 speaks the text under "player", type 2 the one under "player2". Variants for other
// leaders match neither branch and are skipped, because their names contain "player" too. Should
// several other names stand in one entry, the last one wins.
StoryMsg guideLine(std::string_view speaker, const JsonValue& words) {
    const int leader = MPlayerData::leader_card_type();
    const std::string ownVariant = leader == 1 ? "player" : "player" + std::to_string(leader);
    StoryMsg line{.character = characterOf(speaker), .voice = words["sound"].asText()};
    for (const auto& [name, text] : words.members()) {
        if (name == ownVariant) {
            line.name = MPlayerData::name();
            line.text = text.asText();
        } else if (name != "sound" && !contains(name, "player")) {
            line.name =
                namesPlace(name) ? theBattle().getCardName(teamOf(name), placeOf(name)) : std::string(name);
            line.text = StoryLines::withPlayerName(text.asText());
        }
    }
    return line;
}

// Posts exactly one event on every path. An unknown type, or an indicator whose widget is not in
// guidePointers, ends at GuideGoesOn.
void carryOut(const JsonValue& action) {
    const std::string type = action["type"].asText(), card = action["cardId"].asText();
    if (type == "end") return BattleEvent::NextFight.post();
    if (type == "cast_combine_skill") return BattleEvent::GuideTeamSkill.post();
    for (const auto& [widget, pointer] : guidePointers)
        if (type == "indicator" && action["widget"].textView() == widget)
            return BattleEvent::GuidePoints.post(card == "player" ? MPlayerData::leader_card() : card,
                                                 pointer, action["des"].asText());
    BattleEvent::GuideGoesOn.post();
}

}  // namespace

std::vector<StoryMsg> BattleGuide::linesOf(const JsonValue& talk) {
    std::vector<StoryMsg> lines;
    for (const auto& [key, entry] : talk.members()) {
        if (key == "action_end") continue;
        for (const auto& [speaker, words] : entry.members()) {
            StoryMsg line = guideLine(speaker, words);
            // The search is by resolved character, not by the JSON's speaker, so two keys that
            // lead to the same card share a side. Speakers A, B, C, A stand Left, Right, Left,
            // Left: C faces B, and A returns to its first side.
            const auto earlier = std::ranges::find(lines, line.character, &StoryMsg::character);
            const bool followsLeft = !lines.empty() && lines.back().side == StoryMsg::Left;
            line.side = earlier != lines.end() ? earlier->side
                        : followsLeft          ? StoryMsg::Right
                                               : StoryMsg::Left;
            lines.push_back(std::move(line));
        }
    }
    return lines;
}

// The callbacks hold the scene by reference, so it has to outlive the panel.
Ref<StoryPannel> BattleGuide::createPannel(const JsonValue& talk, const BattleScene& scene) {
    // At once, not by an event: the field darkens together with the panel's shade.
    const auto light = [&scene](std::optional<std::string_view> speaker) {
        if (BattleField* field = scene.getBattleField()) field->lightSpeaker(speaker);
    };
    // The action is copied into the callback, which therefore does not need the talk any more when
    // the panel ends.
    return StoryPannel::create({.lines = linesOf(talk),
                                .ended = [=, action = talk["action_end"]] { light({}), carryOut(action); },
                                .spoken = [=](const StoryMsg& line) { light(line.character); },
                                .keepsMusic = true,
                                .nameOpacity = 255});
}
