#pragma once

#include "tools/driver/Driver.h"

// `like NAME`: what the page or dialog in front says, compared with NAME.like beside the script. Where there
// is no such file, it is written. `like NAME VIEW` compares that part of the stage.
Driver::Run likeStep(Driver& driver, const Driver::Arguments& words);
