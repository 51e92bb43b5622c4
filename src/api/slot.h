#pragma once
// The current machine's data, as last sent by the server.

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "framework/bindable_property.h"
#include "protocol/message.h"

namespace Define::C_UILobby {
enum class LobbyEntryAreaEnum;
}

namespace PlatEvent {
struct MachineInfo;
}

namespace Slot2 {
struct Rsp_NotifyCbTrigger;
struct Rsp_NotifyEnterTheme;
struct Rsp_Spin;
struct TBonusGame;
struct TCbGame;
struct TFreeGame;
struct TJpResetInfo;
struct TJpWin;
struct TMapInfo;
struct TPickGame;
struct TThemeInfo;
}  // namespace Slot2

struct BaseJpMultipleConfig;
enum class BottomButtonState;
enum class E_FEATURE_GAME;

// The messages are shared: a change is seen everywhere.
struct ISlotGameModel {
  // --- The last reply. SpinResult is none while a spin's reply is pending ---
  msg::Sub<Slot2::Rsp_Spin> SpinResult;
  msg::Sub<Slot2::TThemeInfo> MainGame;
  msg::Sub<Slot2::TFreeGame> FreeGame;
  msg::Sub<Slot2::TBonusGame> BonusGame;
  msg::Sub<Slot2::TPickGame> PickGame;
  msg::Sub<Slot2::TMapInfo> MapInfo;
  msg::Sub<Slot2::TCbGame> CBGame;
  msg::Sub<Slot2::Rsp_NotifyCbTrigger> CBGameResult;
  bool HasFreeGame = false, HasBonusGame = false, HasPickGame = false;
  bool HasFreeGameInSpin = false, HasBonusGameInSpin = false, HasPickGameInSpin = false;  // set only by spins and picks
  int FeatureNum = 0;  // length of the last reply's list of features
  std::int64_t LastBet = 0;
  BindableProperty<bool> ReqSpining{false};  // a spin's reply is pending

  // --- Bets and jackpots ---
  std::int64_t DefaultBet = 0, BaseBet = 100000;
  std::int64_t CurMaxBet = 0, LastMaxBet = 0, CurNormalMinBet = 0;
  std::vector<std::pair<std::int64_t, std::int64_t>> LevelUpChangeMaxBetCache;  // old and new largest bets
  bool IsMaxBetChange = false;             // the largest bet has changed, and its tip hasn't been shown yet
  std::vector<std::int64_t> BetAllList;    // the server's whole list
  std::vector<std::int64_t> UnLockJPList;  // the bet that unlocks each jackpot
  std::vector<int> BetRankPointList, PyramidMulList;
  std::int64_t UnLockBgCoin = 0;
  int Lines = 0;
  int MinPosBet = 1;                             // place of the smallest allowed bet in the server's list, from 1
  std::vector<BaseJpMultipleConfig> JpMultiple;  // in the order of the machine's configuration
  std::vector<std::string> PayTableMultiple;
  std::map<int, msg::Sub<Slot2::TJpResetInfo>> JpResetInfo;  // by the jackpot's multiple

  // --- How the player plays ---
  std::vector<float> ListSpinSpeed{1.0F, 1.2F, 1.5F};
  int SelectSpinIndex = -1;
  bool IsResumeGame = false;  // the machine was entered with an unfinished feature
  BottomButtonState BottomBtnState{};
  BindableProperty<bool> DownBounceSpeed{false};
  Ref<Object> ThemeUserComp;  // the players' panel of the machine

  // --- Table-wide games ---
  bool InSocial = false, SocialBreakBonusGame = false, WaitingSocial = false;

  // --- Where the player came from ---
  int SceneID = 0;
  Define::C_UILobby::LobbyEntryAreaEnum Area{};
  Define::C_UILobby::LobbyEntryAreaEnum ThemeArea{};
  int Lounge = 0;  // 1: entered as a machine of the lounge

  virtual void Reset() = 0;  // before a machine is loaded
  virtual const std::vector<std::int64_t>& BetList() const = 0;
  // Also true until the server has sent the machine's state.
  bool IsInTurn() const { return SpinResult || ReqSpining.Value() || WaitingSocial || BetList().empty(); }
  virtual void BetList(std::vector<std::int64_t> list) = 0;  // sends BetListChangeEvent
  virtual const std::vector<std::int64_t>& BonusLevel() const = 0;
  virtual void BonusLevel(std::vector<std::int64_t> list) = 0;  // sends BonusLevelListChangeEvent
  // Checks the stop rules of automatic play. Sends AutoSpinTrigCompleteEvent if it has to stop.
  virtual bool IsAutoSpin() = 0;
  virtual void IsAutoSpin(bool on) = 0;
  virtual float SpinSpeed() const = 0;

  virtual void SetSlotMachineInfo(const Slot2::Rsp_NotifyEnterTheme& notice) = 0;
  virtual void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) = 0;  // called after a level-up
  virtual std::int64_t TotalJpWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureBaseWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureTotalWin(E_FEATURE_GAME state) const = 0;
  virtual msg::Sub<Slot2::TJpWin> GetJpWinInfo(int jpId, E_FEATURE_GAME state) const = 0;
  virtual bool AwardPreview() const = 0;
  // The win of the whole turn, as the bottom bar shows it.
  virtual std::int64_t GetTotalWin() const = 0;
  virtual void AddTotalWin(std::int64_t addWin) = 0;  // sends CheckGoldSyncEvent
  virtual void ClearTotalWin() = 0;
  virtual int GetJpResetTime(int jpMul) const = 0;
  virtual void SetJpResetTime(int jpMul, int resetTime) = 0;
  virtual int ServeIdToJpMul(int serveId) const = 0;  // -1: unknown
  virtual int ServeJpMulToId(int jpMul) const = 0;    // -1: unknown

 protected:
  ~ISlotGameModel() = default;
};
