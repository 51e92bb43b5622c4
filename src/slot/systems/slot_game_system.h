#pragma once

#include "api/base_classes.h"
#include "api/slot_kinds.h"
#include "slot/board/reel_cfg.h"
#include "slot/board/spin_result.h"
#include "slot/systems/turn.h"

class SlotGame;

namespace Slot2 {
struct TJpWin;
}

class SlotGameSystem : public AbstractSystemEx, public ISlotGameSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }

  E_FEATURE_GAME LocalCurStatus() const override { return localCurStatus_; }
  void LocalCurStatus(E_FEATURE_GAME state) override;
  bool CheckIsSpinFinish() const override;
  TURN_SPIN_STATUS GetCurTurnStatus(int curStatus, const std::vector<int>& turnStatus,
                                    const std::vector<int>& finishStatus) const override;
  bool CheckUseSpinCoin() const override;
  void HandleUserCoin(bool bCheckIsFinish) override;
  void HandleClearCoinModel(bool isReEnter) override;
  void ChangeBonusLevel() override;
  bool CheckHasSpinBack() const override;
  bool CheckCanUnLock() const override;
  bool CanStartSpin() const override;
  bool CanChangeBet() const override;
  bool CheckExistErrorFeature(E_FEATURE_GAME state, bool bCollect,
                              std::function<void(const Slot2::Rsp_CollectCoin&)> callback) override;

  std::vector<std::vector<int>> HandleCommonSpinResultMsg(const CommonSpinResult& msg) const override;
  std::vector<std::vector<int>> HandleCommonSpinResultMsg(const msg::Sub<Slot2::TWheelInfo>& wheel, int startIdx,
                                                          int totalCount) const override;
  msg::Sub<Slot2::TWheelInfo> HandleWheelInfo(const msg::Sub<Slot2::TWheelInfo>& wheel, int startIdx,
                                              int totalCount) const override;
  void HandleLineInfoMsg(std::vector<WinLinesPos>& lines) const override;
  void HandleWayInfoMsg(std::vector<msg::Sub<Slot2::TWinWays>>& ways) const override;
  void HandleDownWheel(const msg::Sub<Slot2::TWheelInfo>& downWheel, const std::vector<BaseRandomReel>& baseRandomReel,
                       int belowCount) const override;
  void ErgodicWheel(const std::function<void(int, int, int)>& onceSymbol, E_FEATURE_GAME state) const override;
  ReelStartCfg GetCommonReelStartCfg(int col, int cellHeight) const override;
  ReelStopCfg GetCommonReelStopCfg(int col, int cellHeight, float delayStopTime, float stopDelay) const override;
  float GetFirstStopTime(const SlotGame& slot, float stopDelay) const override;
  void SetCanFastStop(bool bCan) override;
  void InitSelectSpinIndex() override;
  void SetSelectSpinIndex(int index) override;

  SlotBetCfg FeatureSlotBetCfg(E_FEATURE_GAME eState) override;
  std::int64_t GetDefaultValue(int mul) override;
  std::int64_t GetDefaultValueById(int id) override;
  msg::Sub<Slot2::TJpWin> GetJPAward(int jpType, const std::vector<msg::Sub<Slot2::TJpWin>>& jpInfo) const override;
  std::int64_t GetTotalJackpotWin(E_FEATURE_GAME eState) const override;
  std::int64_t GetJackpotWin(int id, E_FEATURE_GAME eState) override;
  int GetBetIndex(std::int64_t curBet) override;
  std::int64_t GetRankPoint(bool bNeedMul) override;
  int GetRankMul() override;
  int GetNextDoublePointIndex() override;

  int GetUserIdToAb() const override;

  void ShowPayResult(const PlatEvent::Rsp_NotifyPayResult& result) override;
  UIBigWinType GetBigWinType(std::int64_t bet, std::int64_t totalWin) const override;
  Task<> ShowBigWinAsync(std::int64_t betCoin, std::int64_t win, bool bCheckIsFinish, UILevel uILevel) override;

  void SymbolAnimToSmall(UILineAnimType uiLine, Vec2 symbolSize, float scale, float time,
                         SymbolFilter symbolAction) override;
  void SymbolAnimToBig(UILineAnimType uiLine, Vec2 symbolSize, float time, SymbolFilter symbolAction) override;
  void DoShakeBell(float time, float inter, int repeat) override;

 protected:
  void OnInit() override;
  void OnReset() override {
    LocalCurStatus(E_FEATURE_GAME::FeatureNone);
    BettingDisplayStatus = ::BettingDisplayStatus::Empty;
    handedOut_.clear();
  }

 private:
  Task<> HandOverSpinFinish();
  const std::vector<msg::Sub<Slot2::TJpWin>>& JackpotWins(E_FEATURE_GAME eState) const;

  E_FEATURE_GAME localCurStatus_{};
  SlotBetCfg slotBetCfg_;
  // server time of the reply to which the counts in `handedOut_` belong
  std::int64_t jackpotsOf_ = 0;
  // number of wins that GetJackpotWin has already returned, by feature and jackpot
  std::map<std::pair<E_FEATURE_GAME, int>, int> handedOut_;
};
