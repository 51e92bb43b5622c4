#pragma once

#include "engine/node.h"

// Lays a closed track of up to 28 tiles on a board, from a text that names the kind of each: "9,0,0,21,0,11".
class AutoCreateNode : public Component {
 public:
  std::string configStr;
  Ref<Node> parent, rootObj, normalObj, coinObj, questObj;  // the tiles' parent, and the originals to copy
  Vec2 oriVector{3, -288};                                  // position of the first tile
  Vec2 offsetL{-71, 49}, offsetU{71, 49}, offsetRR{71, -49}, offsetD{-71, -49};

  void SpawnNode();

 private:
  const Node* TileOf(std::string_view kind) const;
};
