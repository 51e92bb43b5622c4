#pragma once
// Downloads of files that don't belong to the game's resources.

#include "resources/asset_manager.h"
#include "sdk/modules/base_module.h"

struct XzItem {
  std::string name, url;
  std::string xzPath;  // where the file is saved
};

class GFW_Xz : public BaseModule {
 public:
  // Downloads all items. The callback gets `start` 1, the progress, then `finish` 1, or `xzFail` -6 if a file failed.
  // Without items, or if the server doesn't send a file's size, it only gets `start` -1 and `finish` -1.
  void StartXzToList(const std::vector<XzItem>& items, CallbackXz callback);
};
