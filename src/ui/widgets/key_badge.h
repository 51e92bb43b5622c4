#pragma once

#include "api/game_app.h"
#include "api/treasure.h"
#include "engine/ui/controls.h"

// A purchase brings a key to the treasure's chests: says so on an upper corner of its button. None when that is not
// true today.
enum class KeyCorner { Left, Right };
inline Node* MarkWithKey(const Button& button, KeyCorner corner = KeyCorner::Right) {
  constexpr float kInside = 10;
  const Rect own = button.node->LocalRect();
  const float x = corner == KeyCorner::Right ? own.x + own.width - kInside : own.x + kInside;
  return GameApp::Interface().GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*button.node, EnumTreasureKey::Shop,
                                                                                   {x, own.y + own.height, 0}, 0.9F);
}
