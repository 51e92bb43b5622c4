#pragma once
// Events of the other players at the table, and of table-wide games.

#include <cstdint>
#include <string>

#include "api/machine_events.h"
#include "framework/command.h"
#include "protocol/message.h"

namespace Slot2 {
struct Rsp_BankruptcyProtection;
struct Rsp_CBPlayerPick;
struct Rsp_CollectCoin;
struct Rsp_NotifyCbSync;
struct Rsp_NotifyCbTrigger;
struct TCbGame;
}  // namespace Slot2

struct OnPlayerEnterEvent {};
struct OnPlayerLeaveEvent {
  std::int64_t nUserID = 0;
  int nViewID = 0;
};
struct RspNotifyWinContentEvent {
  std::int64_t nUserID = 0;
  int nViewID = 0;
};
struct RspNotifyTUserPropUsesEvent {};
// Something that one player has thrown at another. View IDs are the players' places on the screen.
struct ChatInteractiveData {
  int fromViewID = 0, toViewID = 0;
  std::int64_t fromUserID = 0, toUserID = 0;
  int id = 0;
};
struct OnInteractiveExprEvent {
  ChatInteractiveData data;
};
struct ClickSocialGuideEvent {};
struct SocialKillEvent {};
struct HideSocialAvatarEvent {};
struct NotHideUserHeadEvent {};
struct ExitSocialEvent {};
struct ShowChatEvent {
  bool IsShow = false;
};
struct CollectSocialWinEvent {
  std::int64_t totalWin = 0;
  int curProcess = 0;
};
struct NotifyCbSyncEvent {
  msg::Sub<Slot2::Rsp_NotifyCbSync> msg;
};
struct NotifyCbSyncAnimEvent {
  msg::Sub<Slot2::Rsp_NotifyCbSync> msg;
  bool bShowAnim = false;
};
struct NotifyCbSpinBackUpdate {};
struct NotifyCbSyncTrigger {
  msg::Sub<Slot2::Rsp_NotifyCbTrigger> msg;
};
struct NotifyCbTrigger {};
struct NotifyCbEndEvent {
  int end = 0;
};
struct NotifyRefreshCBDataEvent {
  msg::Sub<Slot2::TCbGame> game;
};
struct NotiffyCBPlayingEvent {
  bool play = false;
};
struct PlayerPickEvent {
  msg::Sub<Slot2::Rsp_CBPlayerPick> pickResult;
};
struct PlayerBankruptEvent {
  msg::Sub<Slot2::Rsp_BankruptcyProtection> msg;
};
struct NotifyFeedbackEvent {
  std::int64_t coin = 0;
};
struct RspCollectCoinEvent {
  msg::Sub<Slot2::Rsp_CollectCoin> Msg;
};
struct SpecialSoundEvent {
  int soundIndex = -1;
  std::string soundName;
  float time = 0;
};

// Commands that only send their event.
using ClickSocialGuideCommand = Publish<ClickSocialGuideEvent>;
using SocialKillCommon = Publish<SocialKillEvent>;
using NotiffyCBPlayingCommond = Publish<NotiffyCBPlayingEvent>;
using HideSocialAvatarCommand = Publish<HideSocialAvatarEvent>;
using NotifyCbSyncAnimCommand = Publish<NotifyCbSyncAnimEvent>;
using ShowChatCommand = Publish<ShowChatEvent>;
using SpecialSoundCommand = Publish<SpecialSoundEvent>;
using TableAssetLoadingEndCommand = Publish<TableAssetLoadingEndEvent>;
