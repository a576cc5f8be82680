#pragma once

#include <optional>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// The board of announcements, whether it has news and is due by itself; and the forecast of activities, whose
// pictures are fetched when they are first wanted.
class MAnnounce : public Module {
public:
    struct Announcement {
        std::string title, text;
        std::string badge;  // A picture; empty when there is none for its kind.
    };
    struct Forecast {
        std::string title, picture;  // File names; empty for one that is no plain name.
        std::string period;
    };

    static MAnnounce* instance();

    static bool hasNewAnnounce() { return instance()->m_player.news.toInt() != 0; }
    // Once for each day of play, after that day's check-in.
    static bool isDueToday();
    static void markShownToday();
    // The board is about to open by itself, so other notices wait. Decided once a login; over once it has.
    static bool getIsInCity();
    static void setIsInCity(bool isDue) { instance()->m_player.isDue = isDue; }
    static void getActivityData(ForView<std::vector<Announcement>> listed);

    // `listed` runs when the server has any, also one that isn't to be shown now; else `ifNone` is said.
    static void getActivity_ygData(ForView<> listed, const std::string& ifNone);
    static std::vector<Forecast> forecasts();  // Those that are announced now.
    static bool hasForecastCome() { return !instance()->m_player.forecast.isNull(); }
    static std::vector<std::string> missingPictures();
    static constexpr const char* PictureFolder = "download/images/notice/";  // Below the writable one.
    static std::string pathOfPicture(const std::string& name);               // Empty while it isn't here.

    void updateData(const JsonValue& data) override { mergeMember(m_player.news, data, "board_new"); }
    void onLogout() override { m_player = {}; }

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    struct Player {
        JsonValue news;
        std::optional<bool> isDue;
        JsonValue forecast;
    };
    Player m_player;
};
