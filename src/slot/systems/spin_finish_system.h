#pragma once
// What may pop up after a turn: the way to more coins, a request for a rating, a higher bet.

#include "api/bases.h"
#include "api/spin_finish.h"
#include "api/switches.h"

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
  void AskForCard();  // of a new machine's jigsaw: the turn's feature may have brought one
  void AskWhatHeThinks(int level);
  bool AskForStars(int level);
  bool AskForRating();
  bool DrawByWin(const std::vector<QHModelData::RateUsMultCfg>& odds) const;
  const QHModelData::BetTimeCfg* OddsOfHigherBet(int level) const;
  int ShownToday() const;

  std::optional<QHModelData::RateUsCfg> rateUsCfg_;
  std::optional<QHModelData::RateStarCfg> rateStarCfg_;
  std::optional<QHModelData::AddBetCfg> addBetCfg_;
  int spinCount_ = 0;          // of the first spins since the start
  std::int64_t lastBet_ = 0;   // when a higher one was suggested
  std::int64_t betTimes_ = 0;  // how many stakes the player had when the spin began
};
