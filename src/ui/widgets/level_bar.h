#pragma once

#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/product_model.h"
#include "engine/math.h"

// The colour of the player's level bar: it tells whether experience counts double.
inline Color LevelBarColor() {
  const auto& props = GameApp::Interface().GetModel<IProductModel>()->PropExpireInfos();
  const auto doubled = props.find(int(Define::C_Common::PropId::DOUBLE_EXP));
  return doubled != props.end() && !doubled->second.empty() ? Color{1, 0.75F, 0.2F, 1} : Color{};
}

// What stands by that bar, in the lobby and above machines. The feature of levels has both templates.
struct ILevelTip {          // "UILevelTip"
  virtual void Open() = 0;  // what the next level brings
  virtual void Close() = 0;
  virtual void UpdateUI() = 0;  // that has changed

 protected:
  ~ILevelTip() = default;
};
inline constexpr const char* kLevelTicker = "UIDoubleShow";  // what makes the levels grow faster
