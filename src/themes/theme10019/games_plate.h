#pragma once
// Shows which free games the player has won.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"

class GamesPlate : public AbstractMonoController {
 public:
  void Say(const std::string& sprite, const std::string& title, const std::string& words);
  void Hide() { node->SetActive(false); }

 private:
  Element<Image> picture{*this, "PlatePicture"};
  Element<Text> title{*this, "PlateTitle"}, words{*this, "PlateWords"};
};
