#pragma once

#include "api/bases.h"
#include "engine/element.h"

// The badge that is being chosen. All on the screen follow the choice.
class UserClubBadge : public AbstractMonoController {
 public:
  void ChangClubBadge(int index);

 private:
  void OnInit() override;
  Element<Image> Header{*this};
};
