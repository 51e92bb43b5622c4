#pragma once

#include "engine/node.h"

// Lays a closed track of up to 28 tiles on a board, from a text that names the kind of each: "9,0,0,21,0,11".
class AutoCreateNode : public Component {
 public:
  std::string configStr;
  Ref<Node> parent, rootObj, normalObj, coinObj, questObj;  // where they go, and what they are copies of
  Vec2 oriVector{3, -288};                                  // of the first one
  Vec2 offsetL{-71, 49}, offsetU{71, 49}, offsetRR{71, -49}, offsetD{-71, -49};

  void SpawnNode();

 private:
  const Node* TileOf(std::string_view kind) const;
};
