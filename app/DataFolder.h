#pragma once

#include "engine/core/OwnFolder.h"

struct Options;

// The folder in which this client keeps what it stores. Two clients would overwrite each other's files there.
class DataFolder {
public:
    // False when another client uses it or nothing can be written; the player has read why by then.
    bool open(const Options& options);

private:
    OwnFolder m_folder;
};
