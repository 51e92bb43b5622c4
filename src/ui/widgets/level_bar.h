#pragma once

#include "api/constants.h"
#include "api/game_app.h"
#include "api/plat.h"
#include "engine/math.h"

// The colour of the player's level bar: it tells whether experience counts double.
inline Color LevelBarColor() {
  const auto& props = GameApp::Interface().GetModel<IPlatModel>()->PropExpireInfos();
  const auto doubled = props.find(int(Define::C_Common::PropId::DOUBLE_EXP));
  return doubled != props.end() && !doubled->second.empty() ? Color{1, 0.75F, 0.2F, 1} : Color{};
}
