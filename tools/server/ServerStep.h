#pragma once

class StandInServer;

// The driver's step "server late 3 Store.buy" and the like; docs/driver.md lists them.
void addServerStep(StandInServer& server);
