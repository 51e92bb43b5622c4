#include "startup/base_game_sdk_launcher.h"

#include <nlohmann/json.hpp>

#include "engine/log.h"
#include "engine/scenes.h"
#include "startup/base_game_sdk.h"
#include "startup/game_launcher.h"

void BaseGameSDKLauncher::OnStart() {
  SlotMap<std::string, std::string> gameLaucherCfg;
  const auto json = nlohmann::json::parse(launchCfg->text);
  if (json.contains("GameLaunchScene") && !json["GameLaunchScene"].is_null())
    for (const auto& scene : json["GameLaunchScene"]) {
      const std::string abName = scene.at("abName"), sceneName = scene.at("sceneName");
      LogInfo("gameLaucherCfg Add " + abName + "  " + sceneName);
      gameLaucherCfg.Add(abName, sceneName);
    }
  BaseGameSDK::Instance().Initialize(proCfg->text, false, [gameLaucherCfg] {
    for (const auto& [abName, sceneName] : gameLaucherCfg) {
      firstSceneAb = Bundle::FromFile(GameLauncher::GetAssetBundlePath(abName));
      if (!Scenes::Load(sceneName)) LogError("There is no scene " + sceneName);
    }
  });
}
