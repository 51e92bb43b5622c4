#pragma once
// The meter above the reels: coins fill it, and when it is full the piggy moves on. Below a certain bet it is locked.

#include "engine/skeleton.h"
#include "slot/events.h"
#include "slot/machine/bet_lock.h"
#include "themes/theme10001/define.h"
#include "ui/panels/abstract_view.h"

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

 private:
  Element<Image> collectCoinProgressImage{*this, "collectCoinProgressImage"};
  Elements<Node> nextLevelImageList{*this, "nextLevelImage{}", 5};  // a box, and the four buildings
  Element<Skeleton> spFull{*this, "spFull"}, hit{*this, "hit"}, colelctLoopAniNode{*this, "colelctLoopAniNode"};
  Element<Node> coin_receive{*this, "coin_receive"}, collectTipNode{*this, "collectTipNode"},
      ObjectLockTip{*this, "ObjectLockTip"}, mapSign{*this, "ButtonMap/sp"};
  Element<Button> ButtonMap{*this, "ButtonMap"}, ButtonUnLock{*this, "ButtonUnLock"};

  // --- The bar ---
  void Refresh();
  float Progress() const;      // 0 to 1
  float FilledBySpin() const;  // a step that was just won is still to come on the map: the bar is full
  void FillUpTo(float part);

  // --- Spin ends ---
  Task<> CollectCoins();
  float FlyCoins();  // how long they take
  void Arrive(bool isFirst);
  Task<> MovePiggy(float delay);

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  AssetRef<Template> pbCollectAnim;  // a flying coin
  Ref<BetLock> lock_;
};

}  // namespace Theme10001
