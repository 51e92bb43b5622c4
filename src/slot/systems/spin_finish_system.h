#pragma once
// Panels that may open after a turn: an offer of coins, a request for a rating, a hint at a higher bet.

#include "api/base_classes.h"
#include "api/remote_config.h"
#include "api/spin_finish.h"

class SpinFinishSystem : public AbstractSystemEx, public ISpinFinishSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  void HandleSpinFinishPopUI() override;
  void ShowAddBetCfg() override;

 protected:
  void OnInit() override;
  void OnReset() override;

 private:
  void OnSpinStart();
  // Asks the server for a card: a piece of the jigsaw that new machines have.
  void AskForCard();
  void AskForFeedback(int level);
  bool AskForStars(int level);
  bool AskForRating();
  bool DrawByWin(const std::vector<QHModelData::RateUsMultCfg>& odds) const;
  const QHModelData::BetTimeCfg* OddsOfHigherBet(int level) const;
  int ShownToday() const;

  std::optional<QHModelData::RateUsCfg> rateUsCfg_;
  std::optional<QHModelData::RateStarCfg> rateStarCfg_;
  std::optional<QHModelData::AddBetCfg> addBetCfg_;
  int spinCount_ = 0;          // number of spins, up to 6: later spins aren't reported in the statistics
  std::int64_t lastBet_ = 0;   // the player's bet when a higher one was suggested
  std::int64_t betTimes_ = 0;  // balance divided by the bet, when the spin began
};
