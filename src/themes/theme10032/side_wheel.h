#pragma once
// The wheel beside the reels of a free game. It rolls on and on; for a column that is full it stops on a coin, which
// makes all coins of the column larger, or on the fire link.

#include "api/bases.h"
#include "engine/element.h"
#include "slot/wheels/base_reel.h"

class SlotGame;

class SideWheel : public AbstractMonoController {
 public:
  void Init(SlotGame& symbols, std::vector<int> results);  // those that roll by
  void Roll();
  Task<> Stop(int result);  // until it has landed; from 4000 on it only then says how much
  Node& Window() const { return *window; }

 private:
  void OnEnable() override;
  void Put(std::size_t icon, int result, bool isTold = false);

  Element<Node> window{*this, "Window"}, strip{*this, "Strip"}, light{*this, "Light"};
  Ref<SlotGame> symbols_;
  std::vector<int> results_;
  int stopped_ = 0;  // on this one
  std::vector<Ref<Node>> icons_;
  Ref<BaseReel> reel_;
};
