#pragma once

#include "api/mission.h"

// How many rewards wait on that page, and on all of them.
int WaitingOn(PointMissionID page);
int WaitingMissions();
PointMissionID PageToOpen();  // the first on which some wait; that of the day when none do
