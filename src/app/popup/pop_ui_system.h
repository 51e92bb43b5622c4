#pragma once

#include <set>

#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_scene_manager.h"

namespace PlatEvent {
struct Rsp_OutNewThemeCard;
}

// Starts the series of pop-ups for each occasion, such as the return to the lobby.
class PopUISystem : public AbstractSystem, public IPopUISystem {
 public:
  void PopSceneUI(PopScene popScene) override;
  void ShowFirstGift(int id, int zfSceneID, PopScene popScene, bool bTestForceAb) override;

  bool JudgeFirstGift(PopScene popScene);

 protected:
  void OnInit() override;

 private:
  Task<> ShowInQueue(PopScene scene);
  Task<> Show(PopScene scene, QueuedPopUp mine);
  // New machines have a jigsaw, whose pieces the player collects. Shows a new piece.
  Task<> ShowCard(msg::Sub<PlatEvent::Rsp_OutNewThemeCard> card);
  int IceAb() const;

  // The moment, such as a login, whose pop-ups wait for the server's message about purchases.
  PopScene popScene = PopScene::None;
  bool wasInGame_ = false;     // true: the player was in a machine when the pop-ups were requested
  std::set<PopScene> queued_;  // moments whose pop-ups wait in the pop-up queue
  int visit_ = 0;              // number of logins; pop-ups that were requested before the last login don't open
};
