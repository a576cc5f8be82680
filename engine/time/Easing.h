#pragma once

#include <cmath>

// Courses of t from 0 to 1 for TimedAction::ease. The parameter is the rate, or the period of a swing.
namespace ease {

inline constexpr float Pi = 3.14159265f;

inline float in(float t, float rate) { return std::pow(t, rate); }
inline float out(float t, float rate) { return std::pow(t, 1 / rate); }
inline float inOut(float t, float rate) {
    return t < 0.5f ? std::pow(2 * t, rate) / 2 : 1 - std::pow(2 - 2 * t, rate) / 2;
}
inline float sineOut(float t, float) { return std::sin(t * Pi / 2); }
inline float sineInOut(float t, float) { return (1 - std::cos(t * Pi)) / 2; }
inline float elasticOut(float t, float period) {
    if (t <= 0 || t >= 1) return t;
    if (period <= 0) period = 0.3f;
    return std::pow(2.f, -10 * t) * std::sin((t - period / 4) * 2 * Pi / period) + 1;
}
inline float backOut(float t, float) {
    constexpr float overshoot = 1.70158f;
    t -= 1;
    return t * t * ((overshoot + 1) * t + overshoot) + 1;
}

}  // namespace ease
