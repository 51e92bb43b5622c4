#pragma once
// The machines of the lobby, in a list that scrolls.

#include "app/bases.h"
#include "engine/element.h"

class UILobbyGameEntry;

class UILobbyGameContent : public AbstractMonoController {
 public:
  void InitGameEntry();

 protected:
  void OnInit() override;
  void OnListenEvent() override;

 private:
  Element<Node> Machines{*this, "Machines"};
};
