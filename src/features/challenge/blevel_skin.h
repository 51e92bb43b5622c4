#pragma once
// The challenge's panels are laid out with the pictures, colours and words of the merge game. A table in
// blevel_skin.cpp says what the pipe game shows instead.

#include "ui/panels/system_view.h"

namespace BLevelSkin {

AssetRef<Sprite> Of(const AssetRef<Sprite>& picture);  // the current game's version of a picture
void Change(const Node& place);                        // changes all images and texts below `place`

}  // namespace BLevelSkin

// A panel in the current game's look.
class BLevelView : public SystemView {
 protected:
  void BeforeInit() override {
    BLevelSkin::Change(*node);
    SystemView::BeforeInit();
  }
};
