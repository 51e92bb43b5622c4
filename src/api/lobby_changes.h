#pragma once
// Events that tell the lobby and the tools beside the reels to update what they show.

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

struct ShowCouponChangeEvent {};
struct ShowGrowthFundChangeEvent {};
struct ShowHalloweenChangeEvent {};
struct ShowLimitGiftChangeEvent {};
struct ShowLoungeChangeEvent {};
struct ShowNewTaskChangeEvent {};
struct ShowNormalGiftChangeEvent {};
struct ShowStoreCoinGearEvent {};
struct MonthCardChangeEvent {};
struct NotiffyThemeGameToolOrderChangeEvent {
  Define::C_UILobby::LobbyBtnIDEnum type{};
  int newOrder = 0;
};
struct NotiffyShowBankTipEvent {
  bool show = false;
};
