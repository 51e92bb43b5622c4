#pragma once
// The jackpots above a machine's reels, in the order of its configuration. Their amounts climb; those that the bet does
// not reach are locked and stand still, and a press on one raises the bet to where it opens.

#include "slot/events.h"
#include "slot/systems/jackpot_score.h"

class JackpotBar : public AbstractMonoController {
 public:
  void Fill(std::vector<Ref<Text>> scores, std::vector<Ref<Button>> unlockButtons);

  struct Changes {
    bool locked = false, unlocked = false;  // any of them
  };
  // None when the bet is not possible, or when the server has not said yet what it opens.
  std::optional<Changes> Follow(const BetChangeEvent& event);
  void Start();  // all amounts anew, from the current bet

  const std::vector<bool>& Locked() const { return locked_; }
  const std::vector<Ref<SlotJPScoreChange>>& Scores() const { return scores_; }

 private:
  void Unlock(std::size_t jackpot);

  std::vector<Ref<SlotJPScoreChange>> scores_;
  std::vector<Ref<Button>> buttons_;
  std::vector<bool> locked_;
};
