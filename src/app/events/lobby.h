#pragma once
// Lobby, profile and feature visibility.

#include "app/define/lobby_modules.h"
#include "protocol/message.h"

struct ControlLobbyEvent {
  bool isShow = false;
};
struct ChooseHeadEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
  std::string PicUrl2;
};
struct ChooseHeadRealEvent {
  int ChooseIndex = 0;
};
struct ChooseFrameEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseFrameRealEvent {
  int ChooseIndex = 0;
};
struct ChooseThemeEvent {
  int ChooseIndex = 0;
  bool IsEffective = false;
  bool IsLock = false;
};
struct ChooseThemeRealEvent {
  int ChooseIndex = 0;
};
struct ChangeNameEvent {
  std::string Name;
};
struct FixedTimeAwardCollectEvent {};
struct UpdateBonusCommandEvent {};
struct RspReceiveFixedTimeAward {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAward> award;
};
struct RspReceiveFixedTimeAwardCollectEvent {
  msg::Sub<PlatEvent::Rsp_ReceiveFixedTimeAwardCollect> Award;
};
struct RspGetAdvertEvent {
  msg::Sub<PlatEvent::Rsp_GetAdvertisement> msg;
};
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
