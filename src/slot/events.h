#pragma once
// What machines, the board and the bars tell each other. Balances: api/balance.h; tables: api/machines.h.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "api/balance.h"
#include "api/machines.h"
#include "api/slot_kinds.h"
#include "api/social.h"
#include "engine/math.h"
#include "engine/object.h"
#include "protocol/message.h"

namespace Slot2 {
struct Rsp_BankruptcyProtection;
struct Rsp_CBPlayerPick;
struct Rsp_CollectCoin;
struct Rsp_NotifyCbSync;
struct Rsp_NotifyCbTrigger;
struct Rsp_Spin;
struct TCbGame;
}  // namespace Slot2

class Node;
class SlotGame;
struct ReelStartCfg;

struct SlotStartSpinCfg {
  int col = 0;
  float delay = 0;
  std::shared_ptr<ReelStartCfg> action;
};

// --- A machine's turn ---
struct RspNotifyEnterGameEvent {
  msg::Sub<Slot2::Rsp_Spin> msg;
  bool isReEnter = false;
};
struct RspNotifyCommonSpinEvent {
  E_FEATURE_GAME State{};
  bool IsReEnter = false;
  TURN_SPIN_STATUS TurnState{};
  bool isChangeNext = false;
};
// The server refused a spin: the reels land on what they showed before, and the player can spin again.
struct RspNotifyCommonSpinErrorEvent {
  E_ERROR_CODE ErrorCode{};
};
struct NotifyThemeErrorEvent {
  int errCode = 0;
};
struct RspCommonEvent {
  msg::Sub<Slot2::Rsp_Spin> msg;
  bool isReEnter = false;
};
struct SpinFinishEvent {};
struct SpinGuideEvent {
  bool IsReEnter = false;
};
struct ResumeSpinEvent {};

// --- The board ---
struct InitStartCfgEvent {
  std::vector<SlotStartSpinCfg> slotStartSpins;
};
struct SpinStartEvent {
  Ref<SlotGame> Slot;
};
struct ReelStartEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelFallBottomEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelFastFallBottomEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct ReelStopEvent {
  int ActiveReel = 0;
  Ref<SlotGame> Slot;
};
struct SpinEndEvent {
  bool IsReEnter = false;
  Ref<SlotGame> Slot;
};
struct SplashShowEvent {
  int SplashValue = 0;
};
struct SplashHideEvent {
  int SplashValue = 0;
};
struct SplashEndEvent {
  int SplashValue = 0;
};
struct SpinTimeOutEvent {};
struct ShowLineEvent {
  int LineId = 0;
  bool IsShow = false;
};

// --- Bets and wins ---
struct BetChangeEvent {
  std::int64_t CurBet = 0, MaxBet = 0;
  bool IsInit = false;
};
struct BetListChangeEvent {};
struct BonusLevelListChangeEvent {};
struct AddTotalWinEvent {
  ::AddTotalWinType AddTotalWinType{};
  std::int64_t AddWin = 0;
  float RollingTime = 0;
  int WinType = 0;
  bool needFadeMusic = true;
};
struct ClearTotalWinEvent {};
struct ReSetJpEvent {
  int JpMul = 0;
};
struct NottfiyBigWinShowEvent {
  bool ShowWin = true;
};
struct ShowBigWinEvent {
  bool IsStart = false;
};
struct BigWinQuickEvent {};
struct FlyToBottomCoinEvent {
  Ref<Node> pb;
  Vec3 pos;
  float time = 0, exist = 0;
  std::int64_t coin = 0;
};

// --- The bars ---
struct BottomAddGoldEvent {
  std::int64_t AddGold = 0;
  float Time = 0;
};
struct BottomButtonChangeEvent {
  BottomButtonState State{};
};
struct BottomStopEvent {};
struct UpdateBottomFreeGameTimeEvent {};
struct OnNotifyBottomSpinClickEvent {
  bool CanClickSpin = false, IsButtonClick = false;
};
struct StopButtonClickEvent {};
struct OnNotifyBottomHoldEvent {};
struct OnNotifyBottomAutoSpinEvent {};
struct AutoSpinChangeEvent {
  bool IsStart = false;
  ::BettingDisplayStatus BettingDisplayStatus{};
};
struct SetButtonSpinFirstEffectEvent {
  bool IsVisiable = false;
};
struct SetButtonSpinSecondEffectEvent {
  bool IsVisiable = false;
};
struct BottomRollingEvent {
  float RollingTime = 0;
};
struct BottomSpinResultEvent {
  int State = 0;
  std::int64_t TotalWin = 0;
  ::SlotBetCfg SlotBetCfg;
};
struct BottomSpinEndEvent {
  int State = 0;
  bool CanUpdateFreeGameTime = false;
};
struct PreUpDateFreeEvent {
  int remain = 0, total = 0;
};
struct ShowFreeEvent {
  bool show = false;
};
struct NottfiyBottomUpdateFreeEvent {};
struct TopBottomMoveDisappearEvent {
  bool Disappear = false;
  float DisappearTime = 0;
  int Type = 0;
  bool IsBottom = false, IsTop = false;
};
struct OnShowButtonBarEvent {};
struct UserActiveEvent {
  bool IsActive = false;
};
struct ChangeUserParentEvent {
  Ref<Node> nUser;
};

// --- Automatic play ---
struct AutoSpinEvent {
  bool bAutoSpin = false;
};
struct AutoSpinTrigCompleteEvent {};
struct AutoSpinTimesEvent {
  int iTimes = 0;
};
struct NormalAutoSpinTimesEvent {
  int iTimes = 0;
  bool isLoop = false;
};

// --- The others at the table, and what all play together ---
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
