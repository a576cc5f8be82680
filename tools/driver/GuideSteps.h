#pragma once

// `follow`: a player who does as the guide says.
void addGuideSteps();
