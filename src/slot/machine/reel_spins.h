#pragma once
// The usual turn: a spin of the base game, and the free games that it wins (free_spins.h). A machine overrides single
// steps:
//
//   class BaseSpins_10058 : public BaseSpins {
//     Task<> BeforeWin(StepContext) override { return JoinWilds(View().Board()); }
//   };
//
// Steps at the end of a base game spin: BeforeWin, the paylines appear, the win joins the total. If a feature follows:
// the win's celebration, paylines for a while, AfterLines, ShowFeature. A free spin has the same steps, and More for a
// retrigger; a bonus that it has won is played first, even after the last free spin. Then come Close and the server's
// payment. For another order, override SpinEnd.

#include <optional>

#include "engine/frame.h"
#include "slot/machine/anticipation.h"
#include "slot/machine/machine_view.h"

constexpr const char* kSilent = "-";  // name of a reel's sound that stands for silence

class ReelSpins : public MachineState {
 public:
  void SpinStart() override;
  void ReelLands(int reel, bool isQuickStop) override;
  bool AllowsQuickStop() const override;
  bool HasPreview() const override;

 protected:
  using Grid = std::vector<std::vector<int>>;  // the symbols of each reel, from the top
  // Seconds by which all reels turn longer while an effect announces the win (HasPreview). 0: the machine has no such
  // effect.
  float previewDelay = 3;
  float rolls = 1;  // seconds in which the bar counts up a small win
  // True: a reel with special symbols plays ReelSound as well as their LandingSound.
  bool alwaysPlaysReelSound = false;
  // Seconds for which a spin's paylines are shown before a feature follows.
  struct LineTimes {
    float won = 3, none = 0.5F;       // seconds after a spin with winning paylines, and after one without
    std::optional<float> large = {};  // seconds after a celebrated win; none: as after other wins
  } lines;

  virtual AnticipationPlan PlanAnticipation(const Grid& /*reels*/) { return {}; }
  // the order in which the reels stop; empty: from left to right
  virtual std::vector<int> StopOrder() const { return {}; }
  virtual ReelStopCfg StopOf(int reel, float late) const;  // `late`: extra seconds
  // Returns the sound of a reel on which special symbols have landed. `rule`: index of the anticipation rule that
  // counts these symbols.
  virtual std::string LandingSound(int /*rule*/) { return {}; }
  virtual std::string ReelSound(int /*reel*/) { return {}; }  // sound of any other reel; empty: the common one
  // sound while a reel turns longer; empty: the common one
  virtual std::string AnticipationSound(int /*rule*/) { return {}; }
  void EndAnticipationSound();
  virtual bool IsLast(int reel) const;                        // true: no reel turns longer after this one
  virtual bool CanReact(int /*reel*/) const { return true; }  // true: symbols on this reel may react to anticipation
  // runs before the win is shown; here coins fly, or symbols change
  virtual Task<> BeforeWin(StepContext) { co_return; }
  virtual Task<> AfterLines(StepContext) { co_return; }
  // Returns a part of the win that joins the total only at the end of the free games.
  virtual std::int64_t PaidLater(StepContext) { return 0; }
  template <class Game>
  void Land(const Game& game, StepContext now);  // stops the reels on the symbols of the server's reply
  // Returns the amount whose size decides how the spin's win is celebrated, for example as a BIG WIN. `all`: all that
  // the spin has won. `rest`: the same without the part that BeforeWin has already added to the turn's total.
  virtual std::int64_t WinToCelebrate(std::int64_t all, std::int64_t /*rest*/) const { return all; }
  // Adds the win to the total, and celebrates it if a feature follows. Otherwise the turn's end celebrates it.
  virtual Task<> ShowWin(StepContext now);
  // Returns for how many seconds this spin's paylines are shown; default: as in `lines`.
  virtual float PaylineTime(StepContext) const { return SecondsOf(lines); }
  float SecondsOf(const LineTimes& seen) const;  // the value in `seen` that applies to this spin
  virtual Task<> Lines(StepContext now);         // shows the paylines for the seconds of PaylineTime
  // Returns the seconds before the celebration of a nice win, the smallest win that is celebrated.
  virtual float NiceWinDelay() const { return View().niceWinDelay; }

 private:
  std::vector<SlotStopSpinCfg> Stops(SlotGame& board);
  int PlaceOf(int reel) const;  // position in the order of stops
  int After(int reel) const;    // the reel that stops next; an invalid number after the last one
  void Light(int reel, bool on);
  void PlanReactions(int landed);
  void React(int lastReel);
  void EndReactions();
  void Darken(bool on);  // true: darkens the board, except the symbols for which the player waits
  AnticipationPlan plan_;
  std::int64_t won_ = 0;  // coins that this spin has won
  int lit_ = -1;          // the reel that is lit; -1: none
  // the rule whose landed symbols are animated while a reel turns longer; none: no reel does
  const AnticipationRule* awaited_ = nullptr;
  std::vector<TimerId> reactionTimers_;
  std::string anticipationSound_;  // name of the anticipation sound that is playing
  bool isMuted_ = false, hasDisplay_ = false;
  // For each reel that still turns: the index of the rule of anticipation that counts a symbol of its result; -1: none.
  std::vector<int> coming_;
  std::set<std::string> heardTogether_;
};

class BaseSpins : public ReelSpins {
 public:
  void SpinStart() override;  // also starts the machine's music
  Task<> Result(StepContext now) override;
  Task<> SpinEnd(StepContext now) override;

 protected:
  virtual Task<> AfterWin(StepContext) { co_return; }
  virtual Task<> ShowFeature(StepContext) { co_return; }  // animates the symbols that have won the feature
  // Runs `flight`, symbols that fly off the reels, while the win is counted. Waits for it if a celebration or a feature
  // would cover its target.
  Task<> FlyWhileCounting(Task<> flight);
};
