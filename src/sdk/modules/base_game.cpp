#include "sdk/modules/base_game.h"

#include "sdk/modules/gfw_table.h"
#include "startup/sdk/game_sdk.h"

void BaseGame::Register() {
  _table = &GameSDK::ModuleMgr().Module<GFW_Table>();
  _table->SetGame(Ref<IGame>(this, *this));
}

void BaseGame::UnRegister() {
  _table = &GameSDK::ModuleMgr().Module<GFW_Table>();
  _table->SetGame(nullptr);
}
