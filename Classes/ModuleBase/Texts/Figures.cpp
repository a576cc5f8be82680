#include "Classes/ModuleBase/Texts/Figures.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/core/Text.h"

std::string shortCount(long long count) {
    constexpr long long Myriad = 10'000;
    if (count < Myriad) return std::to_string(count);
    const long long unit = count >= Myriad * Myriad ? Myriad * Myriad : Myriad;
    const long long whole = count / unit, hundredths = count % unit / (unit / 100);
    const int decimals = whole >= 100 ? 0 : whole >= 10 ? 1 : 2;
    std::string part = formatText(hundredths < 10 ? "0%1%" : "%1%", {hundredths}).substr(0, decimals);
    part.erase(part.find_last_not_of('0') + 1);
    const std::string figure = std::to_string(whole) + (part.empty() ? "" : '.' + part);
    return MLanguage::getString(unit == Myriad ? "%1%万" : "%1%亿", {figure});
}
