/*
 * Fetches the announcements and the forecast from the server and prepares them for display.
 * Announcements pass straight to the view that asked, whereas the forecast is stored and filtered
 * by the server's clock on each reading. Picture names are checked before they become paths, and a
 * forecast's pictures are looked up in a folder for downloads. Whether the board opens by itself
 * is worked out once and then remembered until it is set or the player logs out.
 */
#include "Classes/Modules/Activities/Activity/MAnnounce.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "Classes/Modules/Tasks/CheckIn/MCheckIn.h"
#include "Classes/ViewBase/Toolbox.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace {

// isDueToday reads and markShownToday writes under this one key, so it must stay the same for
// both.
constexpr const char* BoardShown = "gsb_gg";

// A name from the server may become part of a path only when it is nothing but a name.
std::string plainName(const JsonValue& name) {
    // A slash is refused separately, so not even a subfolder of the right place can be named.
    // Callers take the empty result as having no picture.
    const std::string text = name.toText();
    return text.find('/') == text.npos && Files::safePath("notice", text) ? text : "";
}

// Both replies nest their rows alike, with the name appearing twice on the way down.
const JsonValue& rowsIn(const JsonValue& reply, const char* name) {
    return reply["data"][name][name]["base"]["base"];
}

// Splits each date into year, month and day and leaves out the year: parts 05 and 01 up to 05 and
// 07 fill the four places in that order. A date that doesn't split into three gives an empty
// period.
std::string periodOfForecast(const JsonValue& row) {
    const auto first = split(row["show_start_time"].textView(), "-"),
               last = split(row["show_end_time"].textView(), "-");
    if (first.size() != 3 || last.size() != 3) return {};
    return formatPrintf(MLanguage::getString("%s月%s日到%s月%s日"), {first[1], first[2], last[1], last[2]});
}

}  // namespace

MAnnounce* MAnnounce::instance() { return Session::manager<MAnnounce>(); }

bool MAnnounce::isDueToday() {
    return MCheckIn::isShownToday(MCheckIn::CheckInShown) && !MCheckIn::isShownToday(BoardShown);
}

void MAnnounce::markShownToday() { MCheckIn::markShownToday(BoardShown); }

// The first call fixes the answer, so marking the board as shown doesn't alter it; setIsInCity
// does. Logging out clears it to be worked out again.
bool MAnnounce::getIsInCity() {
    std::optional<bool>& isDue = instance()->m_player.isDue;
    if (!isDue) isDue = isDueToday();
    return *isDue;
}

void MAnnounce::getActivityData(ForView<std::vector<Announcement>> listed) {
    const auto answered = [listed](const JsonValue& reply) {
        std::vector<Announcement> board;
        for (const JsonValue& row : rowsIn(reply, "board").items()) {
            // A refused name leaves just the prefix and ".png"; the badge then stays empty unless
            // a picture of that very name exists.
            const std::string badge = "text/bq_gg_" + plainName(row["board_type"]) + ".png";
            board.push_back(
                {row["title_sc"].asText(), row["board_sc"].asText(), Files::exists(badge) ? badge : ""});
        }
        listed(board);
    };
    MNetwork::request({"Player.board"}, {.answered = answered});
}

void MAnnounce::getActivity_ygData(ForView<> listed, const std::string& ifNone) {
    // Null stands for no answer yet, and hasForecastCome relies on it. The former forecast is
    // dropped before asking, so it can't pass for the new one.
    instance()->m_player.forecast = nullptr;
    const auto answered = [=](const JsonValue& reply) {
        const JsonValue& rows = rowsIn(reply, "forecast");
        // Anything but a list is stored as an empty list and not as null, so the answer counts as
        // come even when it holds nothing.
        instance()->m_player.forecast = rows.isList() ? rows : JsonValue::list();
        rows.empty() ? toast(ifNone) : listed();
    };
    MNetwork::request({"Player.forecast"}, {.answered = answered});
}

// Both ends of the announcing time are included. The filter runs on each call, so the result can
// change with the clock without a new request.
std::vector<MAnnounce::Forecast> MAnnounce::forecasts() {
    const long now = ServerClock::nowTime();
    std::vector<Forecast> shown;
    for (const JsonValue& row : instance()->m_player.forecast.items())
        if (ServerClock::dateToTime(row["forecast_start_time"].asText()) <= now &&
            now <= ServerClock::dateToTime(row["forecast_end_time"].asText()))
            shown.push_back({plainName(row["title"]), plainName(row["img_name"]), periodOfForecast(row)});
    return shown;
}

// Gathers names whose file isn't there yet. Each is listed once, even if several forecasts share a
// picture, and refused names, being empty, are skipped.
std::vector<std::string> MAnnounce::missingPictures() {
    std::vector<std::string> missing;
    for (const Forecast& forecast : forecasts())
        for (const std::string& name : {forecast.picture, forecast.title})
            if (!name.empty() && pathOfPicture(name).empty() && std::ranges::count(missing, name) == 0)
                missing.push_back(name);
    return missing;
}

// Checks the name again while joining it to the folder, then that the file exists, so a path that
// comes back can be opened at once.
std::string MAnnounce::pathOfPicture(const std::string& name) {
    const auto path = Files::safePath(Files::writableDir() + PictureFolder, name);
    return path && Files::exists(*path) ? *path : "";
}
