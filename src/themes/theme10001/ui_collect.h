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
  Task<> CollectCoins();          // those of the last spin fly into it; waits only when something follows
  Task<> MovePiggy(float delay);  // one step on; until the map has closed
  Ref<Node> ReelCoinFlyLayer;     // the view's: above the reels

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

  void Refresh();
  float Progress() const;      // 0 to 1
  float FilledBySpin() const;  // a step that was just won is still to come on the map: the bar is full
  void FillUpTo(float part);

  Task<> FlyAndFill(float part);

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  AssetRef<Template> pbCollectAnim;  // a flying coin
  Ref<BetLock> lock_;
};

}  // namespace Theme10001
