#pragma once
// The wheel beside the reels of the free games. It keeps rolling until a column is full of coins. Then it stops on a
// coin, which raises all coins of the column, or on the fire link, the symbol that starts the bonus.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/wheels/base_reel.h"

class SlotGame;

class SideWheel : public AbstractMonoController {
 public:
  void Init(SlotGame& symbols, std::vector<int> results);  // `results`: the symbols on the wheel
  void Roll();
  Task<> Stop(int result);  // Stops the wheel on this symbol. A coin that has shown "???" then shows its value.
  Node& Window() const { return *window; }

 private:
  void OnEnable() override;
  void Put(std::size_t icon, int result, bool isTold = false);

  Element<Node> window{*this, "Window"}, strip{*this, "Strip"}, light{*this, "Light"};
  Ref<SlotGame> symbols_;
  std::vector<int> results_;
  int stopped_ = 0;  // the last result
  std::vector<Ref<Node>> icons_;
  Ref<BaseReel> reel_;
};
