#pragma once
// Downloads beside those of the game's resources.

#include "resources/asset_manager.h"
#include "sdk/modules/base_module.h"

struct XzItem {
  std::string name, url;
  std::string xzPath;  // where it is written
};

class GFW_Xz : public BaseModule {
 public:
  // All files or none: the last call is `finish` 1, or `xzFail` -6 when one of them failed. Without files, or when the
  // server does not tell the size of one, it is `start` and `finish` with -1.
  void StartXzToList(const std::vector<XzItem>& items, CallbackXz callback);
};
