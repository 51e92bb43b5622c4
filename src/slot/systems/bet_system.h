#pragma once

#include "api/base_classes.h"
#include "api/bets.h"
#include "api/slot.h"

class BetSystem : public AbstractSystemEx, public IBetSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  const std::vector<std::int64_t>& BetList() const override { return GetModel<ISlotGameModel>()->BetList(); }
  void RefreshBetList(const std::vector<std::int64_t>& betList, int line) override;
  void BetAddList(const std::vector<std::int64_t>& betList) override { RefreshBetList(betList, 1); }
  void ChangeToDownBet() override;
  void ChangeToUpBet() override;
  std::int64_t GetCurBet() override;
  std::int64_t GetMaxBet() override;
  std::int64_t GetMinBet() const override;
  std::int64_t GetAverageBet() override;
  void SetCurBet(std::int64_t theBet, bool bInit) override;
  void SetCurBetSound() override;
  void SetMaxBet() override;
  void SetMinBet() override;
  void CheckCurBet() override;
  void NotifyChangeBet(std::int64_t theBet, bool bInit) override;
  std::int64_t GetExtraBet(Define::C_Common::EnumCollectSys feature, bool bMax) override;
  std::int64_t GetTotalBet(bool bMax) override;
  int GetBetIndex(std::int64_t bet) const override;

 protected:
  void OnInit() override;
  void OnReset() override { curBet_ = -1; }

 private:
  std::int64_t curBet_ = -1;  // the player's bet; -1 until a bet is chosen
};
