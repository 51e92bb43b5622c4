#pragma once
// A table-wide game in a machine: certain symbols take a place for the player, and once all places are taken, the
// machine pauses and shows the game. The screen needs "SeatBoard", "SeatFlier" with "FlierHead" and "FlierCredit", and
// "EnterTip".

#include "protocol/message.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/social/seat_board.h"

namespace Slot2 {
struct TCbResult;
struct TCbUser;
}  // namespace Slot2

class SeatGame : public AbstractMonoController {
 public:
  // Shows the game on the whole screen, until `close` is called. Returns false if the player has left it, which only a
  // replay allows.
  using Play = Task<bool> (*)(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
  struct Rules {
    std::string machine;  // number of the machine, such as "10017", which is part of its panels' names
    int symbol = 0;
    std::size_t fewest = 1;                      // smallest number of symbols that takes a place
    std::string gather, fly, hit, begins, ends;  // sounds; `ends` comes with the player's win
    float dances = 1.2F;  // seconds for which the symbols are animated, before they become the player's picture
    float opens = 1,
          displayTime = 7;  // seconds of the game's sign: until the game opens behind it, and until it closes
    float tip = 3;          // seconds for which the daily tip is shown
    std::string tipSound;   // empty: silent
    Play play = nullptr;
    void (*close)() = nullptr;
    std::optional<Transition> curtain;  // transition behind which the game opens and closes
  };
  void Init(Rules rules);
  // Takes a place in the game if enough symbols have landed. If it is the last place, plays the game.
  Task<> TakeSeat(bool isReEnter);

 protected:
  // The ways from the sign to the game, and from the player's win back to the machine. Default: `curtain`.
  virtual Task<> LeadIn();
  virtual Task<> LeadOut();

 private:
  Element<Node> seatNode{*this, "SeatBoard"}, flier{*this, "SeatFlier"}, enterTip{*this, "EnterTip"};
  Element<Image> flierHead{*this, "FlierHead"};
  Element<Text> flierCredit{*this, "FlierCredit"};
  Rules rules_;
  Ref<UISocialSaveAvatar> seats_;
  bool isStartedByOther_ = false;  // another player has started the game that waits for the turn's end

  void OnListenEvent() override;
  void OnDestroy() override;

  MachineView& View() const;
  std::string Panel(const char* name) const { return std::string(name) + "_" + rules_.machine; }
  Task<> FlyIn(const Slot2::TCbUser& own, const std::vector<ResultSymbol>& symbols);
  Task<> Join(bool isStartedByOther);  // the game begins when the player's turn is over
  Task<> ShowMissed();                 // shows a game that has ended while the player was away
  void TellNews();
  Task<> Show(bool isReplay);
  bool HasBegun() const;
};

// The base game of a machine with a SeatGame: a new place is shown before anything else follows.
class SeatGameSpins : public BaseSpins {
 protected:
  Task<> AfterWin(StepContext now) override;
};
