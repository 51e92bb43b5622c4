#pragma once
// The usual spin of the base game or of free games. A machine overrides single steps:
//
//   class BaseSpins_10058 : public BaseSpins {
//     Task<> BeforeWin(StepContext) override { return JoinWilds(View().Board()); }
//   };
//
// When the reels have landed, these steps follow:
//  - BeforeWin, and then the win is shown
//  - if a feature was won: AfterLines and ShowFeature

#include <optional>

#include "engine/frame.h"
#include "slot/machine/anticipation.h"
#include "slot/machine/machine_view.h"

constexpr const char* kSilent = "-";  // a reel whose sound has this name is silent

class ReelSpins : public MachineState {
 public:
  void SpinStart() override;
  void ReelLands(int reel, bool isQuickStop) override;
  bool AllowsQuickStop() const override;
  bool HasPreview() const override;

 protected:
  using Grid = std::vector<std::vector<int>>;  // the symbols of each reel, from the top
  // Seconds by which all reels turn longer while an effect announces a win. 0: no such effect.
  float previewDelay = 3;
  float rolls = 1;  // seconds in which the bottom bar counts up a small win
  // Seconds in which the bottom bar counts up a large win before its celebration. 0: the bar shows it afterwards.
  float largeRolls = 0;
  // If this is true, a reel with special symbols plays the sound of a plain reel in addition to its own.
  bool alwaysPlaysReelSound = false;
  // True: after STOP, only one kind of special symbol is heard, that of the first AnticipationRule with a sound.
  bool stopPlaysOneSound = false;
  float anticipationVolume = 0;  // volume of the music while a reel turns longer, from 0 to 1
  // Seconds for which a spin's paylines are shown before a feature follows.
  struct LineTimes {
    float won = 3, none = 0.5F;       // after a spin with winning paylines, and after one without
    std::optional<float> large = {};  // after a celebrated win; if not set, the other two values count
  } lines;

  virtual AnticipationPlan PlanAnticipation(const Grid& /*reels*/) { return {}; }
  // the order in which the reels stop; empty: from left to right
  virtual std::vector<int> StopOrder() const { return {}; }
  virtual ReelStopCfg StopOf(int reel, float late) const;  // `late`: extra seconds
  // Returns the sound with which a special symbol lands. `rule`: index of the AnticipationRule for this symbol.
  virtual std::string LandingSound(int /*rule*/) { return {}; }
  virtual std::string ReelSound(int /*reel*/) { return {}; }  // sound of any other reel; empty: the common one
  // sound while a reel turns longer; empty: the common one
  virtual std::string AnticipationSound(int /*rule*/) { return {}; }
  void EndAnticipationSound();
  // Returns the seconds from the reply until the first reel gets its light. STOP prevents this light.
  virtual float FirstLightDelay() const { return 0; }
  virtual bool IsLast(int reel) const;                        // true: this reel lands last
  virtual bool CanReact(int /*reel*/) const { return true; }  // true: symbols on this reel may react to anticipation
  // runs before the win is shown, for example to change symbols
  virtual Task<> BeforeWin(StepContext) { co_return; }
  virtual Task<> AfterLines(StepContext) { co_return; }
  // Returns the part of the win that is paid at the end of the free games.
  virtual std::int64_t PaidLater(StepContext) { return 0; }
  template <class Game>
  void Land(const Game& game, StepContext now);  // lands the reels on the server's result
  // Returns the amount that decides on the celebration, such as BIG WIN.
  //  all: all that the spin has won
  //  rest: the part that isn't in the turn's total yet
  virtual std::int64_t WinToCelebrate(std::int64_t all, std::int64_t /*rest*/) const { return all; }
  // Adds the win to the total. Celebrates it now if a feature follows, else at the end of the turn.
  virtual Task<> ShowWin(StepContext now);
  // Returns for how many seconds this spin's paylines are shown.
  virtual float PaylineTime(StepContext) const { return SecondsOf(lines); }
  // returns `large`, `won` or `none` from `seen`, depending on the spin's win
  float SecondsOf(const LineTimes& seen) const;
  virtual Task<> Lines(StepContext now);  // shows the paylines for the seconds of PaylineTime
  // Returns the seconds before the celebration of a nice win, the smallest win that is celebrated.
  virtual float NiceWinDelay() const { return View().niceWinDelay; }

 private:
  std::vector<SlotStopSpinCfg> Stops(SlotGame& board);
  int PlaceOf(int reel) const;  // position in the order of stops
  int After(int reel) const;    // the reel that stops next
  void Light(int reel, bool on);
  bool IsLaterLit(int reel) const;  // true if a reel that stops after this one turns longer
  void PlanReactions(int landed);
  void React(int lastReel);
  void EndReactions();
  void Darken(bool on);  // true: darkens the board, except for symbols that can still win a feature
  AnticipationPlan plan_;
  std::int64_t won_ = 0;  // coins that this spin has won
  int lit_ = -1;          // the reel with a light around it; -1: none
  TimerId firstLight_{};
  // the rule that makes a reel turn longer now; none: no reel turns longer
  const AnticipationRule* awaited_ = nullptr;
  std::vector<TimerId> reactionTimers_;
  std::string anticipationSound_;  // name of the anticipation sound that is playing
  bool isMuted_ = false, hasDisplay_ = false;
  // For each reel that still turns: the kind of special symbol that will land, as an index; -1: none.
  std::vector<int> coming_;
  std::set<std::string> heardTogether_;
};

class BaseSpins : public ReelSpins {
 public:
  void SpinStart() override;  // also starts the machine's music
  Task<> Result(StepContext now) override;
  Task<> SpinEnd(StepContext now) override;

 protected:
  // Saves what this spin has won, in case the player leaves before seeing it. Result calls it.
  void KeepUnseenWins() const;
  virtual std::int64_t JackpotCoins() const;  // coins of all jackpots that this spin has won
  virtual Task<> AfterWin(StepContext) { co_return; }
  virtual Task<> ShowFeature(StepContext) { co_return; }  // animates the symbols that have won the feature
  // Runs `flight` while the win is counted. Waits for the flight's end if something would cover the flying symbols.
  Task<> FlyWhileCounting(Task<> flight);
};
