#pragma once
// Downloads files that don't belong to the game's resources.

#include "resources/asset_manager.h"
#include "sdk/modules/base_module.h"

struct XzItem {
  std::string name, url;
  std::string xzPath;  // path at which the file is saved
};

class GFW_Xz : public BaseModule {
 public:
  // Downloads all items. The callback gets:
  // - `start` 1, then the progress, and at the end `finish` 1, or `xzFail` -6 if a file failed
  // - only `start` -1 and `finish` -1, if there are no items, or a file's size is unknown
  void StartXzToList(const std::vector<XzItem>& items, CallbackXz callback);
};
