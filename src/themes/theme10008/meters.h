#pragma once
// The meters beside the reels: a row of lamps that counts won free games, and a chest that wilds fill.

#include "engine/element.h"
#include "slot/machine/bet_lock.h"

namespace Theme10008 {

class Meters : public AbstractMonoController {
 public:
  void Show();                                  // updates lamps and chest from the last reply
  void Collect(const std::vector<Vec3>& from);  // lets wilds fly into the chest, without holding up the game
  void EmptyChest();
  void ShowRow(bool isShown) { row->SetActive(isShown); }

 private:
  static constexpr int kFreeGames = 5, kLevels = 3;
  Elements<Node> lamps{*this, "Lamp{}", kFreeGames}, levels{*this, "ChestLevel{}", kLevels};
  Element<Node> row{*this, "BananaRow"}, glow{*this, "LampGlow"}, chest{*this, "Chest"}, wild{*this, "FlyingWild"},
      lock{*this, "ObjectLockTip"}, tip{*this, "collectTipNode"};
  Element<Button> buttonUnLock{*this, "ButtonUnLock"};

  int chestLevel_ = 0;

  void OnInit() override;
  void OnListenEvent() override;
  void ShowLamps();
  void KeepChest();
  void ShowChest(int level);
  void LightNewLamp(int lamp);
};

}  // namespace Theme10008
