#pragma once

#include "engine/bundle.h"
#include "engine/node.h"

// A component for the first scene: starts the base SDK, then loads scenes from bundles.
class BaseGameSDKLauncher : public Component {
 public:
  AssetRef<TextAsset> proCfg;
  AssetRef<TextAsset> launchCfg;  // {"GameLaunchScene": [{"abName": "...", "sceneName": "..."}]}

  static const BundleRef& GetFirstSceneBundle() { return firstSceneAb; }

  void OnStart() override;

 private:
  static inline BundleRef firstSceneAb;  // bundle of the scene that was loaded last
};
