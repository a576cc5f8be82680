/*
 * One table gives each grade its colour, plate and star name, and the functions read it with the
 * grade as index. A number outside 0 to HighestQuality gets the colour and plate of row 0, but no
 * star name.
 */
#include "Classes/ModuleBase/Texts/Quality.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/core/Text.h"
#include "libs/richtext/RichText.h"

namespace {

struct QualityLook {
    Color color;
    const char* plate;
    const char* stars;
};

// A higher HighestQuality needs a new row here: a missing one would hold null pointers, which
// std::string can't take.
constexpr QualityLook QualityLooks[HighestQuality + 1] = {
    {{255, 255, 255}, "", "全部"},
    {{189, 248, 69}, "ui/common/zd_lv.png", "一星"},
    {{168, 252, 255}, "ui/common/zd_lan.png", "二星"},
    {{233, 168, 255}, "ui/common/zd_zi.png", "三星"},
    {{255, 201, 57}, "ui/common/zd_cheng.png", "四星"},
    {{255, 124, 108}, "ui/common/zd_hong.png", "五星"},
    {{244, 71, 255}, "ui/common/zd_zh.png", "六星"},
};

bool isQuality(int quality) { return quality >= 0 && quality <= HighestQuality; }
const QualityLook& lookOfQuality(int quality) { return QualityLooks[isQuality(quality) ? quality : 0]; }

}  // namespace

Color colorOfQuality(int quality) { return lookOfQuality(quality).color; }

std::string plateOfQuality(int quality) { return lookOfQuality(quality).plate; }

std::string richTextOfQuality(std::string_view name, int quality) {
    return RichText::colored(colorOfQuality(quality), name);
}

std::string nameOfStars(int stars) {
    return isQuality(stars) ? MLanguage::getString(QualityLooks[stars].stars) : "";
}
