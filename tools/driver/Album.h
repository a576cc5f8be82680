#pragma once

#include <functional>
#include <set>
#include <string>

// Saves a picture of each page and dialog, named after its class, the first time that it is in front and has
// come to rest.
class Album {
public:
    Album(std::string folder, std::function<void(const std::string& file)> save);

    // Once a frame. True while a view waits for its picture: nobody should touch it meanwhile.
    bool watch(double seconds);
    // The stage as it is now: "guide_001.png" and on.
    void addNumbered(const std::string& name);

private:
    std::string m_folder;
    std::function<void(const std::string& file)> m_save;
    std::set<std::string> m_taken;
    std::string m_sitter;  // The view that is waited for,
    std::string m_look;    // and its buttons and texts in the last frame.
    int m_numbered = 0;
    double m_waited = 0;
    double m_rested = 0;
};
