#pragma once
// The end of a hold-and-spin: all coins fly into a chest, one after the other, and the turn's total rolls up to what
// they are worth. Without a way they are counted where they lie. The screen has "Box" with "TextBox", and "Flights"
// above the board.

#include "slot/board/cell_board.h"
#include "slot/machine/flights.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/machine_view.h"

class CoinChest : public AbstractMonoController {
 public:
  struct Look {
    std::string fly, hit, jackpotHit, roll;       // sounds; a coin may arrive in silence, a jackpot like a coin
    float rolls = 15;                             // seconds, and so are these:
    float opens = 1, rests = 0.5F;                // until the first coin, and after the last one
    float way = 0.7F, each = 0.7F;                // a coin's way into it, and from there to the next one
    std::function<Task<>(int jackpot)> announce;  // before its dialog; may be none
    float seen = 0;                               // after that
    bool skipsJackpots = false;                   // who is in a hurry isn't told of them either
    bool pales = false;                           // a coin, once it is in it
  };
  using CoinAt = std::function<Node*(Cell at)>;
  void Init(CellBoard& cells, Look look);
  void Init(CoinAt coinAt, Look look);  // of several boards
  Task<> Fill(std::vector<Prize> prizes, KeptPlace<int>& paid);
  Task<> Total(std::int64_t win);              // the server's sum decides
  bool MayHurry() const { return mayHurry_; }  // what it shows now can be shortened
  void Hide() { box->SetActive(false); }

 private:
  Element<Node> box{*this, "Box"}, flights{*this, "Flights"};
  Element<Text> textBox{*this, "TextBox"};

  Task<> Show(Prize prize);
  Task<> Bring(Node& coin, bool isJackpot);
  void Take(std::int64_t coins);

  CoinAt coinAt_;
  Look look_;
  AssetRef<Template> coin_;
  std::int64_t inside_ = 0;
  bool mayHurry_ = false;
};
