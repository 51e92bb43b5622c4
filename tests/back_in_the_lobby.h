#pragma once
// What a player is told and offered comes when he is back from his first machine. For tests that don't go there.

#include "api/game_app.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/storage.h"
#include "ui/popup/offers.h"

// What waits for his level in the growth fund would come first.
inline void HasSeenTheFund() { GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById("GrowthFundLevel", 100); }

inline void ComeBackToTheLobby() {
  HasSeenTheFund();
  Offers::HePlays();
  GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::BackToLobby);
}
