#pragma once
// Pictures of a new machine, for the pages of its pass and its jigsaw.

#include <string>

#include "api/constants.h"
#include "api/game_config.h"
#include "engine/log.h"
#include "engine/ui.h"
#include "framework/res_loader.h"

struct MachineLook {
  int themeID;

  // True if the machine has a pass. If not, writes an error to the log.
  bool IsThere() const {
    if (Define::C_Common::FindNewThemePass(themeID)) return true;
    LogError("资源错误，检查" + std::to_string(themeID) + "通行证资源");
    return false;
  }
  // Name of an image. `picture`: "host", "stage", "banner" or "sign".
  std::string Name(const std::string& picture) const {
    return "theme" + std::to_string(IGameModel::TransLocalThemeId(themeID)) + "/" + picture;
  }
  void Show(Image& image, ResLoader& loader, const std::string& picture) const {
    if (auto sprite = loader.LoadSync<Sprite>(Name(picture))) image.SetSprite(std::move(sprite));
  }
};
