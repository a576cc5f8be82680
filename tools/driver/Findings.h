#pragma once

#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/Geometry.h"

class Node;

// What went wrong beside the steps of a script: warnings in the log, buttons that came to rest outside the
// window or on each other, texts that leave the window or their box or are too small to read. It listens to
// the log for as long as it lives.
class Findings {
public:
    Findings();
    ~Findings();

    // Once a frame.
    void watch(double seconds);
    // At the end: what was opened since the start should be closed again.
    void countOpenFiles();
    // Whatever holds these words, before or after, was meant to happen.
    void expect(std::string words) { m_expected.push_back(std::move(words)); }
    // Each once, in the order in which they showed.
    std::vector<std::string> unexpected() const;

private:
    // What is wrong only if it stays so: it may be on its way in.
    struct Suspect {
        Rect box;
        double since;
    };
    using Suspects = std::map<std::pair<const Node*, const Node*>, Suspect>;

    bool add(std::string finding);  // False if it is known.
    void see(const std::string& flaw);
    void inspect(const Node& node, bool isClipped);
    void compareTexts(const Node& parent);
    void compareWithOtherParents();
    // Notes the suspicion; true once it has rested in this box for long enough.
    bool lasts(const Node& node, Rect box, const Node* other = nullptr);

    const long m_filesAtStart;
    mutable std::mutex m_mutex;  // Any thread may log.
    std::vector<std::string> m_found;
    std::vector<std::string> m_expected;
    Suspects m_suspects, m_lastSuspects;  // Of this look and the one before.
    double m_now = 0;
    double m_nextLook = 0;
};
