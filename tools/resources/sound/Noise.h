#pragma once

// White noise from a number: the same for the same one.
class Noise {
public:
    explicit Noise(unsigned seed) : m_state(seed * 2654435761u + 12345) {}
    float next() {
        m_state = m_state * 1664525u + 1013904223u;
        return float(int(m_state)) * 0x1p-31f;
    }

private:
    unsigned m_state;
};
