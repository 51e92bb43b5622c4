#pragma once
// A sale that is announced after a login, once a day. Those that keep their day under the same key share it.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);
