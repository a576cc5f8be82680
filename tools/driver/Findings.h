#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/Geometry.h"

class Node;

// What went wrong beside the steps of a script: warnings in the log, buttons that came to rest outside the
// window, texts that leave the window or their box. It listens to the log for as long as it lives.
class Findings {
public:
    Findings();
    ~Findings();

    // Once a frame.
    void watch(double seconds);
    // Whatever holds these words, before or after, was meant to happen.
    void expect(std::string words) { m_expected.push_back(std::move(words)); }
    // Each once, in the order in which they showed.
    std::vector<std::string> unexpected() const;

private:
    struct Stray {
        Rect box;
        double since;
    };

    void add(std::string finding);
    void inspect(const Node& node, bool isClipped, std::map<const Node*, Stray>& strays);
    void noteStray(const Node& node, Rect box, std::map<const Node*, Stray>& strays);

    mutable std::mutex m_mutex;  // Any thread may log.
    std::vector<std::string> m_found;
    std::vector<std::string> m_expected;
    std::map<const Node*, Stray> m_strays;  // Outside the window at the last look, maybe on their way in.
    double m_now = 0;
    double m_nextLook = 0;
};
