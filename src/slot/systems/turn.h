#pragma once
// The turn of a machine: a spin with all that follows from it. Only for machines; other features use api/machine.h.

#include "api/slot_kinds.h"
#include "engine/math.h"

namespace Slot2 {
struct Rsp_CollectCoin;
struct TJpWin;
struct TWheelInfo;
struct TWinWays;
}  // namespace Slot2

namespace PlatEvent {
struct Rsp_NotifyPayResult;
}

class SlotGame;
struct BaseRandomReel;
enum class UILineAnimType;
struct CommonSpinResult;
struct ReelStartCfg;
struct ReelStopCfg;
struct WinLinesPos;

struct ISlotGameSystem {
  ::BettingDisplayStatus BettingDisplayStatus = ::BettingDisplayStatus::Empty;

  virtual void Reset() = 0;  // resets the state of the turn, when a machine begins

  // --- The turn: a spin with all that follows from it ---
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;
  virtual void LocalCurStatus(E_FEATURE_GAME state) = 0;
  virtual bool CheckIsSpinFinish() const = 0;  // true if no feature of this turn is left to play
  // True if the next turn or the next free spin can begin.
  virtual bool CanStartSpin() const = 0;
  virtual TURN_SPIN_STATUS GetCurTurnStatus(int curStatus, const std::vector<int>& turnStatus,
                                            const std::vector<int>& finishStatus) const = 0;
  virtual bool CheckUseSpinCoin() const = 0;
  virtual void HandleUserCoin(bool bCheckIsFinish) = 0;
  virtual void HandleClearCoinModel(bool isReEnter) = 0;
  virtual void ChangeBonusLevel() = 0;
  virtual bool CheckHasSpinBack() const = 0;
  // True if the player can now press a locked jackpot or feature, which raises the bet.
  virtual bool CheckCanUnLock() const = 0;
  virtual bool CanChangeBet() const = 0;
  // Returns true if the bonus can't be played, because the server's reply has no jackpot amounts. If `bCollect` is
  // true, also collects the win of such a bonus.
  virtual bool CheckExistErrorFeature(E_FEATURE_GAME state, bool bCollect,
                                      std::function<void(const Slot2::Rsp_CollectCoin&)> callback = {}) = 0;

  // --- Results for the board ---
  // Returns the symbols of each reel from the top, including hidden rows.
  virtual std::vector<std::vector<int>> HandleCommonSpinResultMsg(const CommonSpinResult& msg) const = 0;
  // Returns the symbols of `totalCount` reels, beginning with reel `startIdx`. If `totalCount` is 0, returns all reels
  // from there on.
  virtual std::vector<std::vector<int>> HandleCommonSpinResultMsg(const msg::Sub<Slot2::TWheelInfo>& wheel,
                                                                  int startIdx, int totalCount) const = 0;
  virtual msg::Sub<Slot2::TWheelInfo> HandleWheelInfo(const msg::Sub<Slot2::TWheelInfo>& wheel, int startIdx,
                                                      int totalCount) const = 0;
  // Inserts a first entry with all winning cells, so that the board shows all wins together before single ones.
  virtual void HandleLineInfoMsg(std::vector<WinLinesPos>& lines) const = 0;
  virtual void HandleWayInfoMsg(std::vector<msg::Sub<Slot2::TWinWays>>& ways) const = 0;
  virtual void HandleDownWheel(const msg::Sub<Slot2::TWheelInfo>& downWheel,
                               const std::vector<BaseRandomReel>& baseRandomReel, int belowCount) const = 0;
  virtual void ErgodicWheel(const std::function<void(int reel, int row, int symbolId)>& onceSymbol,
                            E_FEATURE_GAME state) const = 0;
  virtual ReelStartCfg GetCommonReelStartCfg(int col, int cellHeight) const = 0;
  virtual ReelStopCfg GetCommonReelStopCfg(int col, int cellHeight, float delayStopTime, float stopDelay) const = 0;
  virtual float GetFirstStopTime(const SlotGame& slot, float stopDelay) const = 0;
  virtual void SetCanFastStop(bool bCan) = 0;
  virtual void InitSelectSpinIndex() = 0;
  virtual void SetSelectSpinIndex(int index) = 0;

  // --- Bets, jackpots, ranks ---
  virtual SlotBetCfg FeatureSlotBetCfg(E_FEATURE_GAME eState) = 0;
  virtual std::int64_t GetDefaultValue(int mul) = 0;
  virtual std::int64_t GetDefaultValueById(int id) = 0;
  virtual msg::Sub<Slot2::TJpWin> GetJPAward(int jpType, const std::vector<msg::Sub<Slot2::TJpWin>>& jpInfo) const = 0;
  virtual std::int64_t GetTotalJackpotWin(E_FEATURE_GAME eState) const = 0;
  // Each call returns the next win of this jackpot in the last reply.
  virtual std::int64_t GetJackpotWin(int id, E_FEATURE_GAME eState) = 0;
  virtual int GetBetIndex(std::int64_t curBet = -1) = 0;
  virtual std::int64_t GetRankPoint(bool bNeedMul) = 0;
  virtual int GetRankMul() = 0;
  virtual int GetNextDoublePointIndex() = 0;

  // For A/B tests: returns 1 for one half of the players, and 0 for the other half.
  virtual int GetUserIdToAb() const = 0;

  // --- Wins on the screen ---
  // shows the goods that the player has bought
  virtual void ShowPayResult(const PlatEvent::Rsp_NotifyPayResult& result) = 0;
  virtual UIBigWinType GetBigWinType(std::int64_t bet, std::int64_t totalWin) const = 0;
  bool GetIsBigWin(std::int64_t bet, std::int64_t totalWin) const {
    return GetBigWinType(bet, totalWin) > UIBigWinType::SMALL;
  }
  virtual Task<> ShowBigWinAsync(std::int64_t betCoin, std::int64_t win, bool bCheckIsFinish, UILevel uILevel) = 0;

  // --- Animations for machines ---
  using SymbolFilter = std::function<bool(int reel, int row, int symbolId)>;
  // Shrinks animated symbols into a corner of their cells, or lets them grow back. `symbolAction` selects the symbols.
  virtual void SymbolAnimToSmall(UILineAnimType uiLine, Vec2 symbolSize, float scale, float time,
                                 SymbolFilter symbolAction = {}) = 0;
  virtual void SymbolAnimToBig(UILineAnimType uiLine, Vec2 symbolSize, float time, SymbolFilter symbolAction = {}) = 0;
  // Lets the phone vibrate `repeat` times, for `time` seconds each, every `inter` seconds.
  virtual void DoShakeBell(float time, float inter, int repeat) = 0;

 protected:
  ~ISlotGameSystem() = default;
};
