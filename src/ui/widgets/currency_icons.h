#pragma once

#include "ui/release_manager.h"

inline constexpr std::string_view kAwardIcons = "common_sprites_async_abaward";

inline AssetRef<Sprite> CoinIcon() { return ReleaseManager::Instance().LoadSync<Sprite>("award_icon1", kAwardIcons); }
inline AssetRef<Sprite> DiamondIcon() {
  return ReleaseManager::Instance().LoadSync<Sprite>("award_icon2", kAwardIcons);
}
