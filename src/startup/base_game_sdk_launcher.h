#pragma once

#include "engine/bundle.h"
#include "engine/node.h"

// A component for the first scene. It starts the base SDK, then loads the game's scenes from bundles.
class BaseGameSDKLauncher : public Component {
 public:
  AssetRef<TextAsset> proCfg;
  AssetRef<TextAsset> launchCfg;  // the scenes to load: {"GameLaunchScene": [{"abName": "...", "sceneName": "..."}]}

  static const BundleRef& GetFirstSceneBundle() { return firstSceneAb; }

  void OnStart() override;

 private:
  static inline BundleRef firstSceneAb;  // despite its name, the bundle of the scene that was loaded last
};
