#pragma once
// The wheel beside the reels of the free games. For a full column, the wheel raises the coins or starts a bonus.

#include "api/base_classes.h"
#include "engine/element.h"
#include "slot/wheels/base_reel.h"

class SlotGame;

class SideWheel : public AbstractMonoController {
 public:
  void Init(SlotGame& symbols, std::vector<int> results);  // `results`: the symbols on the wheel
  void Roll();
  Task<> Stop(int result);  // stops the wheel on this symbol
  Node& Window() const { return *window; }

 private:
  void OnEnable() override;
  void Put(std::size_t icon, int result, bool isTold = false);

  Element<Node> window{*this, "Window"}, strip{*this, "Strip"}, light{*this, "Light"};
  Ref<SlotGame> symbols_;
  std::vector<int> results_;
  int stopped_ = 0;  // the symbol on which the wheel has last stopped
  std::vector<Ref<Node>> icons_;
  Ref<BaseReel> reel_;
};
