#pragma once

#include <optional>

#include "Classes/ModuleBase/Time/Patience.h"
#include "Classes/Modules/Town/City/CityGuide.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

class VWCityHead;
class VWidget;
enum class Building;
struct Feature;

// The page between all others: the town, the buttons over it and the top bar, kept in step with the player
// each second. It knows where the buildings lead, and what the player hears of on arrival: newly opened
// features, a lesson, or else the inbox and the announcements.
class VCity : public VScene {
public:
    static Ref<VCity> createFromCCB() { return loadView<VCity>("city.ccbi"); }
    static const ViewBindings<VCity> bindings;
    VCity();
    ~VCity() override;

    void enter(Building building);
    void showEgg();
    void showEggHeroDetail(int index);
    void showEquip();
    void showVPlayerData();
    // After those that wait already. Gives the seconds until all have been read.
    double announce(const std::string& news);
    void startLessonOrArrive();
    void refresh();

    CityGuide& guide() { return *m_guide; }

    void onLoaded();
    void onEnter() override;
    void onEnterFinished() override;
    std::string music() const override { return Music::City; }
    void onChildExit(View*, const JsonValue&) override { refresh(); }

private:
    void announceOpenings();
    void arrive();
    void showInbox();
    void endLesson();
    void openSubView(std::string_view sub);
    void showDialog(const Ref<VWidget>& dialog, const JsonValue& parameters = {});
    void leaveBy(const Feature& button);

    void onMenuArena();
    void onMenuEquip();
    void onMenuLevel();
    void onMenuDrift();
    void onMenuGuild();
    void onMenuBathhouse();
    void onMenuHouse();
    void onMenuDriftTask();
    void onMenuStore();
    void onMenuEgg() { showEgg(); }
    void onMenuFarm();
    void onMenuShowBag();

    Ref<CityTown> m_pNodeBuildings;
    Ref<CityButtons> m_pButtons;
    Ref<VWCityHead> m_pVWCityHead;
    Ref<UIMenuItemImage> m_pMenuItemShowBag;
    Ref<Sprite> m_pSpriteNew;
    std::optional<CityGuide> m_guide;
    Patience m_patience;     // With the new day's tasks.
    double m_newsEndAt = 0;  // By its own clock.
    bool m_hasInbox = false;
};
