#pragma once
// Locks a meter or a bonus while the bet is too low. If the lock is closed, a press on it raises the bet to the lowest
// one that opens it. If the lock is open, a press shows a tip.

#include <optional>

#include "api/base_classes.h"
#include "engine/tween.h"
#include "engine/ui.h"

// Sounds of a lock, for closing and opening, and for its tip. `machine`: their prefix, such as "th10058_". Each sound
// may be empty.
struct LockSounds {
  std::string machine, closes, opens, tipComes, tipGoes;
  void Play(const std::string& name) const;
};

class BetLock : public AbstractMonoController {
 public:
  // When the tip opens by itself: when a new bet opens the lock, when a new bet closes it, or never. A press on an open
  // lock always opens the tip.
  enum Tip { AsItOpens, AsItCloses, OnPress };
  struct Parts {
    Ref<Node> lock, tip;  // `lock` is shown while the lock is closed. `tip` closes by itself, and may be none.
    Ref<Button> button;
    LockSounds sounds;
    float displayTime = 5;  // seconds for which the tip is shown
    Tip comes = AsItOpens;
    bool holds = false;         // true: neither a press nor a spin closes the tip early
    bool endsWithSpin = false;  // true: a spin closes the tip, without a sound; this also applies if `holds` is true
    bool tellsRaised = false;   // a press that raises the bet also shows the tip
    bool swings = false;        // the tip comes and goes with a swing
  };
  // `changed` is also called at once, with the first state.
  void Init(Parts parts, std::function<std::int64_t()> opensFrom, std::function<void(bool isLocked)> changed);
  bool IsLocked() const { return isLocked_.value_or(false); }
  void ShowTip(float delay = 0);

 private:
  void Follow(std::int64_t bet, bool isEntering);
  void Press();
  void HideTip(bool isSilent = false);
  Parts parts_;
  std::function<std::int64_t()> opensFrom_;
  std::function<void(bool)> changed_;
  std::optional<bool> isLocked_;  // none before Init
  bool hasTip_ = false;           // the tip is shown, or will be soon
  Ref<Tween> moving_;
};

// Raises the bet to `wanted`, or says that the player needs a higher level for it.
void RaiseBetTo(std::int64_t wanted);

// For data that a machine saves for each bet: `show` is called when the machine's data has arrived, and for each new
// bet.
void FollowBetChanges(AbstractMonoController& on, std::function<void(std::int64_t bet, bool isEntering)> show);
