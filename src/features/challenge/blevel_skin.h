#pragma once
// Both games of the challenge share some panels, whose layouts have the merge game's pictures, colours and words.
// During the pipe game, these are replaced as a table in blevel_skin.cpp says.

#include "ui/panels/system_view.h"

namespace BLevelSkin {

AssetRef<Sprite> Of(const AssetRef<Sprite>& picture);  // returns the current game's version of a picture
void Change(const Node& place);  // replaces the pictures, colours and words of all nodes below `place`

}  // namespace BLevelSkin

// Base class of panels that look different in each of the two games.
class BLevelView : public SystemView {
 protected:
  void BeforeInit() override {
    BLevelSkin::Change(*node);
    SystemView::BeforeInit();
  }
};
