#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// Shows the badge that the player is choosing, and follows each change.
class UserClubBadge : public AbstractMonoController {
 public:
  void ChangClubBadge(int index);

 private:
  void OnInit() override;
  Element<Image> Header{*this};
};
