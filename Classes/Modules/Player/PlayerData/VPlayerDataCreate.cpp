/*
 * Lets a new player choose a hero and a name, and hands both to MGameServer. onEnter builds the
 * page once: the list of heroes comes first, since the starting place, the carousel and the
 * lookups by place depend on it. The carousel reports to choose(), which redraws the hero's
 * picture, words and ratings, while the login button reads m_place and the name box. Random names
 * arrive later by callback and wait in m_randomNames until their button is pressed.
 */
#include "Classes/Modules/Player/PlayerData/VPlayerDataCreate.h"

#include <span>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Entry/GameServer/MGameServer.h"
#include "Classes/Modules/Entry/LoginServer/MLoginAccount.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Heroes/HeroFigure.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "libs/UI/UITextBox.h"
#include "libs/UI/scrolling/UISelector.h"

namespace {

constexpr int FirstLeaderPlace = 3, LongestNickname = 8;
constexpr int RatingCount = 3, UsualRating = 3;
constexpr const char* CareerWords[] = {"text/lx_fyx.png", "text/lx_gjx.png", "text/lx_xdx.png",
                                       "text/lx_zlx.png"};
constexpr const char* NatureWords[] = {"text/sx_h.png", "text/sx_s.png", "text/sx_m.png"};

void showWords(At sprite, std::span<const char* const> pictures, int index) {
    // An index outside the list hides the sprite, so a career or nature without a picture leaves
    // no former word standing.
    const bool isKnown = index >= 0 && index < std::ssize(pictures);
    if (sprite.visible(isKnown); isKnown) sprite.picture(pictures[index]);
}

}  // namespace

const ViewBindings<VPlayerDataCreate> VPlayerDataCreate::bindings = {
    {"m_pNodeLeaders", &VPlayerDataCreate::m_pNodeLeaders},
    {"m_pNodeRatings", &VPlayerDataCreate::m_pNodeRatings},
    {"m_pSpriteLight", &VPlayerDataCreate::m_pSpriteLight},
    {"m_pSpriteLeader", &VPlayerDataCreate::m_pSpriteLeader},
    {"m_pSpriteAtkType", &VPlayerDataCreate::m_pSpriteAtkType},
    {"m_pSpriteProperty", &VPlayerDataCreate::m_pSpriteProperty},
    {"m_pLabelLeader", &VPlayerDataCreate::m_pLabelLeader},
    {"m_plabelAtkOrHeal", &VPlayerDataCreate::m_plabelAtkOrHeal},
    {"m_pMenuItemLogin", &VPlayerDataCreate::m_pMenuItemLogin},
    {"onButtonRandom", &VPlayerDataCreate::onButtonRandom},
    {"onButtonLogin", &VPlayerDataCreate::onButtonLogin, PressSound{"botton.mp3"}},
    {"onButtonBack", &VPlayerDataCreate::onButtonBack},
};

void VPlayerDataCreate::onEnter() {
    VScene::onEnter();
    // A second pass would add another name box and another carousel.
    if (!isFirstEntry()) return;
    m_leaders = MGameServer::getSamuraiList();
    askForNames();
    addNameBox();
    // With two heroes the start is place 1, since min(3, 1) is 1; with none, -1 is raised to 0. It
    // must come before addCarousel(), which selects m_place.
    choose(std::max(0, std::min(FirstLeaderPlace, m_leaders.size() - 1)));
    addCarousel();
}

void VPlayerDataCreate::onExit() {
    VScene::onExit();
    // Keeps what was typed even when no login followed. The box is held weakly and made only on
    // the first entry, hence the check.
    if (m_nameBox) Settings::device().set("name", m_nameBox->text());
}

void VPlayerDataCreate::addNameBox() {
    const auto box = UITextBox::textFieldWithPlaceHolder(MLanguage::getString("请输入角色昵称"),
                                                         {.size = 30, .box = {390, 64}});
    box->setMaxLenth(LongestNickname);
    box->setPosition(636, 73);
    box->notes().member = "m_pEditName";
    addChild(box);
    m_nameBox = box;
}

void VPlayerDataCreate::addCarousel() {
    const auto makeHead = [this](int place) {
        const Ref<Node> head = SceneFile::load("login_create_cell.ccbi");
        // leaderAt() turns the place round: of 5 heroes, place 3 is entry 1 of the list.
        at(head, 0).picture(HeroTypes::pathHeadOfId(leaderAt(place)));
        return head;
    };
    const auto carousel = UISelector::create(
        {.size = {668, 239},
         .cell = 158,
         .lineTravels = true,
         .count = [this] { return m_leaders.size(); },
         .make = makeHead,
         .moved = [this](At head, int place, float near, bool) { moveHead(head, place, near); },
         .chosen = [this](int place) { choose(place); }});
    carousel->select(m_place);
    carousel->setAnchor({0, 0});
    m_pNodeLeaders->addChild(carousel);
}

void VPlayerDataCreate::moveHead(At head, int place, float nearness) {
    // The bound lies just under 1 so that rounding does not keep a head off the line. A nearness
    // of 1 gives 1.4 times the size, 0.5 gives 1.2.
    const bool isOnLine = nearness > 0.999f;
    head.scale(1 + 0.4f * nearness).child(1).visible(isOnLine);
    // The place is exchanged only for a head on the line, so a hero speaks once on arriving and
    // again only after another has been there.
    if (!isOnLine || std::exchange(m_greetedPlace, place) == place) return;
    if (const std::string voice = HeroTypes::soundOfId(leaderAt(place)); !voice.empty())
        MSound::playSound(voice + ".mp3");
}

void VPlayerDataCreate::choose(int place) {
    // m_place starts at -1, so the first choice gets through; a repeat of the same place draws
    // nothing anew.
    if (std::exchange(m_place, place) == place) return;
    Settings::device().set("txTag", place);
    const std::string leader = leaderAt(place);
    if (leader.empty()) return;

    const int career = HeroTypes::careerOfId(leader);
    HeroPoses::show(m_pSpriteLeader, leader, HeroPoses::Posing);
    at(m_pLabelLeader).text(HeroTypes::orignalNameOfId(leader));
    at(m_plabelAtkOrHeal).text(MLanguage::getString(career == HeroTypes::Healer ? "治疗：" : "攻击："));
    // CareerWords begins with the defender, whose number is taken off to get an index from 0. A
    // lower career comes out negative and hides the sprite.
    showWords(m_pSpriteAtkType.get(), CareerWords, career - HeroTypes::Defender);
    showWords(m_pSpriteProperty.get(), NatureWords, HeroTypes::natureOfId(leader));
    showRatings(leader);

    const Ref<HeroFigure> figure = make<HeroFigure>();
    // Without this the figures of heroes looked at before would stay beside the new one.
    m_pSpriteLight->removeAllChildren();
    m_pSpriteLight->addChild(figure);
    figure->setHero(leader);
}

void VPlayerDataCreate::showRatings(const std::string& leader) {
    const JsonValue& ratings = GameTerms::detail(leader);
    // A row without a whole number gets the usual 3.
    for (int row = 0; row < RatingCount; ++row)
        at(m_pNodeRatings, row).firstChildren(ratings[row].isInt() ? ratings[row].asInt() : UsualRating);
}

void VPlayerDataCreate::askForNames() {
    MPlayerData::randomName(
        {this, [](VPlayerDataCreate& page, const JsonValue& names) { page.setRandomData(names); }});
}

// Until new names have come the old ones serve again.
void VPlayerDataCreate::onButtonRandom() {
    // An empty list also comes here: names are asked for again, and the box keeps its text until
    // some have arrived.
    if (m_nextName >= m_randomNames.size()) {
        m_nextName = 0;
        askForNames();
    }
    if (m_randomNames.size() > 0) m_nameBox->setString(m_randomNames[m_nextName++].asText());
}

void VPlayerDataCreate::onButtonLogin() {
    m_nameBox->closeKeyboard();  // It may still be putting a word together.
    const MGameServer::NewPlayer player{m_nameBox->text(), leaderAt(m_place)};
    // Stored before the checks, so a name that is turned down is kept as well.
    Settings::device().set("samurai_key", player.hero);
    Settings::device().set("name", player.name);
    Settings::device().flush();
    // Both checks must leave before the button is put to rest, as the callback that wakes it comes
    // only with a request.
    if (player.name.empty()) return tell("昵称不能为空!");
    if (hasBlank(player.name)) return tell("昵称不能包含空格");

    // One player is enough: the button rests until the server has said no.
    m_pMenuItemLogin->parent()->setTouchEnabled(false);
    MGameServer::instance()->newCreateLogin(
        player, {this, [](VPlayerDataCreate& page) { page.setLoginMenuEnable(); }});
}

void VPlayerDataCreate::setLoginMenuEnable() { m_pMenuItemLogin->parent()->setTouchEnabled(true); }

void VPlayerDataCreate::onButtonBack() {
    JsonValue parameters = value();
    // MPlayerData::showCreation() opens the page with "loginCh", which leads back to the server
    // list; other types return to the account login.
    if (parameters["loginType"].textView() != "loginCh")
        return MLoginAccount::instance()->showView(parameters, nullptr);
    parameters.set("lastScene", "CreatePlyer");
    MGameServer::showServerList(parameters);
}
