#pragma once
// The meter above the reels: coins fill it, and when it is full the piggy moves on. Below a certain bet it is locked.

#include "app/panels/abstract_view.h"
#include "themes/theme10001/define.h"

namespace Theme10001 {

class UICollect_10001 : public AbstractMonoController {
 public:
  // After a spin the coins fly into the meter; after a feature of the map the piggy moves, and it ends when the map has
  // closed.
  Task<> HandleSpinEnd(E_FEATURE_GAME eState);
  void SetCollectNodeInGoldSpin(bool shown) { node->SetActive(shown); }
  Ref<Node> ReelCoinFlyLayer;  // the view's: above the reels

 protected:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
};

}  // namespace Theme10001
