#pragma once
// A table-wide game in a machine. Players win its seats by symbols on the reels. The last seat starts the game.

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
  // Shows the game until its end. Returns false if the player has left a replay early.
  using Play = Task<bool> (*)(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
  struct Rules {
    std::string machine;  // number of the machine, such as "10017"
    int symbol = 0;
    std::size_t fewest = 1;  // number of symbols that must land to win a seat in the table-wide game
    // Sounds:
    //  gather: the landed symbols fly together
    //  fly: the player's picture flies to its seat
    //  hit: the picture arrives
    //  begins: the game begins
    //  ends: the player's win is shown
    std::string gather, fly, hit, begins, ends;
    float dances = 1.2F;  // seconds for which the landed symbols are animated
    // Seconds until the game opens, and until its announcement closes.
    float opens = 1, displayTime = 7;
    float tip = 3;         // seconds for which a tip is shown when the player enters the machine, once a day
    std::string tipSound;  // empty: silent
    Play play = nullptr;
    void (*close)() = nullptr;
    std::optional<Transition> curtain;  // transition behind which the game opens and closes
  };
  void Init(Rules rules);
  // Gives the player a seat if enough symbols have landed. Plays the game if this was the last seat.
  Task<> TakeSeat(bool isReEnter);

 protected:
  // Transitions from the reels to the game, and back. Default: `curtain`.
  virtual Task<> LeadIn();
  virtual Task<> LeadOut();

 private:
  Element<Node> seatNode{*this, "SeatBoard"}, flier{*this, "SeatFlier"}, enterTip{*this, "EnterTip"};
  Element<Image> flierHead{*this, "FlierHead"};
  Element<Text> flierCredit{*this, "FlierCredit"};
  Rules rules_;
  Ref<UISocialSaveAvatar> seats_;
  // True while a game that another player has started waits for the end of this player's turn.
  bool isStartedByOther_ = false;

  void OnListenEvent() override;
  void OnDestroy() override;

  MachineView& View() const;
  std::string Panel(const char* name) const { return std::string(name) + "_" + rules_.machine; }
  Task<> FlyIn(const Slot2::TCbUser& own, const std::vector<ResultSymbol>& symbols);
  Task<> Join(bool isStartedByOther);  // shows the game after the player's turn
  Task<> ShowMissed();                 // shows a game that has ended while the player was away
  void TellNews();
  Task<> Show(bool isReplay);
  bool HasBegun() const;
};

// The base game of a machine with a SeatGame. Each spin can win a seat in the game.
class SeatGameSpins : public BaseSpins {
 protected:
  Task<> AfterWin(StepContext now) override;
};
