#pragma once
// The challenge's panels are laid out once, with the pictures, colours and words of the merge board. What another game
// shows in their place stands in one table, in blevel_skin.cpp.

#include "ui/panels/system_view.h"

namespace BLevelSkin {

AssetRef<Sprite> Of(const AssetRef<Sprite>& picture);  // that of the game that runs; perhaps the same one
void Change(const Node& place);                        // all that is there

}  // namespace BLevelSkin

// A panel that looks like the game that runs.
class BLevelView : public SystemView {
 protected:
  void BeforeInit() override {
    BLevelSkin::Change(*node);
    SystemView::BeforeInit();
  }
};
