#pragma once
// What he has collected: coins that wake six dragons, and how many respins there were on the way to a super game.

#include "engine/element.h"
#include "slot/machine/bet_lock.h"

namespace Theme10006 {

class Meters : public AbstractMonoController {
 public:
  void Show();                                  // as the server last said
  void Collect(const std::vector<Vec3>& from);  // coins fly in, while the game goes on

 private:
  static constexpr int kDragons = 6, kRespins = 5;
  Elements<Node> awake{*this, "Dragon{}", kDragons}, lamps{*this, "Lamp{}", kRespins};
  Element<Text> textCoins{*this, "TextCoins"};
  Element<Node> coinReceive{*this, "CoinReceive"}, lock{*this, "ObjectLockTip"}, tip{*this, "collectTipNode"};
  Element<Button> buttonUnLock{*this, "ButtonUnLock"};

  void OnInit() override;
  void OnListenEvent() override;
};

}  // namespace Theme10006
