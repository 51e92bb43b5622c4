#pragma once
// A sale that is announced after a login, once a day. Those that keep their day under the same key share it.

#include "api/activities.h"
#include "api/game_app.h"

bool ShowDailySale(CLevel sale, std::string_view dayOf, int panel);

// For a row: the next sale of that kind is another one.
template <CLevel sale>
std::int64_t EndOf() {
  return GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelEndTime(sale);
}
