#pragma once
// Coins fly from their cells into a total, one after the other. A jackpot among them is told first.

#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"

struct CoinPayment {
  std::string machine;  // "10032"
  Ref<Node> to;
  float each = 0.5F, way = 0.3F;       // seconds: from coin to coin, and its flight
  float rings = 1.2F;                  // for so long before a jackpot's dialog; 0: there is no bell
  std::function<Node*(Cell at)> coin;  // what flies is its copy
  const char *flies = "bonus_fly", *arrives = "coin_result";  // the machine's sounds; the latter may be empty
  bool pales = false;                                         // once it is paid
};
Task<> ShowPrize(CoinPayment payment, Prize prize);
void Pale(Node* coin);
void RingForJackpot();  // the feature's music rests until its dialog has told it

// A frame over the reels in which a bonus counts up what it pays.
class PrizeFrame : public AbstractMonoController {
 public:
  void Open();
  void Add(std::int64_t coins);
  void Close() { frame->SetActive(false); }
  Node& Place() { return *frame; }

 private:
  Element<Node> frame{*this, "rewardFrame"};
  Element<Text> reward{*this, "reward"};
  std::int64_t paid_ = 0;
};

// The bottom bar's total; of no machine, none.
Node* TotalOfBar();
void LightUp(const Node& total);  // something has reached it
