#pragma once
// The meters beside the reels: collected coins, which wake six dragons, and a row of lamps that counts won respins.

#include "engine/element.h"
#include "slot/machine/bet_lock.h"

namespace Theme10006 {

class Meters : public AbstractMonoController {
 public:
  void Show();                                  // updates all meters from the last reply
  void Collect(const std::vector<Vec3>& from);  // lets coins fly in, without holding up the game

 private:
  static constexpr int kDragons = 6, kRespins = 5;
  Elements<Node> awake{*this, "Dragon{}", kDragons}, lamps{*this, "Lamp{}", kRespins};
  Element<Text> textCoins{*this, "TextCoins"};
  Element<Node> coinReceive{*this, "CoinReceive"}, lock{*this, "ObjectLockTip"}, tip{*this, "collectTipNode"};
  Element<Button> buttonUnLock{*this, "ButtonUnLock"};

  // A full meter counts as empty, except from the end of its last spin until the jackpot game begins (`showsFull`).
  void ShowDragons(bool showsFull = false);
  void ShowLamps();
  void ShowCoins();
  void OnInit() override;
  void OnListenEvent() override;
};

}  // namespace Theme10006
