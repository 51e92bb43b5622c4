#pragma once
// The end of a hold-and-spin: all coins fly into a chest, and their sum joins the turn's total.
//
// The screen needs the nodes "Box" with "TextBox", and "Flights" in front of the board.

#include "slot/board/cell_board.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/saved_progress.h"

class CoinChest : public AbstractMonoController {
 public:
  struct Look {
    // Names of sounds:
    //  - fly: when a coin starts to fly
    //  - hit: when the coin arrives; empty: silent
    //  - jackpotHit: when the coin of a jackpot arrives; empty: `hit` is played
    //  - roll: while the turn's total is counted up
    std::string fly, hit, jackpotHit, roll;
    float rolls = 15;                   // seconds in which the turn's total is counted up
    float opens = 1, pauseTime = 0.5F;  // seconds until the first coin, and after the last one
    // seconds of a coin's flight (0: coins don't fly), and until the next coin
    float flightTime = 0.7F, flyInterval = 0.7F;
    std::function<Task<>(int jackpot)> announce;  // an animation before a jackpot's dialog; may be empty
    float seen = 0;                               // seconds after a jackpot's dialog, before its coin flies
    float singleTime = 0;                         // as in JackpotLook
    bool skipsJackpots = false;                   // STOP skips jackpots' dialogs, too
    bool fadesWhenPaid = false;
    bool pulses = false;       // coins on the board pulse until they are paid
    bool startsEmpty = false;  // shows no "0" before the first coin
    // If this is true, the sound `fly` is played before a jackpot's dialog.
    bool announcesJackpots = false;
  };
  using CoinAt = std::function<Node*(Cell at)>;
  void Init(CellBoard& cells, Look look);
  void Init(CoinAt coinAt, Look look);
  Task<> Fill(std::vector<Prize> prizes, SavedProgress<int>& paid);
  Task<> Total(std::int64_t win);            // shows the server's sum, and adds it to the turn's total
  bool CanSkip() const { return canSkip_; }  // true: STOP can shorten the current animation
  void Hide();

 private:
  Element<Node> box{*this, "Box"}, flights{*this, "Flights"};
  Element<Text> textBox{*this, "TextBox"};

  Task<> Show(Prize prize);
  static void Pulse(Node& coin);
  Task<> Bring(Node& coin, bool isJackpot);
  void Take(std::int64_t coins);

  CoinAt coinAt_;
  Look look_;
  AssetRef<Template> coin_;
  std::int64_t inside_ = 0;
  bool canSkip_ = false;
};
