#pragma once
// The badge of a player's VIP tier. That of the player himself may be a door to the VIP screen.

#include "api/bases.h"
#include "api/util.h"
#include "engine/element.h"

class UserVip : public AbstractMonoController, public IUserVip {
 public:
  void InitSelf(float scale) override;
  void ChangeUserVip(int vipLv, float scale, bool show) override;
  void SetEntry();  // with a red dot while gifts wait

 private:
  void OnInit() override {}
  Element<Image> spVip{*this, "spVip"};
};
