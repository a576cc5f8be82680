#pragma once

#include "Classes/ModuleBase/Requests/RequestHost.h"

// Ties the request client to the rooms around it.
RequestHost requestHost();
