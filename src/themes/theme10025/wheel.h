#pragma once
// The wheel above the reels. After three scatter symbols, the player can turn the wheel for a prize.

#include "engine/ui.h"
#include "slot/machine/spin_steps.h"

namespace Theme10025 {

class LanternWheel : public AbstractMonoController {
 public:
  void ShowMultiplier(int times);
  const Node& Multiplier() const { return *multiplier->node; }
  void Shake();

  struct Turn {
    int prize = 0, times = 1;
    // the prizes on the wheel that show the multiplier `times`
    std::vector<int> multiplied;
  };
  Task<> Play(Turn turn);  // opens the wheel, lets the player turn it, and highlights the prize
  void HideShine() { shine->SetActive(false); }
  void Rest();
  void OnFrame() override;

 private:
  // Prizes, counter-clockwise from the pointer. 21 to 24: jackpots; 31: free games; 32 and 33: respins.
  static constexpr int kPrizes[] = {24, 22, 33, 23, 31, 32, 21};
  // prizes that the multiplier can raise: two jackpots and the free games
  static constexpr int kMultipliedPrizes[] = {21, 22, 31};

  Element<Node> face{*this, "Face"}, hub{*this, "Hub"}, shine{*this, "Shine"};
  Element<Text> multiplier{*this, "Multiplier"};
  Elements<Text> times{*this, "Times{}", int(std::size(kPrizes))};
  Element<Button> buttonSpin{*this, "ButtonWheel"};
  bool isIdle_ = true;

  Task<> PutMultiplier(Turn turn);
};

}  // namespace Theme10025
