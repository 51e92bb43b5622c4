#pragma once
// What only opens from a certain bet on: a meter, a bonus. A press on it raises the bet that far, or explains the
// thing.

#include <optional>

#include "api/bases.h"
#include "engine/tween.h"
#include "engine/ui.h"

// Of the machine, "th10058_". Another bet closes and opens it, and its tip comes and goes; each may be silent.
struct LockSounds {
  std::string machine, closes, opens, tipComes, tipGoes;
  void Play(const std::string& name) const;
};

class BetLock : public AbstractMonoController {
 public:
  enum Tip { AsItOpens, AsItCloses, OnPress };  // a press shows it in any case, once the thing is open
  struct Parts {
    Ref<Node> lock, tip;  // the tip comes, stays for a while and goes; not all have one
    Ref<Button> button;
    LockSounds sounds;
    float stays = 5;  // seconds, the tip
    Tip comes = AsItOpens;
    bool holds = false;        // the tip stands its time: neither a press nor a spin takes it away
    bool tellsRaised = false;  // a press that raises the bet shows the tip, too
    bool swings = false;       // the tip comes and goes with a swing
  };
  // `changed` also hears how it is at first.
  void Init(Parts parts, std::function<std::int64_t()> opensFrom, std::function<void(bool isLocked)> changed);
  bool IsLocked() const { return isLocked_.value_or(false); }
  void ShowTip(float delay = 0);

 private:
  void Follow(std::int64_t bet, bool isEntering);
  void Press();
  void HideTip();
  Parts parts_;
  std::function<std::int64_t()> opensFrom_;
  std::function<void(bool)> changed_;
  std::optional<bool> isLocked_;  // none before Init
  bool hasTip_ = false;           // or it is on its way
  Ref<Tween> moving_;
};

// What a press on a lock does. Whoever has no such bet yet is told so.
void RaiseBetTo(std::int64_t wanted);

// For what a machine keeps for each bet: called on entering, once the server has told all, and for another bet.
void ForEachBet(AbstractMonoController& on, std::function<void(std::int64_t bet, bool isEntering)> show);
