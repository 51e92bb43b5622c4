#pragma once
// A machine's part in the game that its whole table plays: a symbol takes a place for the player, and once all places
// are taken the machine stands still and shows the game. Its screen has "SeatBoard", "SeatFlier" with "FlierHead" and
// "FlierCredit", and "EnterTip".

#include "protocol/message.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/reel_spins.h"
#include "slot/social/seat_board.h"

namespace Slot2 {
struct TCbResult;
struct TCbUser;
}  // namespace Slot2

class CommonGame : public AbstractMonoController {
 public:
  // Over the whole screen, and it stays there until it is closed. False when he left it: only one that he sees again
  // allows that.
  using Play = Task<bool> (*)(msg::Sub<Slot2::TCbResult> result, msg::Any play, bool isReplay);
  struct Rules {
    std::string machine;  // "10017": in the names of its panels
    int symbol = 0;
    std::size_t fewest = 1;                      // of them that take a place
    std::string gather, fly, hit, begins, ends;  // sounds; the last one with his win
    float dances = 1.2F;                         // seconds: his symbols, until they become his picture
    float opens = 1, stays = 7;                  // its sign: until the game opens behind it, and until it goes
    float tip = 3;                               // what he is told once a day stays so long
    Play play = nullptr;
    void (*close)() = nullptr;
    std::optional<Transition> curtain;  // the game opens and closes behind it
  };
  void Init(Rules rules);
  Task<> TakeSeat(bool isReEnter);  // for what this spin has brought; and the game, if it was the last place

 protected:
  // What leads from the sign to the game, and from the player's win back to the machine: the curtain.
  virtual Task<> LeadIn();
  virtual Task<> LeadOut();

 private:
  Element<Node> seatNode{*this, "SeatBoard"}, flier{*this, "SeatFlier"}, enterTip{*this, "EnterTip"};
  Element<Image> flierHead{*this, "FlierHead"};
  Element<Text> flierCredit{*this, "FlierCredit"};
  Rules rules_;
  Ref<UISocialSaveAvatar> seats_;
  bool isNeighbours_ = false;  // the game that waits for the end of his turn

  void OnListenEvent() override;
  void OnDestroy() override;

  MachineView& View() const;
  std::string Panel(const char* name) const { return std::string(name) + "_" + rules_.machine; }
  Task<> FlyIn(const Slot2::TCbUser& own, const std::vector<ResultSymbol>& symbols);
  Task<> Join(bool isNeighbours);  // it has begun
  Task<> ShowMissed();             // one that has ended while he was away
  void TellNews();
  Task<> Show(bool isReplay);
  bool HasBegun() const;
};

// The base game's spins there: who has taken a place sees that before anything else follows.
class CommonGameSpins : public BaseSpins {
 protected:
  Task<> AfterWin(Moment now) override;
};
