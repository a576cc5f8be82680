#pragma once

// Lets scene files hold VWGoblin, VWGoblinSkill, VWGoblinExp and VWGoblinFacts.
void registerGoblinWidgets();
