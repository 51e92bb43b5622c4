#pragma once
// Opens the page of a running sale, but only once a day. `dayOf`: the key under which the last day is saved.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);
