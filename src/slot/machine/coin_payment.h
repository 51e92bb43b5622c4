#pragma once
// Lets coins fly from their cells into a total, one after the other.

#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"

struct CoinPayment {
  std::string machine;  // number of the machine, such as "10032"
  Ref<Node> to;
  // seconds from one coin's start to the next one's, and seconds of a flight
  float flyInterval = 0.5F, flightTime = 0.3F;
  float rings = 1.2F;                  // seconds for which a bell rings before a jackpot's dialog; 0: no bell
  std::function<Node*(Cell at)> coin;  // returns the coin in a cell
  const char *flightSound = "bonus_fly",
             *arrivalSound = "coin_result";  // names without the machine's prefix; arrivalSound may be empty
  bool fadesWhenPaid = false;
};
Task<> ShowPrize(CoinPayment payment, Prize prize);
void FadeCoin(Node* coin);
void RingForJackpot();  // also mutes the music until the jackpot's dialog closes

// A frame over the reels, in which the win of a bonus is counted up.
class PrizeFrame : public AbstractMonoController {
 public:
  float countTime = 0.5F;  // seconds in which the frame counts up to a new sum

  void Open();
  void Add(std::int64_t coins);
  void Close() { frame->SetActive(false); }
  Node& Place() { return *frame; }

 private:
  Element<Node> frame{*this, "rewardFrame"};
  Element<Text> reward{*this, "reward"};
  std::int64_t paid_ = 0;
};

// Returns the node that shows the turn's total in the bottom bar; none outside a machine.
Node* TotalOfBar();
void LightUp(const Node& total);  // flashes a light behind the total, when coins have arrived there
