#pragma once
// Events that tell the lobby and the tools beside the reels to update what they show.

#include "framework/command.h"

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
struct NotiffyThemeGameToolChangeEvent {
  bool show = false;
  Define::C_UILobby::LobbyBtnIDEnum type{};
};
struct NotiffyThemeGameToolOrderChangeEvent {
  Define::C_UILobby::LobbyBtnIDEnum type{};
  int newOrder = 0;
};
struct NotiffyShowSpeedGift {
  bool show = false;
};
struct NotiffyShowFirstPayGift {
  bool show = false;
};
struct NotiffyShowBankTipEvent {
  bool show = false;
};
using NotiffyShowSpeedGiftCommond = Publish<NotiffyShowSpeedGift>;
