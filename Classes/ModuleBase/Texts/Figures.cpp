/*
 * Writes counts in units of ten thousand or a hundred million and cuts, not rounds, the digits
 * that do not fit. exactCount lets shortCount do the writing when the cut loses nothing.
 */
#include "Classes/ModuleBase/Texts/Figures.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "engine/core/Text.h"

namespace {

constexpr long long Myriad = 10'000;

long long unitOf(long long count) { return count >= Myriad * Myriad ? Myriad * Myriad : Myriad; }

int decimalsOf(long long count) {
    const long long whole = count / unitOf(count);
    return whole >= 100 ? 0 : whole >= 10 ? 1 : 2;
}

}  // namespace

std::string shortCount(long long count) {
    if (count < Myriad) return std::to_string(count);
    const long long unit = unitOf(count), hundredths = count % unit / (unit / 100);
    std::string part =
        formatText(hundredths < 10 ? "0%1%" : "%1%", {hundredths}).substr(0, decimalsOf(count));
    // 12345 leaves "23" here and becomes 1.23万; 120000 leaves "0", which is erased whole and takes
    // the point with it.
    part.erase(part.find_last_not_of('0') + 1);
    const std::string figure = std::to_string(count / unit) + (part.empty() ? "" : '.' + part);
    return MLanguage::getString(unit == Myriad ? "%1%万" : "%1%亿", {figure});
}

std::string exactCount(long long count) {
    constexpr long long Steps[] = {1, 10, 100};
    // 12300 passes, but 12345 does not, as 12345 % 100 leaves 45.
    const bool isExact = count >= Myriad && count % (unitOf(count) / Steps[decimalsOf(count)]) == 0;
    return isExact ? shortCount(count) : std::to_string(count);
}
