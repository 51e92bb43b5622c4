#pragma once
// What only opens from a certain bet on: a meter, a bonus. A press on it raises the bet that far, or explains the
// thing.

#include <optional>

#include "api/bases.h"
#include "engine/tween.h"
#include "engine/ui.h"

class BetLock : public AbstractMonoController {
 public:
  struct Parts {
    Ref<Node> lock, tip;  // the tip comes, stays for a while and goes
    Ref<Button> button;
    std::string sounds;  // begins the names of "collect_lock", "collect_unlock", "tip_show" and "tip_out"; may be empty
  };
  // `changed` also hears how it is at first. Without a bet that the player can reach nothing happens at a press.
  void Init(Parts parts, std::function<std::int64_t()> opensFrom, std::function<void(bool isLocked)> changed);
  bool IsLocked() const { return isLocked_.value_or(false); }
  void ShowTip(float delay = 0);

 private:
  void Follow(std::int64_t bet, bool isEntering);
  void Press();
  void HideTip();
  void Play(const char* sound) const;

  Parts parts_;
  std::function<std::int64_t()> opensFrom_;
  std::function<void(bool)> changed_;
  std::optional<bool> isLocked_;  // none before Init
  bool hasTip_ = false;           // or it is on its way
  Ref<Tween> moving_;
};

// For what a machine keeps for each bet: called on entering, and for another bet only.
void ForEachBet(AbstractMonoController& on, std::function<void(std::int64_t bet, bool isEntering)> show);
