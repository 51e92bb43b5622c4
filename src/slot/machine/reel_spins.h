#pragma once
// The usual turn: a spin of the base game, and the free games that it wins (free_spins.h). A machine overrides single
// steps:
//
//   class BaseSpins_10058 : public BaseSpins {
//     Task<> BeforeWin(Moment) override { return JoinWilds(View().Board()); }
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

constexpr const char* kSilent = "-";  // as the name of a reel's sound: no sound

class ReelSpins : public MachineState {
 public:
  void SpinStart() override;
  void ReelLands(int reel, bool isHurried) override;
  bool MayHurry() const override;
  bool Announces() const override;

 protected:
  using Grid = std::vector<std::vector<int>>;  // the symbols of each reel, from the top
  // Extra seconds for all reels before a result with a preview; 0: no preview.
  float previewDelay = 3;
  float rolls = 1;  // seconds in which the bar counts up a small win
  // Seconds for which winning paylines are shown before a feature follows.
  struct LinesSeen {
    float won = 3, none = 0.5F;
    std::optional<float> large = {};  // after a celebrated win; none: like `won`
  } lines;

  virtual ReelMarks Marks(const Grid& /*reels*/) { return {}; }
  virtual std::vector<int> StopOrder() const { return {}; }         // none: from left to right
  virtual ReelStopCfg StopOf(int reel, float late) const;           // `late`: extra seconds
  virtual std::string LandingSound(int /*promise*/) { return {}; }  // of a reel with symbols that count
  virtual std::string ReelSound(int /*reel*/) { return {}; }        // of any other reel; empty: the common one
  virtual std::string LateSound(int /*promise*/) { return {}; }     // during anticipation; empty: the common one
  void EndLateSound();
  virtual bool IsLast(int reel) const;                       // true: anticipation ends with this reel
  virtual bool MayStir(int /*reel*/) const { return true; }  // symbols on this reel may react to anticipation
  virtual Task<> BeforeWin(Moment) { co_return; }            // for landed symbols that act: coins fly, symbols change
  virtual Task<> AfterLines(Moment) { co_return; }
  // Returns a part of the win that joins the total only at the end of the free games.
  virtual std::int64_t PaidLater(Moment) { return 0; }
  template <class Game>
  void Land(const Game& game, Moment now);  // lands the reels on a reply
  // Returns the win that decides on the celebration, if a feature follows. Default: the whole spin's win, including
  // what BeforeWin has added to the total. `rest`: the part that isn't in the total yet.
  virtual std::int64_t Celebrated(std::int64_t all, std::int64_t /*rest*/) const { return all; }
  // Adds the win to the total, and celebrates it if a feature follows. Otherwise the turn's end celebrates it.
  virtual Task<> ShowWin(Moment now);
  // Returns for how many seconds this spin's paylines are shown; default: as in `lines`.
  virtual float LinesFor(Moment) const { return SecondsOf(lines); }
  float SecondsOf(const LinesSeen& seen) const;  // the value in `seen` that applies to this spin
  virtual Task<> Lines(Moment now);              // shows the paylines for that time
  // Returns the seconds before a nice win's celebration, if a feature follows; default: as at the turn's end.
  virtual float BeforeNiceWin() const { return View().beforeNiceWin; }

 private:
  std::vector<SlotStopSpinCfg> Stops(SlotGame& board);
  int PlaceOf(int reel) const;  // position in the order of stops
  int After(int reel) const;    // the reel that stops next; an invalid number after the last one
  void Light(int reel, bool on);
  void PlanReactions(int landed);
  void React(int lastReel);
  void EndReactions();
  void Darken(bool on);  // the board, except awaited symbols
  ReelMarks marks_;
  std::int64_t won_ = 0;              // by this spin
  int lit_ = -1;                      // the reel that is lit; -1: none
  const Promise* awaited_ = nullptr;  // the promise in marks_ to which symbols react
  std::vector<TimerId> reactionTimers_;
  std::string lateSound_;  // the one that is playing
  bool isMuted_ = false, hasDisplay_ = false;
  std::vector<int> coming_;  // for each turning reel, the promise whose symbols will land on it; -1: none
  std::set<std::string> heardTogether_;
};

class BaseSpins : public ReelSpins {
 public:
  void SpinStart() override;  // also starts the machine's music
  Task<> Result(Moment now) override;
  Task<> SpinEnd(Moment now) override;

 protected:
  virtual Task<> AfterWin(Moment) { co_return; }
  virtual Task<> ShowFeature(Moment) { co_return; }  // shows which symbols have won the feature
  // Runs `flight`, symbols that fly off the reels, while the win is counted. Waits for it if a celebration or a feature
  // would cover its target.
  Task<> Beside(Task<> flight);
};
