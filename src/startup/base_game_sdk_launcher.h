#pragma once

#include "engine/bundle.h"
#include "engine/node.h"

// A first scene's component that starts the base SDK by itself, and then loads scenes out of bundles.
class BaseGameSDKLauncher : public Component {
 public:
  AssetRef<TextAsset> proCfg;
  AssetRef<TextAsset> launchCfg;  // {"GameLaunchScene": [{"abName": "...", "sceneName": "..."}]}

  static const BundleRef& GetFirstSceneBundle() { return firstSceneAb; }

  void OnStart() override;

 private:
  static inline BundleRef firstSceneAb;  // the last scene's
};
