#pragma once

#include "app/Options.h"
#include "tools/driver/Span.h"

struct WorkbenchOptions : Options {
    std::string script;   // Steps for the driver.
    std::string gallery;  // A page to open in place of the game, for those who build it.
    std::string player;   // A prepared one, in place of the login.
    std::string moment;   // To which the clock of the client's own server is set.
    std::string shots;    // A folder for a picture of each view that the script meets.
    std::string late;     // How late the client's own server is while nothing is wrong with it.
    std::string server;   // Another way in which it behaves from the start.
    Span frames;          // How long they take in made-up time; without one as on a good screen.
    bool fast = false;    // Made-up time.
    bool proof = false;   // Each frame is painted whole as well, and compared.

    std::optional<int> read(int count, char** words);
};
