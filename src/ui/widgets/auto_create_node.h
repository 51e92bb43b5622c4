#pragma once

#include "engine/node.h"

// Makes a closed track of up to 28 tiles on a board. `configStr` has the kind of each tile: "9,0,0,21,0,11".
class AutoCreateNode : public Component {
 public:
  std::string configStr;
  // `parent` gets the tiles. The other nodes are templates, one for each kind of tile.
  Ref<Node> parent, rootObj, normalObj, coinObj, questObj;
  Vec2 oriVector{3, -288};  // position of the first tile
  Vec2 offsetL{-71, 49}, offsetU{71, 49}, offsetRR{71, -49}, offsetD{-71, -49};

  void SpawnNode();

 private:
  const Node* TileOf(std::string_view kind) const;
};
