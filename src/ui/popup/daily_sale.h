#pragma once
// Opens the page of a sale if the sale is running, but only once a day. Returns true if the page has opened. `dayOf`:
// the key under which the last day is saved. If several sales have the same key, only one of their pages opens each
// day.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);
