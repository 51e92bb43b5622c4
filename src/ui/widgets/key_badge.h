#pragma once

#include "api/game_app.h"
#include "api/treasure.h"
#include "engine/ui/controls.h"

// AddKeyBadge marks a buy button whose purchase also brings a key for the treasure hunt.
enum class KeyCorner { Left, Right, AboveRight };
inline Node* AddKeyBadge(const Button& button, KeyCorner corner = KeyCorner::Right) {
  const bool isAbove = corner == KeyCorner::AboveRight;
  const float inside = isAbove ? 44 : 10, higher = isAbove ? 10 : 0;
  const Rect own = button.node->LocalRect();
  const float x = corner == KeyCorner::Left ? own.x + inside : own.x + own.width - inside;
  return GameApp::Interface().GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(
      *button.node, EnumTreasureKey::Shop, {x, own.y + own.height + higher, 0}, 0.9F);
}
