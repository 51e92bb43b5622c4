#pragma once
// Fireballs, the coins of this machine, stay in their columns. Most code is shared with theme10032.

#include "slot/machine/feature_dialog.h"
#include "themes/theme10032/ui_theme.h"

namespace Theme10050 {

constexpr LockLink::Coins kCoins{.firstJackpot = 9021};

class UITheme_10050 : public LinkView {
 public:
  UITheme_10050() : LinkView("10050", kCoins) {}
  std::string OwnName(const std::string& sound) const override;
  bool SkipsFrameDelay() const override;
  // True in the last spin before the column's coins vanish.
  bool IsLastCoinPromised(int column) const override { return Lives().Of(column) == 0; }
  bool MagnifiesLastCell() const override { return false; }
  bool CanTapHost() const override { return false; }
  bool OnColumnFull(int column) override;
  const char* LinkSound() const override { return "land_fireball_firelink"; }
  std::optional<Transition> FreeGamesTransition() const override { return {}; }
  const char* BonusTransition() const override { return "Effect_10050_ng_firelink_chuf"; }
  bool HasSecretRaises() const override { return true; }
  bool IsCoinHeardInEachColumn() const override { return true; }
  Task<> FlyColumnToWheel(int column) override;
  Task<> FlyColumnToBonus(int column) override;
  Task<> ShowFirstCoin(Node& held) override;
  float ReelsDelay() const override { return 1.5F; }
  Task<> OnCoinsShown() override;
  void OnRespinStart() override { Play("respin_start"); }
  float AutoStartDelay() const override { return 5; }
  const char* CoinFlightSound() const override { return "respin_fly"; }
  const char* PaidCoinSound(int number) const override;
  Task<> HighlightColumn(int column) override;
  void OnColumnWinPaid() override { Play("firelink_hit"); }
  bool LocksAppearInTurn() const override { return true; }
  bool IsColumnWinHeardFirst() const override { return false; }
  bool RingsInBonus() const override { return true; }
  bool StopPaysRest() const override { return true; }
  bool MutesForPreview() const override { return false; }
  WheelPace PaceOfWheel() const override { return {.lightTime = 0.5F, .pauseTime = 0, .pauseBeforeRoll = 0}; }

 private:
  static constexpr int kTurningJackpots = 3;  // MINI, MINOR and MAJOR take turns in one place
  Elements<Node> tiers{*this, "Row{}", kTurningJackpots};
  Element<Node> top{*this, "FireTop"};
  TimerId turn_;

  void OnInit() override;
  void OnBoardShown(int board) override;
  void ShowTier(int tier);
  void Throw(int column, Cell at, Vec3 to, float time);
};

}  // namespace Theme10050
