#pragma once

#include <atomic>
#include <optional>
#include <string>

// What the phone says about itself, and its clipboard. Main thread.
class Device {
public:
    static std::string appVersion();
    static std::string packageName();  // As the phone knows the app.
    // Tells this device from others: that of its network card, or made up where there is none. Read
    // once and kept in the settings, so that it stays when the card changes.
    static std::string macAddress();
    // False asks the player before large downloads. A cable counts as Wi-Fi.
    static bool isWiFiActive();
    static bool lowMemory();
    // In seconds; 0 when there is no such sound.
    static double durationOfSound(const std::string& name);

    // Ends the client in order, after this frame. Any thread, and a signal's handler.
    static void quit() { m_isQuitting = true; }
    static bool isQuitting() { return m_isQuitting; }
    static void stay() { m_isQuitting = false; }  // For another game in the same process.

    static void copyText(const std::string& text);

    // For tests and scripted runs: what is set here is said in place of the truth.
    struct Facts {
        std::optional<std::string> appVersion;
        std::optional<std::string> macAddress;
        std::optional<bool> wiFiActive;
        std::optional<bool> lowMemory;
    };
    static void pretend(Facts facts);

private:
    static inline std::atomic<bool> m_isQuitting = false;
};
