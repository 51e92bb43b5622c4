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
  // Downloads all items. The callback first gets `start` 1, then the progress, and at the end `finish` 1, or `xzFail`
  // -6 if a file failed. If there are no items, or the server doesn't send a file's size, the callback only gets
  // `start` -1 and `finish` -1.
  void StartXzToList(const std::vector<XzItem>& items, CallbackXz callback);
};
