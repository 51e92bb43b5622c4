#pragma once
// Opens the page of a running sale, but only once a day. Returns true if the page has opened. `dayOf`: the key under
// which the day is saved; sales with the same key open one page a day together.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);
