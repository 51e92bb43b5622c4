#pragma once
// What all machines share: what the server last said, and the rules that turn it into spins, wins and coins.

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "api/config_texts.h"
#include "api/lobby_areas.h"
#include "api/machine_rows.h"
#include "api/slot_kinds.h"
#include "engine/object.h"
#include "engine/task.h"
#include "framework/bindable_property.h"
#include "framework/ui_level.h"
#include "protocol/message.h"

namespace Define::C_Common {
enum class EnumCollectSys;
}

namespace vexosdk {
struct TableTypeCfg;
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

namespace PlatEvent {
struct MachineInfo;
}

class Node;
class SlotGame;
class SlotJPScoreChange;
class Text;
class Tween;
struct CollectObjParams;
struct CommonSpinResult;
struct ReelStartCfg;
struct ReelStopCfg;
struct SlotJPScoreData;
struct TableInfo;
struct WinLinesPos;

// The data of the machine that is played. The messages are shared: who edits a part in place edits it for all.
struct ISlotGameModel {
  // --- The last answer. SpinResult is none from a spin's request to its answer ---
  msg::Sub<Slot2::Rsp_Spin> SpinResult;
  msg::Sub<Slot2::TThemeInfo> MainGame;
  msg::Sub<Slot2::TFreeGame> FreeGame;
  msg::Sub<Slot2::TBonusGame> BonusGame;
  msg::Sub<Slot2::TPickGame> PickGame;
  msg::Sub<Slot2::TMapInfo> MapInfo;
  msg::Sub<Slot2::TCbGame> CBGame;
  msg::Sub<Slot2::Rsp_NotifyCbTrigger> CBGameResult;
  bool HasFreeGame = false, HasBonusGame = false, HasPickGame = false;
  bool HasFreeGameInSpin = false, HasBonusGameInSpin = false, HasPickGameInSpin = false;  // set by spins and picks only
  int FeatureNum = 0;  // entries of the last feature list
  std::int64_t LastBet = 0;
  BindableProperty<bool> ReqSpining{false};  // a spin's answer is due

  // --- Bets and jackpots ---
  std::int64_t DefaultBet = 0, BaseBet = 100000;
  std::int64_t CurMaxBet = 0, LastMaxBet = 0, CurNormalMinBet = 0;
  std::vector<std::pair<std::int64_t, std::int64_t>> LevelUpChangeMaxBetCache;  // old and new largest bets
  bool IsMaxBetChange = false;                                                  // and the tip has not been shown
  std::vector<std::int64_t> BetAllList;                                         // the server's whole list
  std::vector<std::int64_t> UnLockJPList;                                       // per jackpot, the bet that unlocks it
  std::vector<int> BetRankPointList, PyramidMulList;
  std::int64_t UnLockBgCoin = 0;
  int Lines = 0;
  int MinPosBet = 1;                             // place of the first selectable bet in the server's list, from 1 on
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

  // --- Where he came from ---
  int SceneID = 0;
  Define::C_UILobby::LobbyEntryAreaEnum Area{};
  Define::C_UILobby::LobbyEntryAreaEnum ThemeArea = Define::C_UILobby::LobbyEntryAreaEnum::Normal;
  int Lounge = 0;  // 1: entered as a machine of the lounge

  virtual void Reset() = 0;  // before a machine is loaded
  virtual const std::vector<std::int64_t>& BetList() const = 0;
  // Also as long as the gateway hasn't said what goes on in this machine.
  bool IsInTurn() const { return SpinResult || ReqSpining.Value() || WaitingSocial || BetList().empty(); }
  virtual void BetList(std::vector<std::int64_t> list) = 0;  // BetListChangeEvent
  virtual const std::vector<std::int64_t>& BonusLevel() const = 0;
  virtual void BonusLevel(std::vector<std::int64_t> list) = 0;  // BonusLevelListChangeEvent
  // Asks the rules of the automatic play whether it goes on; AutoSpinTrigCompleteEvent when it does not.
  virtual bool IsAutoSpin() = 0;
  virtual void IsAutoSpin(bool on) = 0;
  virtual float SpinSpeed() const = 0;

  virtual void SetSlotMachineInfo(const Slot2::Rsp_NotifyEnterTheme& notice) = 0;
  virtual void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) = 0;  // after a level-up
  virtual std::int64_t TotalJpWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureBaseWin(E_FEATURE_GAME state) const = 0;
  virtual std::int64_t FeatureTotalWin(E_FEATURE_GAME state) const = 0;
  virtual msg::Sub<Slot2::TJpWin> GetJpWinInfo(int jpId, E_FEATURE_GAME state) const = 0;
  virtual bool AwardPreview() const = 0;
  // The win of the whole turn, as the bottom bar shows it.
  virtual std::int64_t GetTotalWin() const = 0;
  virtual void AddTotalWin(std::int64_t addWin) = 0;  // CheckGoldSyncEvent
  virtual void ClearTotalWin() = 0;
  virtual int GetJpResetTime(int jpMul) const = 0;
  virtual void SetJpResetTime(int jpMul, int resetTime) = 0;
  virtual int ServeIdToJpMul(int serveId) const = 0;  // -1 when unknown
  virtual int ServeJpMulToId(int jpMul) const = 0;    // -1 when unknown

 protected:
  ~ISlotGameModel() = default;
};

struct IFreeGameModel {
  int RemainTimes = 0, TotalTimes = 0, ExtraTimes = 0, AutoTimes = 0;
  bool IsContinue = false;
  int TotalRoll = 0, RemainRollTime = 0;
  virtual void Reset() = 0;  // before a machine is loaded

 protected:
  ~IFreeGameModel() = default;
};

struct IReSpinGmaeModel {
  bool isContinue = false, InEpicSpin = false;
  int curTime = 0;

 protected:
  ~IReSpinGmaeModel() = default;
};

// When automatic play ends by itself. The values are those of the sliders: a number of steps.
struct LocalAutoSpinData {
  bool bDKWin = false;
  float fWin = 0;
  bool bDKLose = false;
  float fLose = 0;
  bool bDKSpin = false;
  float fSpin = 0;
  std::int64_t gold = 0;  // the player's coins when it began
  int speedIdx = 0;
  template <class T>
  using Members =
      MemberTable<&T::bDKWin, &T::fWin, &T::bDKLose, &T::fLose, &T::bDKSpin, &T::fSpin, &T::gold, &T::speedIdx>;
};

struct IAutoSpinModel {
  LocalAutoSpinData AutoSpinData;

 protected:
  ~IAutoSpinModel() = default;
};

struct ITableModel {
  virtual bool IsInTable() const = 0;
  virtual void IsInTable(bool inTable) = 0;
  virtual void InitTableInfo(std::shared_ptr<TableInfo> info,
                             msg::Sub<vexosdk::TableTypeCfg> cfg) = 0;  // the table that was entered
  virtual std::shared_ptr<TableInfo> GetTableInfo() const = 0;          // none before the first one
  virtual int GetMaxPlayerCount() const = 0;
  virtual int GetCurThemeId() const = 0;  // the server's number of the machine; -1 before the first one

 protected:
  ~ITableModel() = default;
};

// Jackpots climb on the screen between two values until one is won.
struct IJackPotModel {
  std::map<int, int> ThemeResetTime;  // by the server's number of a machine: when its largest jackpot began anew
  virtual const JPThemeCfg& GetJPThemeCfg(int jpMul) = 0;
  virtual void ResetJPThemeRandomValue(int jpMul) = 0;
  virtual std::int64_t GetJPThemeMaxValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeMinValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeInitValue(int jpMul, std::int64_t theBet) = 0;
  virtual std::int64_t GetJPThemeBaseValue(int jpMul, std::int64_t theBet) const = 0;
  virtual int GetJPMaxMul(int playId) const = 0;
  virtual const JPSystemCfg* GetJPSystemCfg(JPSystemType type) const = 0;  // none for an unknown kind
  virtual void ResetJPSystemRandomValue(JPSystemType type) = 0;
  // A base value of -1 stands for the configured one.
  virtual std::int64_t GetJPSystemMaxValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemMinValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemInitValue(JPSystemType type, std::int64_t baseValue) = 0;
  virtual std::int64_t GetJPSystemBaseValue(JPSystemType type) const = 0;

 protected:
  ~IJackPotModel() = default;
};

struct IBetSystem {
  virtual void Reset() = 0;  // when a machine begins
  virtual const std::vector<std::int64_t>& BetList() const = 0;
  virtual void RefreshBetList(const std::vector<std::int64_t>& betList, int line) = 0;
  virtual void BetAddList(const std::vector<std::int64_t>& betList) = 0;
  virtual void ChangeToDownBet() = 0;
  virtual void ChangeToUpBet() = 0;
  virtual std::int64_t GetCurBet() = 0;  // the smallest one when none was chosen yet
  virtual std::int64_t GetMaxBet() = 0;
  virtual std::int64_t GetMinBet() const = 0;
  virtual std::int64_t GetAverageBet() = 0;
  virtual void SetCurBet(std::int64_t theBet, bool bInit) = 0;  // BetChangeEvent
  virtual void SetCurBetSound() = 0;
  virtual void SetMaxBet() = 0;
  virtual void SetMinBet() = 0;
  virtual void CheckCurBet() = 0;
  virtual void NotifyChangeBet(std::int64_t theBet, bool bInit) = 0;
  virtual std::int64_t GetExtraBet(Define::C_Common::EnumCollectSys feature, bool bMax) = 0;
  virtual std::int64_t GetTotalBet(bool bMax) = 0;           // with all that features add
  virtual int GetBetIndex(std::int64_t bet = -1) const = 0;  // -1 when it is none of the list

 protected:
  ~IBetSystem() = default;
};

struct IJackPotSystem {
  static constexpr const char* JackPotTypeName[] = {"mini", "minor", "major", "maxi", "grand"};
  virtual void Reset() = 0;  // when a machine begins
  virtual int GetJpMultiple(int typeID) const = 0;
  // Whether a bet reaches a jackpot, counted from 1. A bet of -1 is the current one.
  virtual bool CheckJackPotState(int type, std::int64_t theBet = -1) = 0;
  virtual bool CheckServerJackPotState(int serverType, std::int64_t theBet = -1) = 0;
  virtual void StartScoreAnimation(std::int64_t theBet, const std::vector<Ref<SlotJPScoreChange>>& jpList,
                                   const std::vector<bool>& listBLock = {}, std::optional<int> indentLevel = {}) = 0;
  virtual SlotJPScoreData GetJpScoreData(JPSystemType type, int jpMul, std::int64_t theBet, int playId) = 0;
  virtual void StartThemeIconAnimation(int playID, SlotJPScoreChange& jpChange) = 0;
  virtual void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange) = 0;
  virtual void StartSystemAnimation(JPSystemType type, SlotJPScoreChange& jpChange, std::int64_t jpCoin,
                                    int percent) = 0;
  virtual void UpdateThemeResetTime() = 0;

 protected:
  ~IJackPotSystem() = default;
};

// A button that presses itself after a while.
struct IButtonAutoClick {
 protected:
  ~IButtonAutoClick() = default;
};

// The sounds of the running machine.
struct ISlotSound {
  static inline Ref<ISlotSound> instance;           // none outside a machine
  std::string curMainBgm, curFreeBgm, curBonusBgm;  // the music of its features; empty: none yet
  virtual void DealMusic_OutLoopMusicFade() = 0;    // ends the fades of the music
  virtual void DealMusic_OutMuteLoopMusic() = 0;    // and its volume is as set again

 protected:
  ~ISlotSound() = default;
};

// The channel of the machine that is open.
struct ISlotGameNet {
  static inline Ref<ISlotGameNet> instance;  // none outside a machine
  virtual void ReqRefreshCBData() = 0;       // the state of the table-wide game

 protected:
  ~ISlotGameNet() = default;
};

struct IFreeGameSystem {
  virtual void Reset() = 0;  // when a machine begins
  virtual void UpdateFreeTimes(int remainTime, int totalTime, int extraTime) = 0;
  virtual void UpdateReSpinTimes(int remainTime, bool isContinue) = 0;
  virtual void UpdateRollTimes(int remainTime, int totalTime) = 0;
  virtual bool InFreeSpin() const = 0;
  virtual bool InReSpin() const = 0;
  virtual bool InRollSpin() const = 0;
  virtual bool IsFirstFreeSpin() const = 0;

 protected:
  ~IFreeGameSystem() = default;
};

struct IReSpinGameSystem {
  virtual void UpdateFreeTimes(bool isContinue) = 0;
  virtual bool InReSpin() = 0;
  virtual bool StartReSpin() const = 0;
  virtual void SetEpicSpin(bool type) = 0;
  virtual bool InEpicSpin() const = 0;

 protected:
  ~IReSpinGameSystem() = default;
};

struct IAutoSpinSystem {
  virtual int AutoSpinTimes() const = 0;
  virtual void AutoSpinTimes(int times) = 0;  // spins made; announces how many are left
  virtual int AutoSpinTotalTimes() const = 0;
  virtual void AutoSpinTotalTimes(int times) = 0;  // -1: without end; 0: none chosen
  bool ShowAutoSpin = false;                       // the player sets rules of his own
  virtual LocalAutoSpinData& AutoSpinData() = 0;
  bool CheckIsMonthCardMode() const { return ShowAutoSpin; }
  virtual bool CheckCanAutoSpin() = 0;
  virtual void StartAutoSpin() = 0;
  virtual bool CheckNormalAutoSpin() const = 0;

 protected:
  ~IAutoSpinSystem() = default;
};

struct ISpinFinishSystem {
  BindableProperty<bool> IsShowAddBet{false};  // a higher bet was suggested
  virtual void Reset() = 0;                    // when a machine begins
  virtual void HandleSpinFinishPopUI() = 0;
  virtual void ShowAddBetCfg() = 0;

 protected:
  ~ISpinFinishSystem() = default;
};
