#pragma once

#include <set>

#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "ui/panels/turns.h"
#include "ui/popup/pop_scene_manager.h"

namespace PlatEvent {
struct Rsp_OutNewThemeCard;
}

// Begins the pop-ups of each moment, for most of them once the server has told the state of the first purchase. It also
// judges the offer of that purchase and three notices after login.
class PopUISystem : public AbstractSystem, public IPopUISystem {
 public:
  void PopSceneUI(PopScene popScene) override;
  void ShowFirstGift(int id, int zfSceneID, PopScene popScene, bool bTestForceAb) override;

  bool JudgeFirstGift(PopScene popScene);

 protected:
  void OnInit() override;

 private:
  Task<> Begin(PopScene scene);
  Task<> Show(PopScene scene, Turn mine);
  Task<> ShowCard(msg::Sub<PlatEvent::Rsp_OutNewThemeCard> card);  // of a machine's jigsaw
  int IceAb() const;

  PopScene popScene = PopScene::None;  // waits for the state of the first purchase
  bool wasInGame_ = false;             // when that was asked for
  std::set<PopScene> awaited_;         // their turn
  int visit_ = 0;                      // counts logins
};
