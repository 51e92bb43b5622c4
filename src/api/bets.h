#pragma once
// The bets of the current machine.

#include <cstdint>
#include <vector>

namespace Define::C_Common {
enum class EnumCollectSys;
}

struct IBetSystem {
  virtual void Reset() = 0;  // called when a machine starts
  virtual const std::vector<std::int64_t>& BetList() const = 0;
  virtual void RefreshBetList(const std::vector<std::int64_t>& betList, int line) = 0;
  virtual void BetAddList(const std::vector<std::int64_t>& betList) = 0;
  virtual void ChangeToDownBet() = 0;
  virtual void ChangeToUpBet() = 0;
  virtual std::int64_t GetCurBet() = 0;  // returns the smallest bet if none was chosen yet
  virtual std::int64_t GetMaxBet() = 0;
  virtual std::int64_t GetMinBet() const = 0;
  virtual std::int64_t GetAverageBet() = 0;
  virtual void SetCurBet(std::int64_t theBet, bool bInit) = 0;  // changes the bet, and sends BetChangeEvent
  virtual void SetCurBetSound() = 0;
  virtual void SetMaxBet() = 0;
  virtual void SetMinBet() = 0;
  virtual void CheckCurBet() = 0;
  virtual void NotifyChangeBet(std::int64_t theBet, bool bInit) = 0;
  virtual std::int64_t GetExtraBet(Define::C_Common::EnumCollectSys feature, bool bMax) = 0;
  // returns the price of a spin: the bet and the surcharges of features
  virtual std::int64_t GetTotalBet(bool bMax) = 0;
  // returns the bet's index in the list of bets; -1: not in the list
  virtual int GetBetIndex(std::int64_t bet = -1) const = 0;

 protected:
  ~IBetSystem() = default;
};
