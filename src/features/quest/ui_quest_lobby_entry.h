#pragma once

#include "api/base_classes.h"
#include "engine/element.h"

// The entry to the journey ("quest") in the lobby, between the machines.
class UIQuestLobbyEntry : public AbstractMonoController {
  Element<Text> jp{*this, "jp"};
  Element<Button> BtnMask{*this, "BtnMask"};
  void OnListenButton() override;
};
