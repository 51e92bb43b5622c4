#pragma once
// The badge of a player's VIP tier.

#include "api/base_classes.h"
#include "api/util.h"
#include "engine/element.h"

class UserVip : public AbstractMonoController, public IUserVip {
 public:
  void InitSelf(float scale) override;
  void ChangeUserVip(int vipLv, float scale, bool show) override;

 private:
  void OnInit() override {}
  Element<Image> spVip{*this, "spVip"};
};
