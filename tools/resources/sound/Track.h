#pragma once

#include <filesystem>

#include "Voice.h"

// A sound being put together, in stereo. It grows with what is played, so that nothing breaks off.
class Track {
public:
    struct Place {
        float pan = 0;   // -1 is left.
        float hall = 0;  // How much of it the hall gives back.
    };

    void add(const Samples& sound, float seconds, float loudness, Place place);
    // Lets the hall answer.
    void reverberate();
    // Takes out the depths that would only make a speaker rattle, and the rest quiet.
    void cutRumble(float hertz);
    // What rings beyond this time is heard at the beginning instead: it repeats without a seam.
    void loopAt(float seconds);
    // Ends where nothing can be heard any more.
    void trim();
    void fadeOut(float seconds);
    void amplify(float factor);
    // Takes the edge off the few strokes that stand out above this: they would leave no room for effects.
    void soften(float peak);

    float peak() const;
    // As the ear takes it, in LUFS (ITU-R BS.1770).
    float loudness() const;

    bool isMono() const { return m_isMono; }
    const Samples& left() const { return m_left; }
    const Samples& right() const { return m_right; }

private:
    void resize(size_t size);

    Samples m_left, m_right, m_toHall;
    bool m_isMono = true;
};
