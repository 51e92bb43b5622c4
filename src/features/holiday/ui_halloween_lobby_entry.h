#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The holiday's row among the lobby's machines.
class UIHalloweenLobbyEntry : public AbstractMonoController {
  Element<Image> spIcon{*this, "spIcon"};
  Element<Button> BtnMask{*this, "BtnMask"};
  Element<Node> nHotNode{*this, "nHotNode"};
  int failures_ = 0;  // failed downloads of the module

  void OnInit() override;
  void OnListenButton() override;
  void FetchModule();
};
