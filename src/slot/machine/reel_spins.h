#pragma once
// The usual turn: a spin of the base game, and the free games that it leads to (free_spins.h). A machine fills in its
// own steps:
//
//   class BaseSpins_10058 : public BaseSpins {
//     Task<> BeforeWin(Moment) override { return JoinWilds(View().Board()); }
//   };
//
// The base game's end: BeforeWin, the lines begin, the win joins. When something follows: its display, the lines for a
// while, AfterLines, ShowFeature. A free spin's end is the same, then More for added spins; a bonus that it brought
// goes first, also in the last one; at the end Close, and the server pays. A machine with another order overrides
// SpinEnd.

#include <optional>

#include "engine/frame.h"
#include "slot/machine/anticipation.h"
#include "slot/machine/machine_view.h"

constexpr const char* kSilent = "-";  // in place of the name of a reel's sound

class ReelSpins : public MachineState {
 public:
  void SpinStart() override;
  void ReelLands(int reel, bool isHurried) override;
  bool MayHurry() const override;
  bool Announces() const override;

 protected:
  using Grid = std::vector<std::vector<int>>;  // the symbols of each reel, from the top
  float previewDelay = 3;  // a result that promises a feature keeps all reels turning so much longer; 0: none does
  float rolls = 1;         // seconds in which the bar counts up a small win
  // Seconds for the winning lines before something follows.
  struct LinesSeen {
    float won = 3, none = 0.5F;
    std::optional<float> large = {};  // after a win's display; none: as for any win
  } lines;

  virtual ReelMarks Marks(const Grid& /*reels*/) { return {}; }
  virtual std::vector<int> StopOrder() const { return {}; }         // none: from left to right
  virtual ReelStopCfg StopOf(int reel, float late) const;           // `late`: by the marks, or for a preview
  virtual std::string LandingSound(int /*promise*/) { return {}; }  // of a reel with symbols that count for it
  virtual std::string ReelSound(int /*reel*/) { return {}; }        // of any other one; none: the house's
  virtual std::string LateSound(int /*promise*/) { return {}; }     // from a late reel to the last; none: the house's
  void EndLateSound();
  virtual bool IsLast(int reel) const;                       // what hoped is calm, and the music back
  virtual bool MayStir(int /*reel*/) const { return true; }  // what has landed there, while a later one is late
  virtual Task<> BeforeWin(Moment) { co_return; }            // what landed acts: coins fly, symbols change
  virtual Task<> AfterLines(Moment) { co_return; }
  // Of what was won, so much joins the total in a step of its own, at the end of the free games.
  virtual std::int64_t PaidLater(Moment) { return 0; }
  template <class Game>
  void Land(const Game& game, Moment now);  // on what an answer says of them
  // Says which win decides on a display, and is told by it when something follows: by default all that the spin has
  // won, also what BeforeWin has joined. `rest` is still to join.
  virtual std::int64_t Celebrated(std::int64_t all, std::int64_t /*rest*/) const { return all; }
  // Joins the total; its display waits for the turn's end when nothing follows.
  virtual Task<> ShowWin(Moment now);
  // Says how many seconds this spin's lines are seen; by default those of `lines`.
  virtual float LinesFor(Moment) const { return SecondsOf(lines); }
  float SecondsOf(const LinesSeen& seen) const;  // which of them counts for this spin
  virtual Task<> Lines(Moment now);              // the player sees them
  // Says how many seconds a nice win rests before its display when something follows; by default as at a turn's end.
  virtual float BeforeNiceWin() const { return View().beforeNiceWin; }

 private:
  std::vector<SlotStopSpinCfg> Stops(SlotGame& board);
  int PlaceOf(int reel) const;  // in the order of the stops
  int After(int reel) const;    // the one that stops next; behind the last one it is none of them
  void Light(int reel, bool on);
  void Hope(int landed);
  void Stir(int lastReel);
  void Calm();
  void Darken(bool on);  // all but what is waited for
  ReelMarks marks_;
  std::int64_t won_ = 0;               // by the spin
  int lit_ = -1;                       // the reel that is being waited for
  const Promise* hopedFor_ = nullptr;  // of these marks
  std::vector<TimerId> stirring_;
  std::string lateSound_;  // is heard
  bool isMuted_ = false, hasDisplay_ = false;
  std::vector<int> coming_;  // what each reel that still turns has for a promise, or -1
  std::set<std::string> heardTogether_;
};

class BaseSpins : public ReelSpins {
 public:
  void SpinStart() override;  // with the machine's music
  Task<> Result(Moment now) override;
  Task<> SpinEnd(Moment now) override;

 protected:
  virtual Task<> AfterWin(Moment) { co_return; }
  virtual Task<> ShowFeature(Moment) { co_return; }  // the bell, the symbols that brought it
  // What flies off the reels goes on while the win is counted, unless that or a feature would cover where it arrives.
  Task<> Beside(Task<> flight);
};
