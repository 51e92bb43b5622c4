#pragma once
// Locks a meter or a bonus while the bet is too low. A press on the closed lock raises the bet.

#include <optional>

#include "api/base_classes.h"
#include "engine/tween.h"
#include "engine/ui.h"

// `machine`: prefix of the sounds' names, such as "th10058_". Each sound may be empty.
struct LockSounds {
  std::string machine, closes, opens, tipComes, tipGoes;
  void Play(const std::string& name) const;
};

class BetLock : public AbstractMonoController {
 public:
  // What opens the tip about the lock:
  //  - AsItOpens: the bet has become high enough
  //  - AsItCloses: the bet has become too low
  //  - OnPress: only a press on the button
  enum Tip { AsItOpens, AsItCloses, OnPress };
  struct Parts {
    Ref<Node> lock, tip;  // `lock`: shown while the bet is too low. `tip`: may be none.
    Ref<Button> button;
    LockSounds sounds;
    float displayTime = 5;  // seconds for which the tip is shown
    Tip comes = AsItOpens;
    bool holds = false;         // true: neither a press nor a spin closes the tip early
    bool endsWithSpin = false;  // true: a spin closes the tip without a sound, even if `holds` is true
    bool tellsRaised = false;   // a press that raises the bet also shows the tip
    bool swings = false;        // the tip bounces when it appears and disappears
    bool startsSilent = false;  // the first new bet locks or opens it without a sound
  };
  // Calls `changed` at once, and after each change of the lock.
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
  bool hasNewBet_ = false;        // the player has changed the bet
  Ref<Tween> moving_;
};

// Raises the bet to `wanted`, or says that the player needs a higher level for it.
void RaiseBetTo(std::int64_t wanted);

// Calls `show` at once, when the machine's data has arrived, and for each new bet.
void FollowBetChanges(AbstractMonoController& on, std::function<void(std::int64_t bet, bool isEntering)> show);
