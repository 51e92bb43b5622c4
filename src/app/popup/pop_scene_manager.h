#pragma once
// At certain moments the game shows pop-ups one after the other: after login, when the coins run out, back in the
// lobby. The server says which ones each moment may show and in which order; the features that own them decide.

#include <map>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "app/events/kinds.h"
#include "engine/object.h"

// A system that owns such pop-ups. Its OnInit calls RegisterToPopScene.
struct IPopJudge {
  virtual std::span<const std::string_view> BindUI() const = 0;  // the pop-ups it answers for
  // Whether that pop-up is shown now. Before it answers yes it has opened it, through LayerManager::OpenPanel.
  virtual bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) = 0;
  virtual void RegisterToPopScene() = 0;

 protected:
  ~IPopJudge() = default;
};

class PopSceneManager {
 public:
  static PopSceneManager& Instance();

  // Judges are asked in the order in which they registered.
  void RegisterPopJudge(PopScene popScene, IPopJudge& popJudge);

  void PopSceneUI(PopScene popScene, bool init);  // begins the series, or shows what follows in it
  bool CheckPopSceneFinish(PopScene popScene) const;
  void ForceExitPop(PopScene popScene);  // its next step ends it
  void ForceExitAllPop();

  // How often each gift was shown today: it is kept for each player.
  void LoadLocalValue();
  void ResetData();
};
