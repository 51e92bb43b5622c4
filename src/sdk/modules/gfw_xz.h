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
  // Downloads all items. Calls `callback` with a step and its result:
  // - start: 1; -1 if there are no items, or a file's size is unknown
  // - process: 1, with the progress
  // - finish: 1; -1 if the download couldn't start
  // - xzFail: -6 if a file failed, in place of `finish`
  void StartXzToList(const std::vector<XzItem>& items, CallbackXz callback);
};
