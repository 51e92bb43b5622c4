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

// The messages are shared, not copied: a change to one is seen everywhere.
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
  // like HasFreeGame, HasBonusGame and HasPickGame, but they stay true until the next spin's reply
  bool HasFreeGameInSpin = false, HasBonusGameInSpin = false, HasPickGameInSpin = false;
  int FeatureNum = 0;  // number of features in the last reply
  std::int64_t LastBet = 0;
  BindableProperty<bool> ReqSpining{false};  // true while a reply to a spin is pending

  // --- Bets and jackpots ---
  std::int64_t DefaultBet = 0, BaseBet = 100000;
  std::int64_t CurMaxBet = 0, LastMaxBet = 0, CurNormalMinBet = 0;
  // for each change of the largest bet that hasn't been shown yet: the old and the new value
  std::vector<std::pair<std::int64_t, std::int64_t>> LevelUpChangeMaxBetCache;
  bool IsMaxBetChange = false;  // true: the largest bet has changed, and the tip about it hasn't been shown yet
  // all bets that the server has sent, including those that are too low for this machine
  std::vector<std::int64_t> BetAllList;
  std::vector<std::int64_t> UnLockJPList;  // for each jackpot: the lowest bet that unlocks it
  std::vector<int> BetRankPointList, PyramidMulList;
  std::int64_t UnLockBgCoin = 0;
  int Lines = 0;
  int MinPosBet = 1;                             // position of the machine's lowest allowed bet in BetAllList, from 1
  std::vector<BaseJpMultipleConfig> JpMultiple;  // the machine's jackpots, in the order of its configuration
  std::vector<std::string> PayTableMultiple;
  // when each jackpot was reset; the key is the jackpot's value as a multiple of the bet
  std::map<int, msg::Sub<Slot2::TJpResetInfo>> JpResetInfo;

  // --- Speed, automatic play and buttons ---
  std::vector<float> ListSpinSpeed{1.0F, 1.2F, 1.5F};
  int SelectSpinIndex = -1;
  bool IsResumeGame = false;  // true: the player has entered the machine with an unfinished feature
  BottomButtonState BottomBtnState{};
  BindableProperty<bool> DownBounceSpeed{false};
  Ref<Object> ThemeUserComp;  // the panel that shows the players at the table

  // --- Table-wide games ---
  bool InSocial = false, SocialBreakBonusGame = false, WaitingSocial = false;

  // --- From where the player has entered the machine ---
  int SceneID = 0;
  Define::C_UILobby::LobbyEntryAreaEnum Area{};
  Define::C_UILobby::LobbyEntryAreaEnum ThemeArea{};
  int Lounge = 0;  // 1: the player has entered the machine through the VIP lounge

  virtual void Reset() = 0;  // clears the last machine's data; called before a machine is loaded
  virtual const std::vector<std::int64_t>& BetList() const = 0;
  // True from the start of a spin until everything that follows from the spin is finished. Also true until the
  // machine's bets have arrived.
  bool IsInTurn() const { return SpinResult || ReqSpining.Value() || WaitingSocial || BetList().empty(); }
  virtual void BetList(std::vector<std::int64_t> list) = 0;  // sends BetListChangeEvent
  virtual const std::vector<std::int64_t>& BonusLevel() const = 0;
  // Sets the lowest bets that open the machine's jackpots and meters. Sends BonusLevelListChangeEvent.
  virtual void BonusLevel(std::vector<std::int64_t> list) = 0;
  // True while automatic play is on. If one of the player's rules ends it, sends AutoSpinTrigCompleteEvent.
  virtual bool IsAutoSpin() = 0;
  virtual void IsAutoSpin(bool on) = 0;
  virtual float SpinSpeed() const = 0;

  virtual void SetSlotMachineInfo(const Slot2::Rsp_NotifyEnterTheme& notice) = 0;
  // called after a level-up, with the machine's new bets
  virtual void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) = 0;
  virtual std::int64_t TotalJpWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureBaseWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureTotalWin(E_FEATURE_GAME state) const = 0;
  virtual msg::Sub<Slot2::TJpWin> GetJpWinInfo(int jpId, E_FEATURE_GAME state) const = 0;
  virtual bool AwardPreview() const = 0;
  // Returns the win of a spin with all its features, which the bottom bar shows.
  virtual std::int64_t GetTotalWin() const = 0;
  virtual void AddTotalWin(std::int64_t addWin) = 0;  // sends CheckGoldSyncEvent
  virtual void ClearTotalWin() = 0;
  virtual int GetJpResetTime(int jpMul) const = 0;
  virtual void SetJpResetTime(int jpMul, int resetTime) = 0;
  // converts the server's ID of a jackpot into the jackpot's multiple of the bet; -1: unknown
  virtual int ServeIdToJpMul(int serveId) const = 0;
  // converts a jackpot's multiple of the bet into the server's ID of the jackpot; -1: unknown
  virtual int ServeJpMulToId(int jpMul) const = 0;

 protected:
  ~ISlotGameModel() = default;
};
