#pragma once
// The pictures of a new machine, for its pass and jigsaw.

#include <string>

#include "api/constants.h"
#include "api/game_config.h"
#include "engine/log.h"
#include "engine/ui.h"
#include "framework/res_loader.h"

struct MachineLook {
  int themeID;

  // False, with an error in the log, if the machine has no pass.
  bool IsThere() const {
    if (Define::C_Common::FindNewThemePass(themeID)) return true;
    LogError("资源错误，检查" + std::to_string(themeID) + "通行证资源");
    return false;
  }
  std::string Name(const std::string& picture) const {  // picture: "host", "stage", "banner" or "sign"
    return "theme" + std::to_string(IGameModel::TransLocalThemeId(themeID)) + "/" + picture;
  }
  void Show(Image& image, ResLoader& loader, const std::string& picture) const {
    if (auto sprite = loader.LoadSync<Sprite>(Name(picture))) image.SetSprite(std::move(sprite));
  }
};
