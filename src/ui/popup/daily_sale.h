#pragma once
// Opens the page of a running sale, once a day, and returns true if it did. `dayOf` is the key of the saved day; sales
// with the same key share it.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);
