/*
 * Builds the city's buttons from one table and keeps them up to date. Each row names a feature,
 * its pictures and the conditions under which it shows; build makes a node for each, and refresh
 * then decides on visibility, number, glow and place. Build must run first, as refresh works on
 * the list that it fills. Buttons without a place of their own share a row that closes up when one
 * is hidden.
 */
#include "Classes/Modules/Town/City/CityButtons.h"

#include "Classes/Channel/Trackers.h"
#include "Classes/Modules/Activities/Activity/MActivity.h"
#include "Classes/Modules/Activities/MoneyTree/MMoneyTree.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Tasks/ExtraTask/MExtraTask.h"
#include "Classes/Modules/Tasks/Task/MTask.h"
#include "Classes/Modules/Town/City/Features.h"
#include "Classes/Modules/Town/City/VWFirstPurchase.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"

// One row of the table. It holds the feature by reference, so the feature must outlive the table,
// and buttonOf can find it by its address.
struct CityButton {
    const char* member;  // As scripts and logs know it.
    const Feature& feature;
    const char* picture;
    const char* glow = nullptr;  // Below download/animates/.
    bool (*isShown)() = nullptr;
    Vec2 place{};  // Else in the row.
    bool counts = true;
    bool (*hasNews)() = nullptr;            // Beside what its feature counts.
    const char* floatingPicture = nullptr;  // It floats, and with news looks like this.
    const char* sound = "click.mp3";
    const char* event = nullptr;  // For the analytics.
};

namespace {

constexpr int GlowTag = 2;
constexpr Vec2 TasksPlace{1080, 74};

bool hasActivities() { return !GameTerms::isSwitchedOff(GameTerms::huodongOfStem()); }
bool hasFirstGift() {
    return PlayerVip::getPayMoney() <= 0 && !GameTerms::isSwitchedOff(GameTerms::vipOfStem());
}

// All three must hold: the feature is open, days remain, and there are tasks to show.
bool isInFirstWeek() {
    return Features::SevenDays.isOpen() && MTask::remained_7rrw_Day() > 0 &&
           !MTask::get7rrwTaskOfTask().empty();
}
// Two rows of the table lead to the same feature and ask this in opposite ways, so at most one of
// them is visible at a time.
bool are888Ahead() { return MExtraTask::todaysGoal_is888() && !MTask::isGetted_888_7rrw_task(); }

const Feature FirstGift{[] {
    if (const auto gift = VWFirstPurchase::createFromCCB()) gift->show();
}};

// The order here is the order on the screen for those without a place. Buttons and their callbacks
// keep references to these entries, which therefore must not be temporary.
const CityButton CityButtonRows[] = {
    {.member = "m_pMenuItemHelp",
     .feature = Features::Tasks,
     .picture = "ui/city/tasks.png",
     .glow = "city/help",
     .place = TasksPlace},
    {.member = "m_pMenuItemTask",
     .feature = Features::Challenges,
     .picture = "ui/arena/an_rwjs.png",
     .glow = "city/water",
     .place = {972, 74},
     .floatingPicture = "ui/arena/an_rwjf2.png",
     .sound = "dialogue.mp3",
     .event = "task"},
    {.member = "m_pMenuItemActivitys",
     .feature = Features::Activities,
     .picture = "ui/city/activity.png",
     .glow = "city/lb",
     .isShown = hasActivities,
     .hasNews = MActivity::isHasNewHuodong,
     .sound = "dialogue.mp3"},
    {.member = "m_pMenuItemExtraReward",
     .feature = Features::Welfare,
     .picture = "ui/city/welfare.png",
     .isShown = hasActivities,
     .sound = "dialogue.mp3",
     .event = "feedback"},
    {.member = "m_pUIMenuItemQd",
     .feature = Features::SevenDays,
     .picture = "ui/city/seven_days.png",
     .glow = "vip/seven_day",
     .isShown = [] { return isInFirstWeek() && !are888Ahead(); },
     .counts = false},
    {.member = "m_pUIMenuItemQd_ba",
     .feature = Features::SevenDays,
     .picture = "ui/city/gift_888.png",
     .glow = "vip/send",
     .isShown = [] { return isInFirstWeek() && are888Ahead(); },
     .counts = false},
    {.member = "m_pUIMenuItemLB",
     .feature = FirstGift,
     .picture = "ui/city/first_pay.png",
     .isShown = hasFirstGift},
    {.member = "m_pUIMenuItemTitle",
     .feature = Features::Titles,
     .picture = "ui/city/titles.png",
     .glow = "title/title",
     .isShown = [] { return Features::Titles.isOpen(); },
     .counts = false},
    {.member = "m_pMenuItemTurnplate",
     .feature = Features::LuckyWheel,
     .picture = "ui/city/wheel.png",
     .isShown = MActivity::isTurnplateOpen},
    {.member = "m_pMenuItemTree",
     .feature = Features::MoneyTree,
     .picture = "ui/city/tree.png",
     .isShown = MMoneyTree::isOpen},
};

void letFloat(Node& group, const CityButton& row, bool isEager) {
    at(&group, 0, 0)
        .as<UIMenuItemImage>()
        ->setNormalImage(Sprite::create(isEager ? row.floatingPicture : row.picture));
    // A button can be halfway through a bob when its state changes. The old movement is stopped
    // and the place restored first, or the new one would start from wherever the button happened
    // to be.
    group.stopActions();
    group.setPosition(row.place);
    group.run(isEager ? act::bob(0.5, {0, 12}) : act::bob(1, {0, 6}));
}

}  // namespace

void CityButtons::build(const std::function<void(const Feature&)>& pressed) {
    for (const CityButton& row : CityButtonRows) {
        const Ref<Node> group = SceneFile::load("city_button.ccbi");
        auto* button = at(group, 0, 0).as<UIMenuItemImage>();
        if (!button) return;
        button->setNormalImage(Sprite::create(row.picture));
        button->notes().member = row.member;
        // The row is captured by reference, as the table lasts as long as the program, but the
        // callback is copied, since the caller's may be gone when the button is pressed.
        at(button).pressed(row.sound, [&row, pressed] {
            if (row.event) MTalkingData::trackEvent(row.event);
            pressed(row.feature);
        });
        // For buttons of the common row this is only the origin; refresh moves them to where they
        // belong.
        group->setPosition(row.place);
        if (row.floatingPicture) letFloat(*group, row, false);
        addChild(group);
        m_buttons.push_back({row, group});
    }
    if (MLevel::shouldTutorial() && MTask::isPointedAt())
        m_taskArrow = playEffect(this, {.folder = "download/animates/city/",
                                        .name = "arrows",
                                        .place = TasksPlace + Vec2{0, 76},
                                        .loops = true});
}

void CityButtons::refresh() {
    constexpr float Step = 108;
    // Only build puts the arrow up, so once taken away here it does not come back with a later
    // refresh.
    if (m_taskArrow && !MTask::isPointedAt()) m_taskArrow->removeFromParent();
    // Visible buttons stand at x = 76, 184, 292 and so on. A hidden one does not advance the
    // place, so it leaves no gap.
    Vec2 inRow{76, 74};
    for (Shown& button : m_buttons) {
        const CityButton& row = button.row;
        const bool isShown = !row.isShown || row.isShown();
        // A hidden button counts as having no news, which also puts out its glow.
        const int count = isShown ? row.feature.countOfNews() : 0;
        button.group->setVisible(isShown);
        // The dot stops at 99, and rows that do not count get 0. The glow below still uses the
        // real count: three pieces of news for the seven days make that button glow without a
        // number.
        if (auto* dot = at(button.group, 1).as<RedDot>()) dot->setCount(row.counts ? std::min(count, 99) : 0);
        setGlowing(button, count > 0 || (isShown && row.hasNews && row.hasNews()));
        // A place of {0, 0} means none was given, so a button cannot be fixed at exactly that
        // point.
        if (!isShown || row.place != Vec2{}) continue;
        button.group->setPosition(inRow);
        inRow.x += Step;
    }
}

void CityButtons::setGlowing(Shown& button, bool glows) {
    const CityButton& row = button.row;
    // The exchange stores the new state and returns the old one, so a refresh without a change
    // neither restarts the effect nor adds a second. Rows without a glow leave before this, so a
    // floating picture changes only if its row has a glow too.
    if (!row.glow || std::exchange(button.glows, glows) == glows) return;
    if (row.floatingPicture) letFloat(*button.group, row, glows);
    if (!glows) return button.group->removeChild(GlowTag);
    // The glow "city/help" is split into the folder download/animates/city/ and the name help, so
    // it needs a slash. The effect lies behind the button, and its tag lets the line above remove
    // it.
    const std::vector<std::string> path = split(row.glow, "/");
    playEffect(button.group, {.folder = "download/animates/" + path[0] + "/",
                              .name = path[1],
                              .place = {0, 8},
                              .blend = LightBlend,
                              .loops = true,
                              .z = -1,
                              .tag = GlowTag});
}

// Compares addresses, so a copy of a feature finds nothing. Where two rows share a feature, the
// visible one is returned; with none visible the result is null, which callers must expect.
Node* CityButtons::buttonOf(const Feature& feature) const {
    for (const Shown& button : m_buttons)
        if (&button.row.feature == &feature && button.group->isVisible()) return button.group->child({0, 0});
    return nullptr;
}
