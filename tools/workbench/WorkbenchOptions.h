#pragma once

#include "app/Options.h"
#include "tools/driver/Span.h"

struct WorkbenchOptions : Options {
    std::string script;   // Steps for the driver.
    std::string gallery;  // A page to open in place of the game, for those who build it.
    std::string player;   // A prepared one, in place of the login.
    std::string moment;   // To which the clock of the client's own server is set.
    std::string shots;    // A folder for a picture of each view that the script meets.
    // How the client's own server behaves while nothing is wrong with it, as it takes them.
    std::vector<std::vector<std::string>> manners;
    Span frames;         // How long they take in made-up time; without one as on a good screen.
    bool fast = false;   // Made-up time.
    bool proof = false;  // Each frame is painted whole as well, and compared.

    std::optional<int> read(int count, char** words);
};
