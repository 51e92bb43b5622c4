#pragma once
// Machines with sticky coins in columns of different heights. The coins are saved separately for each bet. The rules are
// in rules/lock_link.h.

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "rules/lock_link.h"

namespace Slot2 {
struct Rsp_Spin;
}  // namespace Slot2

class LockLinkMachine : public SlotMachine {
 public:
  explicit LockLinkMachine(LockLink::Coins coins, bool hasSecretRaises = false)
      : coins_(coins), hasSecretRaises_(hasSecretRaises) {}

  void Begin(Slot2::Rsp_Spin& first) const override;
  void Complete(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Slot2::Rsp_Spin& answer) const override;

 protected:
  // Results that tests can wish for, here in column 2. Coins are given by their symbols (LockLink::Coins): 3005 is
  // worth 5 tenths of the bet, and 3021 is a jackpot. A fire link is the symbol that begins the bonus.
  //   "link 2 3005 3021": these coins land in the column.
  //   "full 2": the column fills up.
  //   "fire 2 20": the column fills up with a fire link, and the bonus ends with 20 coins.
  //   "wheel 2 3005": the column fills up in a free game, and the wheel adds 5 tenths of the bet to each of its coins.
  std::vector<std::string> OwnWishes() const override { return {"link", "full", "fire", "wheel"}; }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;

 private:
  Grid HeldBefore(const Plan& plan) const;
  int DrawCoin(const Plan& plan, Rng& rng) const;
  void Grant(Grid& board, const Grid& held, const Plan& plan, Rng& rng) const;
  void KeepCoins(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  void TurnWheels(Slot2::Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
  std::vector<Grid> DrawRespins(const std::vector<int>& column, int number, const Plan& plan, Rng& rng) const;
  void BeginRespins(Slot2::Rsp_Spin& answer, const Grid& board, int column, const Plan& plan, Rng& rng) const;
  std::int64_t Coins(const std::vector<int>& column, std::int64_t bet) const;

  LockLink::Coins coins_;
  // true if some numbers on the wheel are hidden ("???") until the wheel has stopped
  bool hasSecretRaises_;
};
