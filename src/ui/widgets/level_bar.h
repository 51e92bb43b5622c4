#pragma once

#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/product_model.h"
#include "engine/math.h"

// Returns the colour of the player's level bar. It is gold while experience counts double.
inline Color LevelBarColor() {
  const auto& props = GameApp::Interface().GetModel<IProductModel>()->PropExpireInfos();
  const auto doubled = props.find(int(Define::C_Common::PropId::DOUBLE_EXP));
  return doubled != props.end() && !doubled->second.empty() ? Color{1, 0.75F, 0.2F, 1} : Color{};
}

// The tip beside the level bar. The feature "levels" has its template.
struct ILevelTip {          // a component on the template "UILevelTip"
  virtual void Open() = 0;  // shows what the next level brings
  virtual void Close() = 0;
  virtual void UpdateUI() = 0;  // updates the content while the tip is open

 protected:
  ~ILevelTip() = default;
};
// The template of the text below the level bar, which shows all boosts in turn.
inline constexpr const char* kLevelTicker = "UIDoubleShow";
