#pragma once
// A table-wide game in a machine. Certain symbols on the reels win the player one of the game's places. Once all places
// are taken, the machine pauses and shows the game. The layout needs "SeatBoard" (the list of places), "SeatFlier" with
// "FlierHead" and "FlierCredit", and "EnterTip".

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
    std::size_t fewest = 1;  // number of landed symbols with which the player gets a place in the game
    // Sounds. `gather`: the landed symbols fly together, and turn into the player's picture. `fly`: the picture flies
    // to its place. `hit`: it arrives there. `begins`: the game begins. `ends`: the player's win is shown.
    std::string gather, fly, hit, begins, ends;
    float dances = 1.2F;  // seconds for which the landed symbols are animated, before they fly together
    // At the start of the game, a sign covers the screen. `opens`: seconds until the game opens behind the sign.
    // `displayTime`: seconds until the sign closes.
    float opens = 1, displayTime = 7;
    float tip = 3;         // seconds for which the daily tip is shown
    std::string tipSound;  // empty: silent
    Play play = nullptr;
    void (*close)() = nullptr;
    std::optional<Transition> curtain;  // transition behind which the game opens and closes
  };
  void Init(Rules rules);
  // Takes a place in the game if enough symbols have landed. If it is the last place, plays the game.
  Task<> TakeSeat(bool isReEnter);

 protected:
  // Transitions between the reels and the game. LeadIn leads from the sign to the game, LeadOut from the player's win
  // back to the reels. Default: `curtain`.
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
  Task<> Join(bool isStartedByOther);  // waits for the end of the player's turn, and then shows the game
  Task<> ShowMissed();                 // shows a game that has ended while the player was away
  void TellNews();
  Task<> Show(bool isReplay);
  bool HasBegun() const;
};

// The base game of a machine with a SeatGame. After each spin's win, calls TakeSeat, which gives the player a place in
// the game if enough symbols have landed.
class SeatGameSpins : public BaseSpins {
 protected:
  Task<> AfterWin(StepContext now) override;
};
