#include "Classes/ModuleBase/Texts/Figures.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"

std::string shortCount(long long count) {
    constexpr long long Myriad = 10'000;
    if (count < 10 * Myriad) return std::to_string(count);
    const bool isHuge = count >= Myriad * Myriad;
    const long long tenths = count / (isHuge ? Myriad * Myriad / 10 : Myriad / 10);
    std::string figure = std::to_string(tenths / 10);
    if (tenths < 1000 && tenths % 10 != 0) figure += '.' + std::to_string(tenths % 10);
    return MLanguage::getString(isHuge ? "%1%亿" : "%1%万", {figure});
}
