#pragma once
// Replaces pictures, colours and words of the merge game's panels when the pipe game uses them.

#include "ui/panels/system_view.h"

class GoodsCell;
namespace PlatEvent {
struct GoodsCfg;
}

namespace BLevelSkin {

// returns a picture as it looks in the current game: the merge game or the pipe game
AssetRef<Sprite> Of(const AssetRef<Sprite>& picture);
void Change(const Node& place);  // replaces the pictures, colours and words of all nodes below `place`
// Shows a prize's stamps, and the player's multiplier if it isn't 1, such as "x3".
void ShowStamps(GoodsCell& cell, const PlatEvent::GoodsCfg& stamps);

}  // namespace BLevelSkin

// Base class of panels that look different in the merge game and in the pipe game.
class BLevelView : public SystemView {
 protected:
  void BeforeInit() override {
    BLevelSkin::Change(*node);
    SystemView::BeforeInit();
  }
};
